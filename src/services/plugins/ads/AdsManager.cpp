/*
 * Keeps loaded adverts in two stocks, rewarded videos and interstitials, and plays the best of a
 * stock on request. Providers report through the SDK's dispatcher: a load adds a unit, and a
 * finished or watched advert settles the completion that waits in its stock. Completions are
 * queued and run from Update, not inside the report. Initialize has to come first, since it makes
 * the provider and joins the dispatcher. Offer walls have no stock and go straight to their
 * provider.
 */
#include "services/plugins/ads/AdsManager.h"

#include <algorithm>

#include "app/buses/SdkEvents.h"
#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "app/timers/TimerManager.h"
#include "engine/data/Format.h"
#include "services/plugins/SDK.h"
#include "services/plugins/ads/AdConfig.h"
#include "services/plugins/ads/MaxPlugin.h"
#include "ui/sound/AudioManager.h"

namespace Tivlet {

using Ferrunkit::DebugUtil;

static bool IsOnline() { return Ferrunkit::DeviceHelper::GetNetworkStatus() != Ferrunkit::NetworkStatus::NoNetwork; }

static void TellSocialNetwork(const AdsUnit& unit, AD_Event_Type event) {
    if (auto& social = SDK::Instance().loginService) social->LogAdEvent(unit->m_Type, event);
}

// The mediation shares its adverts out among these networks; none of them has a provider here.
static void LogNetworks(bool isLowPowerDevice) {
    using namespace Constants;
    constexpr std::string_view Heavy[] = {KestleAds, AppLovin, AdColony, Chartboost};
    for (auto& [network, weight] : AdConfig::Instance().MergedWeights()) {
        if (isLowPowerDevice && std::ranges::count(Heavy, network) > 0) {
            DebugUtil::Log("AdManager 低端机型 不初始化{0}平台", network);
        } else {
            DebugUtil::Log("Plugin {0} weight {1}", network, weight);
        }
    }
}

void AdsManager::Stock::Add(const AdsUnit& unit) {
    Ready.push_back(unit);
    // The best unit stands in front: the higher floor wins, then the higher weight, then the
    // earlier arrival. Floors and weights of (2.0, 10), (1.5, 90) and (2.0, 30) end up as (2.0,
    // 30), (2.0, 10), (1.5, 90).
    std::ranges::stable_sort(Ready, std::greater(),
                             [](auto& one) { return std::pair(one->m_EcpmFloor, one->m_Weight); });
}

std::string AdsManager::Stock::Status() const {
    std::string lines;
    for (auto& unit : Ready)
        lines += Format("{0} | {1} | {2}\n", unit->m_PluginName, unit->m_EcpmFloor, unit->m_Weight);
    return lines;
}

// Update runs the queued completions, so without this hook no caller would hear how an advert
// ended.
AdsManager::AdsManager() { Ferrunkit::TimerManager::Instance().AddDelegate({this, &AdsManager::Update}); }

void AdsManager::Initialize(bool isLowPowerDevice) {
    InitializeAllPlugins(isLowPowerDevice);
    // The listeners join before LoadAllAds, so a load reported during PreloadAds still reaches its
    // stock.
    InitListeners();
    LoadAllAds();
    DebugUtil::Log("Arvo Ad AdsManager.Initialize!!!");
}

void AdsManager::InitializeAllPlugins(bool isLowPowerDevice) {
    LogNetworks(isLowPowerDevice);
    // A unit's m_PluginName must be a key of this map: PlayBest looks it up with at, which throws
    // for an unknown name.
    m_PluginsMap[Constants::MAX] = std::make_unique<MaxPlugin>();
    for (auto& [name, provider] : m_PluginsMap) {
        // Caught for each provider on its own, so the next one still starts. The failed one stays
        // in the map and goes on getting calls.
        try {
            provider->Initialize();
        } catch (const std::exception& error) {
            DebugUtil::LogWarning("[广告]存在广告初始化异常，异常为{0}. \n堆栈: {1}", error.what(), name);
        }
    }
}

void AdsManager::InitListeners() {
    AdsEventDispatcher& reports = SDK::Instance().m_AdsDispather;
    reports.onAdsLoadFinish.Add({this, &AdsManager::OnAdsLoadFinish});
    reports.onAdsPlayFinish.Add({this, &AdsManager::OnAdsPlayFinish});
    reports.onAdsAvailabilityChanged.Add({this, &AdsManager::OnAdsAvailabilityChanged});
    reports.onAdsWatched.Add({this, &AdsManager::OnAdsWatched});
    reports.onAdsClick.Add({this, &AdsManager::OnAdsClick});
    reports.onAdsImpression.Add({this, &AdsManager::OnAdsImpression});
}

void AdsManager::Clear() {
    AdsEventDispatcher& reports = SDK::Instance().m_AdsDispather;
    reports.onAdsLoadFinish.Remove({this, &AdsManager::OnAdsLoadFinish});
    reports.onAdsPlayFinish.Remove({this, &AdsManager::OnAdsPlayFinish});
    reports.onAdsAvailabilityChanged.Remove({this, &AdsManager::OnAdsAvailabilityChanged});
    reports.onAdsWatched.Remove({this, &AdsManager::OnAdsWatched});
}

void AdsManager::LoadAllAds() {
    // Emptied before the preload, since clearing afterwards would lose units reported during it.
    // Playing is left alone, so an advert already on the screen can still complete.
    _rewarded.Ready.clear();
    _interstitials.Ready.clear();
    for (auto& [name, provider] : m_PluginsMap) provider->PreloadAds();
}

// An action that throws leaves the rest for the next frame.
void AdsManager::Update(float) {
    while (!callbackActionQueue.empty()) {
        Action action = std::move(callbackActionQueue.front());
        // Taken off before it runs: an action that throws isn't run twice, and one that queues
        // another has it run in the same frame.
        callbackActionQueue.pop_front();
        action();
    }
}

// Null for kinds that aren't stocked, such as offer walls, so callers have to test the result.
AdsManager::Stock* AdsManager::StockOf(AD_Type type) {
    if (type == AD_Type::RewardVideo) return &_rewarded;
    return type == AD_Type::Interstitial ? &_interstitials : nullptr;
}

bool AdsManager::IsReady(const Stock& stock) {
    // The stock tells only what was loaded earlier, so the network and the mediation are asked
    // again at each call.
    return !stock.Ready.empty() && IsOnline() && Mediator().IsAdsReady(stock.Type);
}

void AdsManager::HandleLoad(AD_Type type) {
    for (auto& [name, provider] : m_PluginsMap) provider->HandleLoad(type);
}

// --- Playing --------------------------------------------------------------------------------------------------------

void AdsManager::PlayReward(Completion completion, const std::string& placement) {
    // If nothing is ready, the completion is dropped without a call, so a caller that needs an
    // answer asks IsRewardReady first.
    if (IsRewardReady()) PlayBest(_rewarded, std::move(completion), placement);
}

void AdsManager::PlayInterstitial(Completion completion, const std::string& placement) {
    // Only the stock is asked here; if the provider then shows nothing, PlayBest completes with
    // false.
    if (!_interstitials.Ready.empty()) PlayBest(_interstitials, std::move(completion), placement);
}

void AdsManager::PlayBest(Stock& stock, Completion completion, const std::string& placement) {
    // Ready must not be empty, which the callers test first. This copy keeps the unit alive once
    // it is erased from the stock.
    AdsUnit unit = stock.Ready.front();
    stock.Ready.erase(stock.Ready.begin());
    // Set before PlayAds, as a provider may report back during that call. There is room for one
    // completion, and a newer one replaces one still waiting.
    stock.Playing = std::move(completion);
    bool isVideo = stock.Type == AD_Type::RewardVideo;
    DebugUtil::Log(
        isVideo ? "Arvo Ad Choosing ad Ready ad COUNT is {0}" : "Arvo Ad Choosing ad Interstitial ad COUNT is {0}",
        stock.Ready.size());
    DebugUtil::Log(isVideo ? "Arvo Ad Arvo in PlayReward :plugin:{0}, placement: {1}, type: {2}, ecpm: {3} "
                           : "Arvo Ad Arvo in Interstitial :plugin:{0}, placement: {1}, type: {2} ",
                   unit->m_PluginName, placement, int(stock.Type), unit->m_EcpmFloor);
    if (!m_PluginsMap.at(unit->m_PluginName)->PlayAds(*unit, placement)) Complete(stock, false);
    TellSocialNetwork(unit, AD_Event_Type::Impression);
}

// The completion is taken now: it may well ask for the next advert, and a second report finds none.
void AdsManager::Complete(Stock& stock, bool result) {
    if (!stock.Playing) return;
    callbackActionQueue.push_back([completion = std::exchange(stock.Playing, nullptr), result] { completion(result); });
}

bool AdsManager::IsOfferwallReady(const std::string& provider) {
    auto entry = m_PluginsMap.find(provider);
    return IsOnline() && entry != m_PluginsMap.end() && entry->second->IsAdsReady(AD_Type::OfferWall);
}

bool AdsManager::ShowOfferwall(const std::string& provider, int waitMilliseconds, Completion preShow,
                               Completion postShow) {
    if (!IsOfferwallReady(provider)) {
        // The refusal is told at once, inside this call, and postShow isn't called at all.
        preShow(false);
        return false;
    }
    AdsUnitDefine wall{.m_Type = AD_Type::OfferWall,
                       .show_pre_callback = std::move(preShow),
                       .show_post_callback = std::move(postShow),
                       .m_wait_request_millisecond = waitMilliseconds};
    // The unit ends with this method, so a provider that calls back later needs its own copy of
    // the callbacks.
    m_PluginsMap.at(provider)->PlayAds(wall, "");
    return true;
}

void AdsManager::SetTestDeviceAdvertisingIdentifiers(const std::string& advertisingId) {
    if (advertisingId.empty()) return;
    for (auto& [name, provider] : m_PluginsMap) provider->SetTestDeviceAdvertisingIdentifiers(advertisingId);
}

void AdsManager::SpendCurrency() {
    for (auto& [name, provider] : m_PluginsMap) provider->SpendCurrency();
}

// --- What providers report ------------------------------------------------------------------------------------------

void AdsManager::OnAdsLoadFinish(const AdsUnit& unit, const SDKError* error) {
    // A delayed load isn't treated as a failure. When there is one, the unit isn't read, so it may
    // be null.
    if (error && error->err != Constants::kErrorSuccess && error->err != Constants::kErrorDelayed) {
        return Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::AdsLoadFailEvent>().Trigger();
    }
    if (!unit) return SDK::FormatDebug("the coming unit is nulllllllllllll");
    if (Stock* stock = StockOf(unit->m_Type)) stock->Add(unit);
}

void AdsManager::OnAdsPlayFinish(const AdsUnit& unit, const SDKError* error) {
    DebugUtil::Log("AdsManager.OnAdsPlayFinish ----> ads play finished for id:{0}, error is {1}", unit->m_PluginName,
                   error ? error->ToString() : "null");
    Stock* stock = StockOf(unit->m_Type);
    // Kinds without a stock, and units not marked m_DestorySelf, end here without completing
    // anything.
    if (!stock || !unit->m_DestorySelf) return;
    std::erase(stock->Ready, unit);
    if (stock == &_interstitials) return Complete(*stock, !error);
    // Only a rewarded video gets this far; its completion is left to OnAdsWatched.
    callbackActionQueue.push_back(&AudioManager::ResumeAllMusic);
}

void AdsManager::OnAdsWatched(const AdsUnit& unit) {
    DebugUtil::Log("AdsManager.OnAdsWatched");
    Stock* stock = StockOf(unit->m_Type);
    // The caller's result is m_Need_Reward, so a video can be reported as watched and still
    // complete with false.
    if (stock == &_rewarded) Complete(*stock, unit->m_Need_Reward);
    if (stock && unit->m_DestorySelf) std::erase(stock->Ready, unit);
}

// Changes no stock, because IsReady asks the mediation for itself.
void AdsManager::OnAdsAvailabilityChanged(const AdsUnit& unit, bool isAvailable) {
    DebugUtil::Log("AdsManager.OnAdsAvailabilityChanged ----> ads availablility changed for id:{0}, new state is {1}",
                   unit->m_PluginName, isAvailable);
}

void AdsManager::OnAdsClick(const AdsUnit& unit) {
    DebugUtil::Log("AdsManager.OnAdsClick");
    DebugUtil::Log("AdsManager.OnAdsClick for place ----> {0}", unit->m_Placement);
    TellSocialNetwork(unit, AD_Event_Type::Click);
}

// Settles no completion: an interstitial's is settled in OnAdsPlayFinish and a rewarded video's in
// OnAdsWatched.
void AdsManager::OnAdsImpression(const AdsUnit& unit) {
    DebugUtil::Log("AdsManager.OnAdsImpression");
    DebugUtil::Log("AdsManager.OnAdsImpression for place ----> {0}", unit->m_Placement);
    TellSocialNetwork(unit, AD_Event_Type::Impression);
}

}  // namespace Tivlet
