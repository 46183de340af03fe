#include "meta/home/currency/CounterParts.h"

#include "app/buses/EventDispatcher.h"
#include "app/util/TimeUtils.h"
#include "meta/levelui/LevelDialog.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/window/UIStore.h"
#include "ui/texts/LocalizationManager.h"

static std::string Minutes(int64_t milliseconds) {
    return Ferrunkit::Utils::GetTimeString("%mm:%ss", milliseconds / 1000);
}

std::optional<std::string> CounterParts::EnergyClock() {
    const auto& energy = HotelEnergyModel::Instance();
    if (int64_t left = energy.DisplayEnergyUnlimitedLeftTime(); left > 0) return Minutes(left);
    if (energy.EnergyNumber() < 1) return Minutes(energy.LeftAutoAddEnergyTime());
    return std::nullopt;
}

std::string CounterParts::WhyNoRefill() {
    return Localized(HotelEnergyModel::Instance().IsEnergyUnlimited() ? "UI_common_life_infinite"
                                                                      : "UI_common_life_full");
}

void CounterParts::TellOfLimitedEnergy() {
    const auto& energy = HotelEnergyModel::Instance();
    CommonEvent::DispatchEvent(EventEnum::ENERGY_CHANGED, energy.IsEnergyUnlimited(), energy.DisplayEnergyNumber(), 0);
}

bool CounterParts::IsFreeGiftWaiting() {
    return Store::Model::Instance().CanClaimFree() && ControlCenterModel::IsUnlock(eMainControl::FreeGiftTip);
}

void CounterParts::OpenShop(bool isContinueCheck) {
    PlayClickSound();
    ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "hud");
    Store::UIStore::Open(isContinueCheck);
}

void CounterParts::RestartFeedback(Node& icon) {
    auto effect = icon.Find("vfx_Feedback_001");
    if (!effect) return;
    effect->SetActive(false);
    effect->SetActive(true);
}
