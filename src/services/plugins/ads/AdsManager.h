#pragma once
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "services/plugins/Providers.h"
#include "services/plugins/ads/AdsEventDispatcher.h"

namespace Tivlet {

// Keeps the adverts that providers have loaded, plays the one that pays best, and tells how it has ended: always in a
// frame's own step, never from within a provider's report.
class AdsManager : public Singleton<AdsManager> {
public:
    // A rewarded video: it was watched up to the reward. An interstitial: it was shown at all.
    using Completion = Delegate<void(bool)>;

    AdsManager();
    void Initialize(bool isLowPowerDevice);
    void Clear();            // stops listening to loads and plays
    void Update(float = 0);  // runs the completions that wait

    bool IsRewardReady() { return IsReady(_rewarded); }
    bool IsInterstitialReady() { return IsReady(_interstitials); }
    int RewardBufferCount() const { return int(_rewarded.Ready.size()); }
    int InterstitialBufferCount() const { return int(_interstitials.Ready.size()); }
    std::string RewardVideoStatus() const { return _rewarded.Status(); }
    std::string InterstitialStatus() const { return _interstitials.Status(); }
    void HandleLoad(AD_Type type);

    // Ask first whether one is ready: without one nothing happens, and no completion comes.
    void PlayReward(Completion completion, const std::string& placement);
    void PlayInterstitial(Completion completion, const std::string& placement);

    bool IsOfferwallReady(const std::string& provider);
    bool ShowOfferwall(const std::string& provider, int waitMilliseconds, Completion preShow, Completion postShow);

    void ShowBanner() { Mediator().ShowBanner(); }
    void HideBanner() { Mediator().HideBanner(); }
    void ShowMrec() { Mediator().ShowMRec(); }
    void HideMrec() { Mediator().HideMRec(); }
    void UpdateBannerPosition(float x, float y) { Mediator().UpdateBannerPosition(x, y); }
    void UpdateMRECPosition(float x, float y) { Mediator().UpdateMRECPosition(x, y); }
    void SetBannerWidth(float width) { Mediator().SetBannerWidth(width); }
    void SetMuted(bool muted) { Mediator().SetMuted(muted); }
    bool IsMuted() { return Mediator().IsMuted(); }
    void SetTestDeviceAdvertisingIdentifiers(const std::string& advertisingId);
    void SpendCurrency();

private:
    // The adverts of one type.
    struct Stock {
        AD_Type Type;
        std::vector<AdsUnit> Ready;  // the best first
        Completion Playing;

        void Add(const AdsUnit& unit);
        std::string Status() const;
    };

    void InitializeAllPlugins(bool isLowPowerDevice);
    void InitListeners();
    void LoadAllAds();
    IAdsProvider& Mediator() { return *m_PluginsMap.at(Constants::MAX); }
    Stock* StockOf(AD_Type type);
    bool IsReady(const Stock& stock);
    void PlayBest(Stock& stock, Completion completion, const std::string& placement);
    void Complete(Stock& stock, bool result);

    void OnAdsLoadFinish(const AdsUnit& unit, const SDKError* error);
    void OnAdsPlayFinish(const AdsUnit& unit, const SDKError* error);
    void OnAdsAvailabilityChanged(const AdsUnit& unit, bool isAvailable);
    void OnAdsWatched(const AdsUnit& unit);
    void OnAdsClick(const AdsUnit& unit);
    void OnAdsImpression(const AdsUnit& unit);

    std::map<std::string, std::unique_ptr<IAdsProvider>> m_PluginsMap;
    Stock _rewarded{AD_Type::RewardVideo}, _interstitials{AD_Type::Interstitial};
    std::deque<Action> callbackActionQueue;
};

}  // namespace Tivlet
