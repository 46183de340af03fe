/*
 * Draws one pack of a chain and plays its clips. OnCreate fills in what stays the same for the
 * pack, while Refresh derives the rest from its current status. PlayGain and PlayUnlock end in
 * Refresh, so the card matches the save again once the clips are over.
 */
#include "events/giftchains/GiftCard.h"

#include <cmath>

#include "config/core/GameTables.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/StoreModel.h"
#include "ui/texts/LocalizationManager.h"

namespace Activity {

static void ShowItemIn(Node& cell, const ItemData& item) {
    cell.SetActive(true);
    cell.Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(item.Id));
    cell.Get<Label>("Count")->SetText(Format("x{0}", item.Count));
}

void GiftCard::OnCreate() {
    Part("Arrow").SetActive(_pack.Needs.has_value());
    Part("Chest").Get<Image>()->SetSprite(GiftBagOpenController::GetChestSprite(_pack.Chest));
    Part("Bought").Get<Label>("Text")->SetText(
        Localized(_pack.IsFree() ? _gifts.Chain.TakenText : _gifts.Chain.BoughtText));
    if (!_pack.IsFree()) Part("Buy").Get<Label>("Text")->SetText(StoreModel::Instance().GetPriceString(_pack.ShopId));
    ShowItems();
}

void GiftCard::ShowItems() {
    bool isOuter = _place == 0 || _place + 1 == _gifts.GetGifts().size();
    // When the chain sets its outer packs apart, item 0 goes to the lead place and the list starts
    // at 1. In a row of 4 this concerns places 0 and 3.
    size_t first = _gifts.Chain.LeadsOuterPacks && isOuter && !_pack.Items.empty() ? 1 : 0;
    if (first > 0) ShowItemIn(Part("Lead"), _pack.Items[0]);
    for (size_t i = first; i < _pack.Items.size(); ++i)
        ShowItemIn(Part("Cell").CopyTo(Part("AwardGroup")), _pack.Items[i]);
}

std::string GiftCard::DiscountText() const {
    constexpr float percent = 100;
    if (_pack.IsFree()) return _gifts.Chain.TagsFreePacks ? Localized("UI_common_free") : "";
    // The table holds a fraction: 0.25 becomes 25, and what rounds to 0 gets no tag. PackOf has
    // already demanded that the product exists.
    int discount = int(std::lround(StoreModel::GetShopConfigById(_pack.ShopId)->ShowDiscount * percent));
    return discount > 0 ? Localized("UI_shop_tag_discount", discount) : "";
}

// Once the event is over the buttons turn grey but stay visible; a locked pack shows its button as
// well.
void GiftCard::Refresh() {
    GiftStatus status = _gifts.GetGiftStatus(_place);
    bool isReceived = status == GiftStatus::Received, isOver = !_gifts.IsActivityOpened();
    for (const char* button : {"Buy", "Free"}) Part(button).Get<Image>()->Grey = isOver;
    Part("Buy").SetActive(!isReceived && !_pack.IsFree());
    Part("Free").SetActive(!isReceived && _pack.IsFree());
    Part("Bought").SetActive(isReceived);
    Part("BoughtBg").SetActive(isReceived);
    Part("lockImage").SetActive(status == GiftStatus::Locked);
    Part("Rays").SetActive(status == GiftStatus::Unlocked && !isOver);
    std::string discount = isReceived ? "" : DiscountText();
    Part("Discount").SetActive(!discount.empty());
    Part("Discount").Get<Label>("Text")->SetText(discount);
}

void GiftCard::SetHint(bool isShown) {
    Node& bubble = Part("Buble");
    if (isShown) Host().Get<Animator>()->Play("GiftPanel_Idle");
    // A second tap on a locked card replays the clip but leaves the running timer alone. Past this
    // line the old timer is stopped, so it can't hide a bubble shown later.
    if (isShown == bubble.IsOn()) return;
    bubble.SetActive(isShown);
    _hint.Stop();
    if (isShown) _hint = StartRoutine(HideHintLater());
}

Routine GiftCard::HideHintLater() {
    constexpr float shownSeconds = 2;
    co_await Seconds(shownSeconds);
    Part("Buble").SetActive(false);
}

// The name is taken by value because the routine still needs it after its first wait, when a
// caller's temporary would be gone.
Routine GiftCard::Play(std::string clip) {
    Ref<Animator> animator = Host().Get<Animator>();
    animator->Play(clip);
    co_await Seconds(animator->Length(clip));
}

Routine GiftCard::PlayGain() {
    co_await Play("GiftPanel_shiny");
    Part("BoughtBg").SetActive(true);
    co_await Play("GiftPanel_buy");
    Refresh();
}

Routine GiftCard::PlayUnlock() {
    // The lock image tells what the player has seen, the status what is true. The clip plays just
    // when the image is still on and the pack is no longer locked.
    if (!Part("lockImage").IsOn() || _gifts.GetGiftStatus(_place) == GiftStatus::Locked) co_return;
    SetHint(false);
    co_await Play("GiftPanel_unlock");
    Refresh();
}

}  // namespace Activity
