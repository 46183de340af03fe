#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "config/hub/AdModule.h"
#include "config/hub/AdPlacements.h"
#include "engine/core/Delegate.h"
#include "services/ads/AdPlacementMonitor.h"

namespace Tivlet {
enum class AD_Type;
}

// Why an advert isn't shown, by the numbers of analytics. Checks are asked in this order.
enum class AdRefusal {
    ConfigDisable = 1,
    Paid,
    NewUserLevel,
    OverDisplay,
    CommonCooldown,
    SeparateCooldown,
    NoFill,
    SpecialOrder,
    RvTaskReward,
    ShopCloseTimesUnderLimit,
    DailyStartCooldown,
    Custom,
};

// Decides who is offered adverts (AdRules.cpp), and shows them (AdShowing.cpp). Days are those of UTC.
class AdLogicManager : public Manager<AdLogicManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.AdLogicManager";
    using Answer = Delegate<void(bool watched, const std::string& message)>;
    using FailDelegate = Delegate<bool(const std::string& placement)>;  // true: it must not be shown
    using AdReward = Tamberlo::ConfigHub::Ad::AdReward;
    using AdInterstitial = Tamberlo::ConfigHub::Ad::AdInterstitial;

    bool Init();

    // --- Showing ----------------------------------------------------------------------------------------------------
    // False: there is none, and no answer will come. Else one does, once, in a later frame, however the video ends; it
    // counts for the day's limit even if it is closed early.
    bool TryShowRewardedVideo(eAdReward placement, Answer answer);
    bool TryShowInterstitial(eAdInterstitial placement);  // true also for a player who has bought them off
    bool TryShowBannerInternal(const std::string& placement);
    bool TryShowMrecrInternal(const std::string& placement);
    bool TryShowOfferWallInternal(const std::string& placement, const std::string& wall, int waitMilliseconds,
                                  Delegate<void(bool)> preShow, Delegate<void(bool)> postShow);

    // The game itself sends the player away: no advert follows the return. Reading it clears it.
    void SetSpecialOrder() { _specialOrder = true; }
    bool TakeSpecialOrder() { return std::exchange(_specialOrder, false); }
    void RecordBackgroundTime();  // the game is put aside

    // --- Whether ----------------------------------------------------------------------------------------------------
    static std::string GetAdsStatus() { return ""; }  // the providers tell nothing of themselves
    bool ShouldShowRV(eAdReward placement, bool withAnalytics);
    bool ShouldShowInterstitial(eAdInterstitial placement, bool withAnalytics);  // uses up a special order
    bool ShouldShowBanner(const std::string& placement);
    bool ShouldShowMrec(const std::string& placement);
    bool ShouldShowOfferWall(const std::string& placement);
    std::optional<AdRefusal> FindRefusal(Tivlet::AD_Type type, const std::string& placement);
    void RegisterFailDelegate(Tivlet::AD_Type type, AdRefusal reason, FailDelegate check);  // in place of the last

    bool IsRVUnlocked() const;
    static bool IsRewardVideoReady();
    int GetRewardedVideoWatchCount(eAdReward placement);  // today
    int GetRewardedVideoWatchCap(eAdReward placement) const;
    bool IsRewardedVideoMeetCap(eAdReward placement);
    int64_t GetRewardedVideoCDinSeconds(eAdReward placement) const;  // all of it, not what is left
    int64_t GetRewardedVideoCDinMilliseconds(eAdReward placement) const {
        return GetRewardedVideoCDinSeconds(placement) * 1000;
    }
    bool IsRewardedVideoInCD(eAdReward placement) const;
    static void RecordRewardedVideoCD(eAdReward placement);
    static void ResetRewardedVideoCD(eAdReward placement);

    bool IsInterstitialUnlocked(eAdInterstitial placement) const;
    static bool IsInterstitialReady();
    int GetInterstitialWatchCount(eAdInterstitial placement);  // today
    bool IsInterstitialTimesNotEnough(eAdInterstitial placement);
    bool IsInterstitialInCD(eAdInterstitial placement) const { return InterstitialWait(placement) > 0; }
    bool IsAdCommonCooldown(eAdInterstitial placement) const;  // the player was away only for a moment

    // --- The rules for the player's group ---------------------------------------------------------------------------
    void InitAdReward();  // takes them anew
    Tamberlo::ConfigHub::Ad::AdBase AdBaseConfig;
    Row<AdReward> GetRewardConfig(eAdReward placement) const;  // these two may be none
    Row<AdInterstitial> GetInterstitialConfig(eAdInterstitial placement) const;
    int GetUserGroup(eAdReward placement) const;  // -1 without a row
    static int GetAdControlCurrentGroup();
    static int GetAdRewardCurrentGroup();
    static int GetAdInterstitialCurrentGroup();
    int ReviveType() const;  // 1: a lost level may go on for an advert
    void TryToSetAdResetTime();
    int64_t SecondsToNextDay();  // until the limits of a day begin anew

    // --- Buttons that are seen --------------------------------------------------------------------------------------
    void RegisterPlacementMonitor(Ref<AdPlacementMonitor> monitor);
    void UnregisterPlacementMonitor(const AdPlacementMonitor* monitor);
    int ValidShouleTotalCnt = 0;  // how often one has come into sight

    // --- For developers ---------------------------------------------------------------------------------------------
    static void ResetAdCD();  // all interstitials may come again
    static void DEBUG_Reset_Interstitial();
    static void Debug_Set_Interstitial(eAdInterstitial placement, int count) { SetInterstitialCount(placement, count); }
    std::string DEBUG_Get_InterstitialInfo();
    std::string Debug_GetAdRewards();
    std::string Debug_GetInterstitial();

private:
    void OnCreate() override;
    void OnPause(bool paused) override;
    Routine CheckMonitors();
    Routine StartLoadingInterstitials();
    void RegisterChecks();
    bool Passes(Tivlet::AD_Type type, const std::string& placement, bool withAnalytics);
    int64_t InterstitialWait(eAdInterstitial placement) const;  // ms
    static void SetInterstitialCount(eAdInterstitial placement, int count);
    static void ForgetInterstitial(eAdInterstitial placement);
    void AddRewardedVideoWatchCount(eAdReward placement);
    void AddInterstitialWatchCount(eAdInterstitial placement);

    std::map<Tivlet::AD_Type, std::map<AdRefusal, FailDelegate>> fails;
    std::map<int, Row<AdReward>> AdRewardConfigs;  // by placement
    std::map<int, Row<AdInterstitial>> AdInterstitialConfigs;
    std::vector<Ref<AdPlacementMonitor>> monitorRV;
    int64_t backgroundStartTime = 0;  // ms
    bool _specialOrder = false, isInit = false;
};
