/*
 * Shows the event's two kinds of rewarded video and passes on how they ended. Both go through
 * ShowVideo, which checks that one is left and ready before it starts. A watched pigment video
 * pays and is counted in the event's record; a hint video is only announced, and giving the hint
 * is up to whoever listens. ResetAd clears the record's count by the time that the last payment
 * left there.
 */
#include "events/coloring/PigmentAds.h"

#include "app/util/TimeUtils.h"
#include "events/coloring/Model.h"
#include "events/common/frame/Utils.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"

namespace EventColor {

int AdOffer::Watched() const { return AdLogicManager::Instance().GetRewardedVideoWatchCount(Placement); }
int AdOffer::Cap() const { return AdLogicManager::Instance().GetRewardedVideoWatchCap(Placement); }

int64_t AdOffer::SecondsToWait() const {
    AdLogicManager& ads = AdLogicManager::Instance();
    // A used up day comes before the pause, since the end of the pause wouldn't bring another
    // video. Otherwise, with the last one at second 1000, a pause of 300 and the clock at 1120,
    // 180 seconds are left.
    if (Left() < 1) return ads.SecondsToNextDay();
    if (!ads.IsRewardedVideoInCD(Placement)) return 0;
    int64_t last = Save::Hotel().AdVideoWatchTime.Get(SaveKey());
    return last + ads.GetRewardedVideoCDinSeconds(Placement) - Ferrunkit::Utils::TotalSeconds();
}

static int64_t ServerSeconds() { return int64_t(Activity::Utils::GetServerTime() / Activity::Utils::Second); }

static bool ShowVideo(AdOffer offer, void (*onWatched)(), const char* failedEvent) {
    auto answer = [=](bool isWatched, const std::string&) {
        if (isWatched) return onWatched();
        CommonEvent::DispatchEvent(failedEvent);
    };
    AdLogicManager& ads = AdLogicManager::Instance();
    // The order matters: the video is started only when both checks before it have passed.
    return offer.Left() > 0 && ads.ShouldShowRV(offer.Placement, true) &&
           ads.TryShowRewardedVideo(offer.Placement, answer);
}

static void GetAdReward() {
    Model& model = Model::Instance();
    // Without an entity the pigment is still paid, but there is no count or time to keep.
    if (model.Entity()) {
        model.GetData().LastWatchADTime = ServerSeconds();
        ++model.GetData().DayWatchADcount;
    }
    model.AddPigment(Model::ConfigBase()->AdAwardCount, BIType::ItemChangeExchangeAD);
    // The events follow the payment, so that listeners which read the amount find the new one.
    CommonEvent::DispatchEvent(EventEnum::EventColorWatchAdSuccess);
    CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
    CommonEvent::DispatchEvent(EventEnum::EventColorFlyCoin);
}

bool PigmentAds::WatchCoinAD() { return ShowVideo(ForPigment, &GetAdReward, EventEnum::EventColorWatchAdFailed); }

bool PigmentAds::WatchHintAD() {
    auto tell = [] { CommonEvent::DispatchEvent(EventEnum::EventColorWatchScaleAdSuccess); };
    return ShowVideo(ForHint, tell, EventEnum::EventColorWatchScaleAdFailed);
}

void PigmentAds::ResetAd() {
    Model& model = Model::Instance();
    if (!model.IsActivityActive()) return;
    // The record keeps seconds, while the date helper is given milliseconds.
    auto dayOfMonth = [](int64_t seconds) { return Ferrunkit::Utils::GetTimeStampDateString(seconds * 1000.0, "dd"); };
    StorageEventColor& record = model.GetData();
    if (dayOfMonth(ServerSeconds()) != dayOfMonth(record.LastWatchADTime)) record.DayWatchADcount = 0;
}

}  // namespace EventColor
