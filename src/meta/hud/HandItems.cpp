/*
 * Keeps what the waiter holds in each hand and draws it as a button with a picture and a bin.
 * Events of taking and using, and a throw by the player, all end in Show, which sets the nodes and
 * the stored item together. Throw relies on that stored item to decide whether it may go and what
 * to announce.
 */
#include "meta/hud/HandItems.h"

#include "level/facilities/HotelItemData.h"
#include "level/run/HotelGuideGameEvent.h"
#include "meta/levelui/LevelDialog.h"
#include "player/fashion/EmployeeType.h"

// Indexed by HandType, so the rows must stand in the order of its values, as must the items.
static constexpr struct {
    const char *Full, *Empty;
    HotelGGEventTypeEnum Dropped;
} s_hands[] = {
    {"LeftHand", "BGLeft", HotelGGEventTypeEnum::DropLeft},
    {"RightHand", "BGRight", HotelGGEventTypeEnum::DropRight},
};

static bool IsOfAWaitersHand(const BaseEvent& event) {
    // AnyOne has no row in the table and must not get as far as Show.
    return event.Get<EmployeeType>(0) == EmployeeType::WAITER && event.Get<HandType>(1) != HandType::AnyOne;
}

// Laundry belongs to a guest, who would wait for it at the rack with nobody able to help.
static bool CanThrow(const Row<HotelItemData>& item) {
    // A hand without a known item counts as throwable, so it can always be emptied.
    return !item || !item->ItemCfg || (item->ItemCfg->Type != HotelItemData::UnthrowableType && !item->IsLaundry());
}

void HandItems::Show(HandType hand, bool isFull, Row<HotelItemData> item) {
    auto& nodes = s_hands[size_t(hand)];
    Node& button = *Host().Find(nodes.Full);
    Image& picture = *button.Get<Image>("Item");
    picture.SetSprite(item && item->UpgradeCfg ? item->GetSprite(!item->IsLaundry()) : SpritePtr());
    // Without a sprite the image is turned off, though the hand may still be full.
    picture.SetEnabled(bool(picture.Picture()));
    button.Find("Bin")->SetActive(CanThrow(item));
    button.SetActive(isFull);
    Host().Find(nodes.Empty)->SetActive(!isFull);
    _items[size_t(hand)] = std::move(item);
}

void HandItems::Clear() {
    for (HandType hand : {HandType::LeftHand, HandType::RithtHand}) Show(hand, false, {});
}

void HandItems::OnTaken(const BaseEvent& event) {
    if (IsOfAWaitersHand(event)) Show(event.Get<HandType>(1), true, event.Get<Row<HotelItemData>>(2));
}

void HandItems::OnUsed(const BaseEvent& event) {
    if (IsOfAWaitersHand(event)) Show(event.Get<HandType>(1), false, {});
}

void HandItems::Throw(HandType hand) {
    // A copy, because Show overwrites the stored item before the events are sent.
    Row<HotelItemData> item = _items[size_t(hand)];
    if (!CanThrow(item)) return;
    PlayClickSound();
    Show(hand, false, {});
    CommonEvent::DispatchEvent(EventEnum::THROW_GOODS, EmployeeType::WAITER, hand, item);
    // The guide hears only of items with a real id; THROW_GOODS has gone out in either case.
    if (!item || !item->ItemCfg || item->ItemCfg->Id == 0) return;
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::DropItem, item->ItemCfg->Id);
    HotelGuideGameEvent::Send(s_hands[size_t(hand)].Dropped);
}
