/*
 * Sells the bundles in a row of slots and shows each purchase in a chest. Show builds the slots
 * once and sets their buttons from the model; a tap only asks the model to purchase. The success
 * event then updates the buttons and starts ShowInChest, which moves this window and the meadow
 * aside until the chest has closed.
 */
#include "events/egghunt/UIEasterBundle.h"

#include <algorithm>

#include "engine/data/Format.h"
#include "events/egghunt/ItemCell.h"
#include "events/egghunt/Model.h"
#include "events/egghunt/UIMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/present/GiftBagOpenController.h"
#include "ui/common/BlockInput.h"
#include "ui/window/UINameConst.h"

namespace Easter2022 {

constexpr const char* Slots = "Root/ContentGroup";

WINDOW_CLASS_AT(UIEasterBundle, UIEasterBundle::Path)

void UIEasterBundle::Open() { Model::Instance().Open<UIEasterBundle>(Path); }

// The meadow may not be open, so it is looked up anew each time. An ordinary close comes here too,
// with no StepAside from this window before it.
static void BringMeadowBack() {
    if (Ref<UIMain> meadow = UIMain::Get()) meadow->ComeBack();
}

// It may be closed from outside while its chest is shown.
void UIEasterBundle::OnCloseWindow(bool) {
    HotelWorldGuideManager::Instance().SaveStep(Model::Guide5);  // whoever has left it once knows the way back
    BringMeadowBack();
}

void UIEasterBundle::AddEventListener() {
    AddEvent(EventEnum::HOTEL_PurchaseSuccess_Easter2022, {this, &UIEasterBundle::OnPurchaseSuccess});
}

// More bundles than fit are shown smaller.
void UIEasterBundle::Show(const Args&) {
    constexpr float slotsThatFit = 3;
    Model& model = Model::Instance();
    // Comes before UpdateButtons, so that the buttons show the states as they are after the offer.
    model.OfferFirstBundle();
    if (_slots.empty()) {
        for (const Row<EasterBundle>& bundle : model.Tables().Bundles()) MakeSlot(*bundle);
        // Five slots are scaled to 3 / 5 = 0.6; three or fewer stay at 1.
        FindObj(Slots)->SetLocalScale(slotsThatFit / std::max(slotsThatFit, float(_slots.size())));
    }
    UpdateButtons();
}

void UIEasterBundle::MakeSlot(const EasterBundle& bundle) {
    Node& slot = MakeCell(IsFree(bundle) ? "FreeBundle" : "PaidBundle", *FindObj(Slots));
    // OnButton finds the button by its path, so the slot needs a name of its own before that call.
    slot.Name = "Bundle" + std::to_string(bundle.Id);
    // The link leads from the slot before, so the first has none. This has to be asked before the
    // slot is added to _slots.
    slot.Find("Link")->SetActive(!_slots.empty());
    _slots.push_back(slot);
    OnButton(Format("{0}/{1}/ButtonGroup/Normal", Slots, slot.Name),
             [id = bundle.BundleId] { Model::Instance().Purchase(id); });
    // A free bundle shows its first item alone, without price or discount, and so must hold at
    // least one.
    if (IsFree(bundle)) return ShowItem(slot, ItemsOf(bundle).front());

    slot.Find("Discount")->SetActive(!bundle.Discountstr.empty());
    slot.Get<Label>("Discount/Text")->SetText(bundle.Discountstr);
    std::string price = Model::Instance().GetBundlePrice(bundle.BundleId);
    for (const char* label : {"ButtonGroup/Normal/Text", "ButtonGroup/Lock/Text"})
        slot.Get<Label>(label)->SetText(price);
    for (const ItemData& item : ItemsOf(bundle))
        ShowItem(MakeCell("UIEasterBundleCell", *slot.Find("RewardGroup")), item);
}

void UIEasterBundle::UpdateButtons() {
    int bundleId = 0;
    for (const Ref<Node>& slot : _slots) {
        // Counts from 1 in slot order, so the bundle ids have to run 1, 2, 3 in the order of the
        // table.
        EasterBundleState state = Model::Instance().GetBundleState(++bundleId);
        slot->Find("ButtonGroup/Lock")->SetActive(state == EasterBundleState::Lock);
        slot->Find("ButtonGroup/Normal")->SetActive(state == EasterBundleState::Normal);
        slot->Find("ButtonGroup/Purchased")->SetActive(state == EasterBundleState::Purchased);
    }
}

void UIEasterBundle::OnPurchaseSuccess(const BaseEvent& event) {
    // The buttons are updated even if the bundle is unknown or the window is closing; only the
    // chest is left out then.
    UpdateButtons();
    Row<EasterBundle> bundle = Model::Instance().Tables().GetEasterBundleById(event.Get<int>(0));
    if (bundle && !IsClosing()) StartRoutine(ShowInChest(bundle));
}

Routine UIEasterBundle::ShowInChest(Row<EasterBundle> bundle) {
    constexpr float secondsAfterChest = 0.4f;
    if (Ref<UIMain> meadow = UIMain::Get()) meadow->StepAside();
    StepAside();
    GiftBagOpenController::Open(ChestType::Purple, {bundle->ItemId.begin(), bundle->ItemId.end()},
                                {bundle->ItemCount.begin(), bundle->ItemCount.end()},
                                [] { CommonEvent::DispatchEvent(EventEnum::HOTEL_CHANGE_Ticket_Easter2022, -1); });
    co_await Until([] { return !UIManager::Instance().IsWindowOpen(UINameConst::GiftBagWindow); });

    // Held until the routine ends, so input stays blocked through the pause and until both windows
    // have been called back.
    Hold blocker = BlockInput();
    co_await Seconds(secondsAfterChest);
    BringMeadowBack();
    ComeBack();
}

}  // namespace Easter2022
