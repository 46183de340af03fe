#include "events/passes/home/TokenAdverts.h"

#include "app/buses/EventEnum.h"
#include "app/util/TimeUtils.h"
#include "events/passes/home/HomePass.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"

namespace Passes {

int TokenAdverts::WatchADCount() const {
    if (_pass.Traits.IsOlder) return _pass.GetData().DaywatchADcount;
    return AdLogicManager::Instance().GetRewardedVideoWatchCount(_pass.Traits.Advert);
}

int TokenAdverts::MaxWatchCount() const {
    if (_pass.Traits.IsOlder) return _pass.ConfigBase().AdDayCount;
    return AdLogicManager::Instance().GetRewardedVideoWatchCap(_pass.Traits.Advert);
}

int64_t TokenAdverts::SecondsToNextDay() const {
    using namespace Ferrunkit::Utils;
    if (_pass.Traits.IsOlder) return GetLocalTomorrowTimestamp() - GetTimeStampSeconds();
    return AdLogicManager::Instance().SecondsToNextDay();
}

int TokenAdverts::AwardCoinCount() const { return _pass.ConfigBase().AdAwardCount; }

std::string TokenAdverts::EventName(const char* what) const { return std::string(_pass.Descriptor.Name) + what; }

void TokenAdverts::ResetAd() {
    if (!_pass.IsActivityActive()) return;
    StorageBPHome& run = _pass.GetData();
    if (!Ferrunkit::Utils::IsSameDayWithToday(run.LastwatchADtime * 1000)) run.DaywatchADcount = 0;
}

void TokenAdverts::WatchCoinAD() {
    AdLogicManager& adverts = AdLogicManager::Instance();
    if (LeftWatchADCount() < 1 || !adverts.ShouldShowRV(_pass.Traits.Advert, true)) return;
    adverts.TryShowRewardedVideo(_pass.Traits.Advert, {this, &TokenAdverts::OnVideoEnd});
}

void TokenAdverts::OnVideoEnd(bool isWatched, const std::string&) {
    if (isWatched) return GetAdReward();
    CommonEvent::DispatchEvent(EventName(Failure));
}

void TokenAdverts::GetAdReward() {
    ResetAd();
    StorageBPHome& run = _pass.GetData();
    run.LastwatchADtime = Ferrunkit::Utils::GetTimeStampSeconds();
    run.DaywatchADcount = run.DaywatchADcount + 1;

    ItemChangeReasonArgs reason(ItemChangeReason::SummerShellAdd);
    if (_pass.Traits.AdvertsPayAsAds) reason = {ItemChangeReason::Ads, std::to_string(int(_pass.Traits.Advert))};
    HotelItemModel::Instance().AddItem(_pass.CurrencyId(), AwardCoinCount(), reason);
    CommonEvent::DispatchEvent(EventName(Success));
    CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
    CommonEvent::DispatchEvent(EventName(FlyCoin));
}

}  // namespace Passes
