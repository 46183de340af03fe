/*
 * Sells a pack in one pass: Offer reads the item's config, keeps id, pack size and price and
 * brings the dialog up, and a click on the confirm button pays with those kept values. So a
 * derived window calls Offer first. Both the purchase and the close button end in CloseAndResume,
 * which lets a paused level go on.
 */
#include "meta/levelui/PurchaseDialog.h"

#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/window/UIStore.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

void PurchaseDialog::PrivateAwake() {
    OnClick("Root/ButtonGroup/ConfirmButton", {this, &PurchaseDialog::OnPurchaseClick});
    OnClick("Root/BGGroup/CloseButton", {this, &PurchaseDialog::OnCloseClick});
}

bool PurchaseDialog::Offer(int itemId) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    if (!item) return false;
    _itemId = itemId;
    _packSize = item->PurchaseCount;
    // CostDiamond is the price of one piece: 3 pieces at 20 diamonds are offered for 60.
    _price = item->CostDiamond * item->PurchaseCount;
    HotelItemModel::GetItemSprite(itemId, false, GetItem<Image>("Root/Lantern").Get());
    GetItem<Label>("Root/Lantern/Count")->SetText(Format("X{0}", _packSize));
    GetItem<Label>("Root/ButtonGroup/ConfirmButton/Count")->SetText(std::to_string(_price));
    SetTerm(*GetItem<Label>("Root/DescText"), item->Desc);
    ApplyTheme();
    Appear();
    return true;
}

ItemChangeReasonArgs PurchaseDialog::ReasonArgs(ItemChangeReason reason) {
    return {reason, std::to_string(ClientMgr::Instance().CurLevelId())};
}

ItemChangeReason PurchaseDialog::PurchaseReason() const {
    // Inside a level the reason is the same for energy and boosters; the type matters only
    // outside.
    if (ClientMgr::Instance().IsInTheGame) return ItemChangeReason::BuyInLevelBoost;
    bool isEnergy = HotelItemModel::GetItemTypeById(_itemId) == eBoosterType::Energy;
    return isEnergy ? ItemChangeReason::BuyEnergy : ItemChangeReason::BuyBoost;
}

void PurchaseDialog::OnPurchaseClick() {
    if (IsClosing()) return;
    PlayClickSound();
    auto& diamonds = HotelDiamondModel::Instance();
    // Having exactly the price is enough. With less, the store opens and this dialog stays, so the
    // player can confirm again afterwards.
    if (diamonds.DiamondNumber() < _price) {
        ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "level");
        return Store::UIStore::Open(true);
    }
    diamonds.CostDiamond(_price, ReasonArgs(PurchaseReason()));
    HotelItemModel::Instance().AddItem(_itemId, _packSize, ReasonArgs(PurchaseReason()), false);
    FlyToWallet(_packSize);
    OnCloseClick();
}

void PurchaseDialog::FlyToWallet(int count) {
    constexpr float seconds = 0.7f;
    // The id is copied, not read through the dialog, which is already closing while the pack
    // flies.
    Action announce = [id = _itemId] {
        CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM, id, HotelItemModel::Instance().ItemNumber(id), 0);
    };
    Vec2 from = FindObj("Root/Lantern")->Position().Flat();
    // If no flight is started, nobody would call announce later, so the change is told here.
    if (!EffectManager::Instance().FlyRewards(_itemId, count, from, {}, seconds, announce)) announce();
}

void PurchaseDialog::OnCloseClick() {
    if (IsClosing()) return;
    PlayCancelSound();
    CloseAndResume();
}

void PurchaseDialog::CloseAndResume() {
    Dismiss();
    auto level = ClientMgr::Instance().LevelCollection;
    if (level && level->IsPause) level->Resume();
}
