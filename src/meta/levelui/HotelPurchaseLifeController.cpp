#include "meta/levelui/HotelPurchaseLifeController.h"

#include "app/util/TimeUtils.h"
#include "config/core/ItemIds.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/VideoReport.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(HotelPurchaseLifeController, UINameConst::PurchaseLifeUI)

void HotelPurchaseLifeController::PrivateAwake() {
    PurchaseDialog::PrivateAwake();
    _videoButton = OnClick("Root/ButtonGroup/VideoButton", {this, &HotelPurchaseLifeController::OnClickRV});
    AdRewardedVideoPlacementMonitor::Bind(_videoButton, eAdReward::Life);
}

void HotelPurchaseLifeController::OnOpenWindow(const Args&) {
    Offer(ItemId::EnergyOnSale);
    Tick(0);
    _videoButton->SetActive(AdLogicManager::Instance().ShouldShowRV(eAdReward::Life, true));
    if (_videoButton->IsOn()) VideoReport::Offered("Life");
}

void HotelPurchaseLifeController::Tick(float) {
    int seconds = int(HotelEnergyModel::Instance().LeftAutoAddEnergyTime() / 1000);
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    GetItem<Label>("Root/EnergyTimer")->SetText(Ferrunkit::Utils::GetTimeString("%mm:%ss", seconds));
}

void HotelPurchaseLifeController::OnClickRV() {
    auto& adverts = AdLogicManager::Instance();
    _videoButton->SetActive(false);
    if (!adverts.ShouldShowRV(eAdReward::Life, true)) return;
    adverts.TryShowRewardedVideo(eAdReward::Life, [window = Ref(this)](bool watched, const std::string&) {
        if (watched) GrantForVideo(window);
    });
}

// The window may have gone while the video ran.
void HotelPurchaseLifeController::GrantForVideo(Ref<HotelPurchaseLifeController> window) {
    HotelItemModel::Instance().AddItem(ItemId::EnergyOnSale, 1, ReasonArgs(ItemChangeReason::Ads), !window);
    if (!window) return;
    window->FlyToWallet(1);
    if (HotelEnergyModel::Instance().IsEnergyFull()) window->CloseAndResume();
}
