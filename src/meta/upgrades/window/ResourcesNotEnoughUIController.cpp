/*
 * Works out how many coins are missing and sells them for diamonds at the current world's rate.
 * SetData follows the opening and fixes both sides of the trade, which the purchase button then
 * uses without working them out again. With too few diamonds the button leads to the store
 * instead.
 */
#include "meta/upgrades/window/ResourcesNotEnoughUIController.h"

#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "services/store/window/UIStore.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(ResourcesNotEnoughUIController)

static constexpr const char* LargeCoins = "Root/CoinsInfoGroup/BGGroup/Coin";

void ReportFirstUpgrade(std::string_view event) {
    constexpr int world = 1, level = 8;
    const ClientMgr& client = ClientMgr::Instance();
    // Only this one level reports; anywhere else the call does nothing.
    if (client.CurWorldId() == world && client.CurLevel() == level) ZovuzAD::SendGameEvent(event);
}

Ref<ResourcesNotEnoughUIController> ResourcesNotEnoughUIController::OpenWindow(int needCoin, int needDiamond) {
    auto window = UIManager::Instance().OpenWindow<ResourcesNotEnoughUIController>(
        "TarvikUI/NotEnoughUI/ResourcesNotEnoughUI", UIWindowType::PopupTip);
    if (window) window->SetData(needCoin, needDiamond);
    return window;
}

void ResourcesNotEnoughUIController::PrivateAwake() {
    OnClick("Root/PurchaseButton", {this, &ResourcesNotEnoughUIController::OnPurchaseButtonClick});
    OnClick("Root/BGGroup/CloseButton", {this, &ResourcesNotEnoughUIController::OnCloseButtonClick});
    ReportFirstUpgrade("GAME_EVENT_FTE_UPGRADE_USE_DIAMOND");
}

void ResourcesNotEnoughUIController::OnOpenWindow(const Args&) {
    ApplyTheme();
    Appear();
}

void ResourcesNotEnoughUIController::SetData(int needCoin, int needDiamond) {
    Coin = needCoin;
    Diamond = needDiamond;
    auto world = WorldConfigModel::GetConfigWorld(ClientMgr::Instance().CurWorldId());
    int coinsPerDiamond = world ? world->CurrencyRatio : 0;
    // Coins in hand beyond the price count as no gap, not as a negative one.
    int missing = std::max(0, needCoin - HotelCoinModel::Instance().CoinNumber());
    // Diamonds are rounded up so that the coins bought cover the gap: 105 missing at 20 a diamond
    // cost (105 + 19) / 20 = 6 and bring 120. An unknown world or a rate of 0 makes both amounts 0
    // instead of dividing by zero.
    _costDiamond = coinsPerDiamond > 0 ? (missing + coinsPerDiamond - 1) / coinsPerDiamond : 0;
    _buyCoin = _costDiamond * coinsPerDiamond;

    GetItem<Image>(LargeCoins)->SetSprite(HotelUtils::GetCurDailyBonusCoinSprite());
    GetItem<Image>("Root/CoinsInfoGroup/NeedCoins/Currency")->SetSprite(HotelUtils::GetCurCoinSprite());
    GetItem<Label>("Root/CoinsInfoGroup/NeedCoins/Currency/NeedCoinsText")->SetText(std::to_string(missing));
    GetItem<Label>("Root/CoinsInfoGroup/PurchaseCoins/Currency2/PurchaseCoinsText2")
        ->SetText(std::to_string(_costDiamond));
}

void ResourcesNotEnoughUIController::OnPurchaseButtonClick() {
    if (IsClosing()) return;
    PlayClickSound();
    auto& diamonds = HotelDiamondModel::Instance();
    if (diamonds.DiamondNumber() < _costDiamond) {
        // The store takes this window's place, so the window goes before the store opens.
        DismissNow();
        ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "level");
        return Store::UIStore::Open(true);
    }
    // Coins are added only when CostDiamond succeeds. A cost of 0, as when nothing is missing,
    // skips the trade and just closes the window.
    if (_costDiamond > 0 && diamonds.CostDiamond(_costDiamond, ItemChangeReason::BuyBoost)) {
        HotelCoinModel::Instance().AddCoin(_buyCoin, ItemChangeReason::BuyBoost);
        EffectManager::Instance().FlyCoin(HotelUtils::GetCurWorldCoinEff(), FindObj(LargeCoins)->Position().Flat(), {},
                                          1);
    }
    Dismiss();
}

void ResourcesNotEnoughUIController::OnCloseButtonClick() {
    if (IsClosing()) return;
    PlayCancelSound();
    Dismiss();
}
