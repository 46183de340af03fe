/*
 * Loads adverts at the mediation, shows them on request and turns the mediation's reports into the
 * game's own. Initialize reads the unit ids and starts the service; OnInitialized then listens to
 * the reports and asks for the first loads. From there the stock renews itself, since a failed
 * load and an ended play both lead back to RequestLoad. Whether a video earned its reward is kept
 * in m_Need_Reward from PlayAds until EndPlay. Revenue takes its own way to the trackers, for
 * banners too.
 */
#include "services/plugins/ads/MaxPlugin.h"

#include <stdexcept>

#include "app/core/DebugUtil.h"
#include "app/timers/KeyedActions.h"
#include "app/timers/TimerManager.h"
#include "engine/data/Format.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/plugins/PluginsInfoManager.h"
#include "services/plugins/SDK.h"
#include "services/plugins/tracking/AdjustPlugin.h"
#include "services/plugins/tracking/FirebasePlugin.h"

namespace Tivlet {

using Ferrunkit::DebugUtil;
using Ferrunkit::DelayActionManager;

static bool FillsTheScreen(AD_Type type) { return type == AD_Type::RewardVideo || type == AD_Type::Interstitial; }
// Only the first row is used. No row gives an empty id, which RequestLoad takes as nothing to
// load.
static std::string FirstUnitId(const Rows<KVPair>& units) { return units.empty() ? "" : units[0]->key; }

static void LogLoad(const char* step, const Mediation::Advert& advert) {
    const char* kind = advert.Type == AD_Type::RewardVideo    ? "rewarded"
                       : advert.Type == AD_Type::Interstitial ? "inter"
                       : advert.Type == AD_Type::Banner       ? "banner"
                                                              : "mrec";
    DebugUtil::Log("MaxPlugin : {0} to load {1} adUnit {2}.", step, kind, advert.UnitId);
}

static void StartLoad(const Mediation::Advert& advert) {
    LogLoad(advert.Type == AD_Type::Interstitial ? "start" : "plan", advert);
    if (FillsTheScreen(advert.Type)) return Mediation::Current().Load(advert);
    Mediation::Current().CreateView(advert);
}

static void LogAdEvent(AD_Type type, AD_Event_Type event) {
    if (auto& social = SDK::Instance().loginService) social->LogAdEvent(type, event);
}

static void TrackRevenue(const Mediation::Advert& advert) {
    DebugUtil::Log("MaxPlugin : adUnit {0} get revenue paid. revenue: {1} , network : {2} , placement: {3}",
                   advert.UnitId, advert.Revenue, advert.Network, advert.Placement);
    // Either tracker may be missing, and each is told on its own. Adjust gets the placement where
    // Firebase gets the format.
    const SDK& sdk = SDK::Instance();
    if (sdk.adjustPlugin) {
        sdk.adjustPlugin->TrackAdRevenue(advert.Revenue, advert.Network, advert.UnitId, advert.Placement);
    }
    if (sdk.firebasePlugin) {
        sdk.firebasePlugin->TrackAdRevenue(advert.Revenue, advert.Network, advert.UnitId, advert.Format);
    }
}

void MaxPlugin::Initialize() {
    auto* config = PluginsInfoManager::Instance().GetPluginConfig<AdsPluginInfo>(Constants::MAX);
    if (!config) return DebugUtil::LogError("MAX config is null. please check SDKEditor");
    m_PluginDefine = {config->SDKKey, Constants::MAX, "1.0"};
    _unitIds = {{AD_Type::RewardVideo, FirstUnitId(config->AndroidRewardedPlacementsWithEcpmFloor)},
                {AD_Type::Interstitial, FirstUnitId(config->AndroidInterstitialPlacementsWithEcpmFloor)},
                {AD_Type::Banner, FirstUnitId(config->AndroidBannerPlacementsWithEcpmFloor)},
                {AD_Type::Mrec, FirstUnitId(config->AndroidMRECPlacementsWithEcpmFloor)}};
    // Banners and rectangles may lack a unit; these two may not. The ids are cleared before the
    // throw, so that a later RequestLoad finds an empty id and does nothing.
    if (_unitIds[AD_Type::RewardVideo].empty() || _unitIds[AD_Type::Interstitial].empty()) {
        _unitIds.clear();
        throw std::invalid_argument("it needs a unit of rewarded videos and one of interstitials");
    }
    Service().OnInitialized = {this, &MaxPlugin::OnInitialized};
    Service().Initialize(config->SDKKey);
}

void MaxPlugin::OnInitialized() {
    DebugUtil::Log("Max SDK init successfully");
    Service().OnReport = {this, &MaxPlugin::OnReport};
    // Interstitials are left out: their first load waits for HandleLoad.
    for (AD_Type type : {AD_Type::RewardVideo, AD_Type::Banner, AD_Type::Mrec}) RequestLoad(type);
    Ferrunkit::TimerManager::Instance().AddDelegate({this, &MaxPlugin::TellUserId});
}

void MaxPlugin::TellUserId(float) {
    // Asked again at each call of the timer until the save is there and the player has an id; 0
    // means none yet. The flag keeps it to one call of the service.
    if (userIdSet || !StorageManager::Instance().Inited() || Save::Common().PlayerId == 0) return;
    Service().SetUserId(std::to_string(Save::Common().PlayerId));
    userIdSet = true;
}

void MaxPlugin::SetTestDeviceAdvertisingIdentifiers(const std::string& advertisingId) {
    if (!advertisingId.empty()) Service().SetTestDevice(advertisingId);
}

void MaxPlugin::HandleLoad(AD_Type type) {
    if (type == AD_Type::Interstitial) RequestLoad(type);
}

// A burst of requests ends in one load.
void MaxPlugin::RequestLoad(AD_Type type) {
    constexpr int Quiet = 2000;  // ms
    Advert advert = Unit(type);
    if (advert.UnitId.empty()) return;
    LogLoad("plan", advert);
    // The unit id is the key, so requests for one unit fall together while other units keep their
    // own wait. The advert is copied into the action, which runs after this call has returned.
    DelayActionManager::Instance().DebounceInMainThread(advert.UnitId, Quiet, [advert] { StartLoad(advert); });
}

bool MaxPlugin::IsAdsReady(AD_Type type) { return FillsTheScreen(type) && Service().IsReady(Unit(type)); }

bool MaxPlugin::PlayAds(const AdsUnitDefine& unit, const std::string& placement) {
    // Cleared before each try, so that a reward left from an earlier video can't count for this
    // one.
    m_Need_Reward = false;
    if (!IsAdsReady(unit.m_Type)) return false;
    Service().Show(Unit(unit.m_Type, placement));
    return true;
}

// --- What the mediation reports -------------------------------------------------------------------------------------

void MaxPlugin::OnReport(Mediation::Report report, const Advert& advert) {
    using enum Mediation::Report;
    constexpr const char* Words[] = {"is loaded", "failed to load",  "displayed", "failed to display",
                                     "clicked",   "received reward", "dismissed"};
    // Revenue goes first for two reasons: it is paid for banners as well, which the next line
    // drops, and its number 7 lies past the seven words, which end with Hidden at 6.
    if (report == RevenuePaid) return OnAdRevenuePaidEvent(advert);
    if (!FillsTheScreen(advert.Type)) return;
    bool isInterstitial = advert.Type == AD_Type::Interstitial;
    if (isInterstitial && report == LoadFailed) {
        DebugUtil::LogWarning("MaxPlugin : adUnit {0} fail to load.", advert.UnitId);
    } else {
        DebugUtil::Log("MaxPlugin : adUnit {0} {1}.", advert.UnitId,
                       isInterstitial && report == Hidden ? "is closed" : Words[int(report)]);
    }
    const SDKError notShown{Constants::kErrorUnknown, 0, "max display fail"};
    switch (report) {
        case Loaded: return SDK::Instance().m_AdsDispather.onAdsLoadFinish(NewUnit(advert.Type), nullptr);
        case LoadFailed: return OnLoadFailed(advert.Type);
        case Displayed: return LogAdEvent(advert.Type, AD_Event_Type::Impression);
        case DisplayFailed: return EndPlay(advert.Type, &notShown);  // the game waits for an end, with its music off
        case Clicked: return LogAdEvent(advert.Type, AD_Event_Type::Click);
        // Only noted here; EndPlay hands it on. The mediation must therefore report Rewarded
        // before Hidden.
        case Rewarded: m_Need_Reward = true; break;
        case Hidden: return EndPlay(advert.Type, nullptr);
        case RevenuePaid: break;
    }
}

AdsUnit MaxPlugin::NewUnit(AD_Type type) const {
    return std::make_shared<AdsUnitDefine>(
        AdsUnitDefine{.m_PluginParam = m_PluginDefine.m_PluginParam, .m_PluginName = Constants::MAX, .m_Type = type});
}

void MaxPlugin::OnLoadFailed(AD_Type type) {
    const SDKError error{Constants::kErrorUnknown, 0,
                         type == AD_Type::RewardVideo ? "max rewarded load fail" : "max interstitial load fail"};
    SDK::Instance().m_AdsDispather.onAdsLoadFinish(NewUnit(type), &error);
    // Tries again after the quiet time, and so after each further failure.
    RequestLoad(type);
}

void MaxPlugin::EndPlay(AD_Type type, const SDKError* error) {
    AdsEventDispatcher& reports = SDK::Instance().m_AdsDispather;
    AdsUnit unit = NewUnit(type);
    reports.onAdsPlayFinish(unit, error);
    if (type == AD_Type::RewardVideo) {
        // onAdsWatched follows a rewarded video even if it was cut short or failed to show; this
        // flag in the unit tells whether the reward is due. It is written only after
        // onAdsPlayFinish, whose listeners have been given the same unit.
        unit->m_Need_Reward = std::exchange(m_Need_Reward, false);
        reports.onAdsWatched(unit);
    }
    RequestLoad(type);
}

// Keys run in their own order: these are made to sort as the reports came.
void MaxPlugin::OnAdRevenuePaidEvent(const Advert& advert) {
    // Each report gets its own key, so that none replaces another. Nine digits keep the order:
    // report 9 ends in 000000009 and sorts before 000000010, whereas a plain 10 would sort before
    // 9.
    std::string key = Format("ad revenue {0:D9}", ++_revenueReports);
    DelayActionManager::Instance().DebounceInMainThread(key, 1, [advert] { TrackRevenue(advert); });
}

}  // namespace Tivlet
