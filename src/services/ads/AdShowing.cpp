/*
 * Shows adverts once the checks allow it, and looks after the buttons that offer them. A rewarded
 * video or interstitial goes one way: the checks, a report of the request, SetSpecialOrder, the
 * call that plays it, a pause of the music, and the raised count. How it ended arrives later in a
 * callback, which reports the result and resumes the music. Two routines run beside this from
 * OnCreate on, one to start the loading of interstitials and one to poll the monitors of buttons.
 */
#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "bi.pb.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "net/BIManager.h"
#include "net/analytics/ThirdPartyTracking.h"
#include "player/progress/HotelPlayerModel.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/ads/AdLogicManager.h"
#include "services/plugins/ads/AdsManager.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Network::API::Protocol::BiEventCommon;
using Ferrunkit::Network::BI::BIManager;
using Tivlet::AD_Type;
using Tivlet::AdsManager;

static void ReportAdvert(BIManager::AdEventType event, const std::string& placement) {
    BIManager::Instance().SendCommonMonetizationAdEvent(event, placement);
}

// Kept on the disk at once: the game may not outlive the advert.
static void ReportRequest(BIManager::AdEventType event, const std::string& placement) {
    ReportAdvert(event, placement);
    BIManager::Instance().LocalBackupImmediately();
}

void AdLogicManager::OnCreate() {
    StartRoutine(CheckMonitors());
    StartRoutine(StartLoadingInterstitials());
}

// Leaving stamps the time, and coming back measures against it: the checks refuse this
// interstitial if the player was away for less than 30 seconds. Until the client is ready nothing
// is tried.
void AdLogicManager::OnPause(bool paused) {
    if (paused) return RecordBackgroundTime();
    if (!SceneFsm::Instance().ClientInited) return;
    DebugUtil::Log("OnApplicationPause over");
    TryShowInterstitial(eAdInterstitial::E_Background);
}

// --- Rewarded videos ------------------------------------------------------------------------------------------------

// Marketing hears of players who watch many in one day.
static void AddRewardWatchCount() {
    // Each stage has a bit of its own in AdCountStageState, so it is told once a day. The 15th
    // video sends the first event and sets 0x1, the 16th sends nothing, and the 20th makes the
    // state 0x11. A new stage needs a bit not yet used.
    constexpr struct {
        int Videos, Bit;
        const char* Event;
    } Stages[] = {{15, 0x1, "RV_DIDREWARD_STAGE_1"},
                  {20, 0x10, "RV_DIDREWARD_STAGE_2"},
                  {30, 0x100, "RV_DIDREWARD_STAGE_3"},
                  {50, 0x1000, "RV_DIDREWARD_STAGE_4"}};
    StorageCommon& save = Save::Common();
    // This day is kept in the common save with its own reset time, apart from AdResetTime. The
    // stages must be cleared along with the count, or none would be told again the next day.
    if (save.AdCountResetTime < Ferrunkit::Utils::TotalSeconds()) {
        save.AdCountResetTime = Ferrunkit::Utils::GetTomorrowTimestamp();
        save.AdCountStageState = 0;
        save.AdRewardWatchedCount = 0;
    }
    save.AdRewardWatchedCount = save.AdRewardWatchedCount + 1;
    for (auto& stage : Stages) {
        if (save.AdRewardWatchedCount < stage.Videos || (save.AdCountStageState & stage.Bit)) continue;
        OutsideTrackers::Instance().SocialAppEvents(stage.Event, Json::Object());
        BIManager::Instance().onThirdPartyTracking(stage.Event);
        save.AdCountStageState = save.AdCountStageState | stage.Bit;
    }
}

// A video broken off is reported as cancelled and still answered, with false, so the caller hears
// of both ends. Only a watched one counts towards the stages.
static void EndVideo(const std::string& placement, bool watched, const AdLogicManager::Answer& answer) {
    DebugUtil::Log("{0}视频播放完毕,开始时间为{1} extra info is {2} success is {3}", placement,
                   Ferrunkit::Utils::GetTimeStamp(), "", watched);
    ReportAdvert(watched ? BiEventCommon::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_DISPLAY_SUCCESS
                         : BiEventCommon::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_USER_CANCELED,
                 placement);
    if (watched) AddRewardWatchCount();
    Guarded("the reward of a video", [&] { answer(watched, ""); });
    AudioManager::ResumeAllMusic();
    // The save comes last, so that it holds what the answer gave the player as well as the new
    // count.
    if (watched) StorageManager::Instance().SaveToLocal();
}

// True means only that the video was asked for; whether it was watched comes through the answer.
// After false the answer is never called. A refusal here isn't sent to analytics.
bool AdLogicManager::TryShowRewardedVideo(eAdReward placement, Answer answer) {
    if (!ShouldShowRV(placement, false)) return false;
    std::string name = AdPlacements::Name(placement);
    ReportRequest(BiEventCommon::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_DISPLAY, name);
    SetSpecialOrder();
    // The callback runs after this method may have returned, so it holds its own copies of the
    // name and the answer.
    AdsManager::Instance().PlayReward([name, answer](bool watched) { EndVideo(name, watched, answer); }, name);
    AudioManager::PauseAllMusic();
    AddRewardedVideoWatchCount(placement);
    CommonEvent::DispatchEvent(EventEnum::WatchAdComplete);
    return true;
}

// --- Interstitials --------------------------------------------------------------------------------------------------

// None is loaded for a player who would never be shown one.
Routine AdLogicManager::StartLoadingInterstitials() {
    do {
        co_await Seconds(2);
    } while (fails[AD_Type::Interstitial][AdRefusal::Paid](""));
    // Reached once, after which the routine ends.
    AdsManager::Instance().HandleLoad(AD_Type::Interstitial);
}

static void EndInterstitial(const std::string& placement, bool wasShown) {
    DebugUtil::Log("插屏播放完毕");
    if (wasShown) ReportAdvert(BiEventCommon::COMMON_MONETIZATION_EVENT_INTERSTITIAL_AD_DISPLAY_SUCCESS, placement);
    AudioManager::ResumeAllMusic();
    // The player may not be where the rooms are, and then there is no controller to update.
    if (auto rooms = UIDecorationMainController::I()) rooms->UpdateBubbles();
}

bool AdLogicManager::TryShowInterstitial(eAdInterstitial placement) {
    if (HotelPlayerModel::Instance().ForbidAD()) {
        DebugUtil::Log("新用户消费一定钻石后免广告");
        // True although nothing was shown, so callers can't take it as proof of an advert.
        return true;
    }
    // The daily limit comes first. Once it is spent, the checks aren't asked, so no refusal is
    // reported and the special order isn't used up.
    if (IsInterstitialTimesNotEnough(placement) || !ShouldShowInterstitial(placement, true)) return false;
    std::string name = AdPlacements::Name(placement);
    ReportRequest(BiEventCommon::COMMON_MONETIZATION_EVENT_INTERSTITIAL_AD_DISPLAY, name);
    SetSpecialOrder();
    AdsManager::Instance().PlayInterstitial([name](bool wasShown) { EndInterstitial(name, wasShown); }, name);
    AudioManager::PauseAllMusic();
    AddInterstitialWatchCount(placement);
    return true;
}

// --- Other kinds ----------------------------------------------------------------------------------------------------

bool AdLogicManager::TryShowBannerInternal(const std::string& placement) {
    if (!ShouldShowBanner(placement)) return false;
    AdsManager::Instance().ShowBanner();
    return true;
}

bool AdLogicManager::TryShowMrecrInternal(const std::string& placement) {
    if (!ShouldShowMrec(placement)) return false;
    AdsManager::Instance().ShowMrec();
    return true;
}

// The request is reported before the wall is known to appear, and the success only when it did.
// The caller's postShow hears of the end in both cases, but of nothing if the checks refuse.
bool AdLogicManager::TryShowOfferWallInternal(const std::string& placement, const std::string& wall,
                                              int waitMilliseconds, Delegate<void(bool)> preShow,
                                              Delegate<void(bool)> postShow) {
    if (!ShouldShowOfferWall(placement)) return false;
    ReportRequest(BiEventCommon::COMMON_MONETIZATION_EVENT_OFFERWALL_AD_DISPLAY, placement);
    auto afterwards = [placement, postShow](bool wasShown) {
        if (wasShown) ReportAdvert(BiEventCommon::COMMON_MONETIZATION_EVENT_OFFERWALL_AD_DISPLAY_SUCCESS, placement);
        postShow(wasShown);
    };
    return AdsManager::Instance().ShowOfferwall(wall, waitMilliseconds, std::move(preShow), afterwards);
}

// --- Buttons that are seen ------------------------------------------------------------------------------------------

void AdLogicManager::RegisterPlacementMonitor(Ref<AdPlacementMonitor> monitor) {
    constexpr size_t Plausible = 15;
    monitorRV.push_back(std::move(monitor));
    // More than 15 only brings a warning; the monitor is kept all the same.
    if (monitorRV.size() > Plausible)
        DebugUtil::LogWarning("$同时监控的广告位数量超过{0}个，请检测是否存在滥用！！！", Plausible);
}

void AdLogicManager::UnregisterPlacementMonitor(const AdPlacementMonitor* monitor) {
    // The pointer is only compared and never followed. Empty entries go in the same sweep.
    std::erase_if(monitorRV, [&](auto& one) { return !one || one.Get() == monitor; });
}

Routine AdLogicManager::CheckMonitors() {
    for (;;) {
        // Walks a copy, since a check may add or remove monitors, which would break a walk over
        // monitorRV itself.
        for (auto& monitor : std::vector(monitorRV)) {
            if (monitor) Guarded("an advert button's monitor", [&] { monitor->Check(); });
        }
        co_await Seconds(0.1f);
    }
}
