/*
 * Sells the missing part of a price for diamonds. ShowTip opens the window through the model and
 * hands it the cell, the item and the total price; Init keeps the last two for Buy and lays out
 * the bubble. Buy either pays, grants the item and closes, or sends the player to the store.
 */
#include "events/giftdrop/UITip.h"

#include "app/core/DebugUtil.h"
#include "config/core/ItemIds.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "events/giftdrop/ItemCells.h"
#include "events/giftdrop/Model.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/window/UIStore.h"
#include "ui/texts/LocalizationManager.h"

namespace ChristmasCarnival {

void UITip::ShowTip(Node& cell, ItemData missing, int diamondsEach) {
    // The price is for the whole shortfall: 3 missing at 20 diamonds each cost 60. When no window
    // opens, nothing is shown.
    if (auto tip = Model::Instance().Open<UITip>(Path)) tip->Init(cell, missing, diamondsEach * missing.Count);
}

Ref<Node> UITip::GetBuyButton() {
    auto tip = UIManager::Instance().GetUIWindow<UITip>(Path);
    return tip ? tip->FindObj("Root/BuyButton") : nullptr;
}

void UITip::Init(Node& cell, ItemData missing, int price) {
    _missing = missing;
    _price = price;
    Node& root = *FindObj("Root");
    // Follows the cell in x and y but keeps its own z, so its depth doesn't change.
    root.SetPosition({cell.Position().X, cell.Position().Y, root.Position().Z});
    ShowItem(*FindObj("Root/ExchangeCell"), missing);
    FindObj("Root/BuyButton/Image")->SetActive(price > 0);
    GetItem<Label>("Root/BuyButton/Text")
        ->SetText(price > 0 ? std::to_string(price) : Localized("UI_Xmas2021_Btn_Free"));
}

void UITip::Tick(float) {
    const Input& input = Input::Instance();
    // A tip that is already closing must not be dismissed a second time by another press.
    if (!input.PrimaryDown() || IsClosing()) return;
    Node& body = *FindObj("Root/Image");
    if (!body.Area().Contains(body.GetAbove<Canvas>()->ScreenToLocal(body, input.PrimaryPosition()))) DismissNow();
}

void UITip::Buy() {
    HotelDiamondModel& diamonds = HotelDiamondModel::Instance();
    // Checked before anything is taken or given. With too few diamonds the store opens and the tip
    // stays, so the player can press again afterwards.
    if (diamonds.DiamondNumber() < _price) {
        Ferrunkit::DebugUtil::Log("钻石不够 {0}", _price);
        ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "upgrade");
        return Store::UIStore::Open(true);
    }
    ItemChangeReasonArgs reason(ItemChangeReason::Christmas2022Redeem, std::to_string(ItemId::Diamond),
                                Format("-{0}", _price));
    // A price of 0 passes the check above and skips the payment, so the item is granted free.
    if (_price > 0) diamonds.CostDiamond(_price, reason.For(ItemId::Diamond));
    HotelItemModel::Instance().AddItem(_missing.Id, _missing.Count, {ItemChangeReason::Christmas2022Get, "redeem"});
    CommonEvent::DispatchEvent(EventEnum::OnBuyXmasCarnivalItemByDiamond);
    DismissNow();
}

}  // namespace ChristmasCarnival
