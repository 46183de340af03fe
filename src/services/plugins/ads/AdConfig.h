#pragma once
#include <span>
#include <string>

#include "engine/core/Singleton.h"
#include "engine/data/OrderedMap.h"

namespace Tivlet {

struct AdsPluginInfo;

// The share of each advert network in each kind of advert. What the server last said is remembered, and goes before
// the settings of the build.
class AdConfig : public Singleton<AdConfig> {
public:
    using Weights = OrderedMap<std::string, int>;  // by the network's name; all above 0
    static constexpr const char *AdGlobalKey = "ad/global", *InterstitialKey = "ad/globalinterstitial",
                                *OfferwallKey = "ad/globalofferwall";

    AdConfig() { ReloadConfigs(); }
    void ReloadConfigs();

    const Weights& GetAdWeight() const { return AdWeight; }
    const Weights& GetInterstitialWeight() const { return InterstitialWeight; }
    const Weights& GetOfferwallWeight() const { return OfferwallWeight; }
    Weights MergedWeights() const;  // each network by the first of the three that has it
    int GetAdWeightByPluginName(const std::string& network) const { return AdWeight.Get(network); }
    int GetInterstitialWeightByPluginName(const std::string& network) const { return InterstitialWeight.Get(network); }
    float GetEcpmFloorByAdPlacementID(const std::string& placement) const { return _floors.Get(placement); }

    // Weights of which none is above 0 change nothing.
    void UpdateAdConfig(const Weights& weights) { Update(AdWeight, weights); }
    void UpdateInterstitialConfig(const Weights& weights) { Update(InterstitialWeight, weights); }
    void UpdateOfferwallConfig(const Weights& weights) { Update(OfferwallWeight, weights); }

private:
    static bool ReadSaved(const char* key, Weights& into);  // false: the defaults are to hold
    static Weights Defaults(std::span<const char* const> networks, int AdsPluginInfo::* weight);
    void ProcessEcpmInfo(const Weights& networks);
    void Update(Weights& own, const Weights& weights);
    void SyncAdConfig() const;

    Weights AdWeight, InterstitialWeight, OfferwallWeight;
    OrderedMap<std::string, float> _floors;  // by the id of a unit of adverts
};

// Floors that a provider has learnt of its placements. The placement "0" stands for none.
class AdsPlacementEcpmMap : public Singleton<AdsPlacementEcpmMap> {
public:
    void Put(const std::string& placement, float floor) {
        if (!placement.empty() && placement != "0") _floors.Set(placement, floor);
    }
    float GetEcpmFloor(const std::string& placement) const { return _floors.Get(placement); }

private:
    OrderedMap<std::string, float> _floors;
};

}  // namespace Tivlet
