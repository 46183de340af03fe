/*
 * Settles the weight of each advert network and keeps the choice on the device. ReloadConfigs
 * tries the saved weights for each kind and falls back on the build's settings, while Update takes
 * new ones later. Both end in SyncAdConfig, which saves all three kinds. Weights pass through
 * TakeValid on each of these paths, so one of 0 or less is not taken over.
 */
#include "services/plugins/ads/AdConfig.h"

#include "app/core/DebugUtil.h"
#include "app/platform/RijndaelManager.h"
#include "engine/data/Text.h"
#include "services/plugins/PluginStructs.h"
#include "services/plugins/PluginsInfoManager.h"

namespace Tivlet {

using Ferrunkit::DebugUtil;

static void TakeValid(const AdConfig::Weights& weights, AdConfig::Weights& into) {
    AdConfig::Weights valid;
    for (auto& [network, weight] : weights) {
        if (weight > 0) valid.Set(network, weight);
    }
    // Replaces the whole map and doesn't merge: {A: 5, B: 0} leaves only A, while {A: 0} leaves
    // the old weights as they were.
    if (!valid.empty()) into = std::move(valid);
}

void AdConfig::ReloadConfigs() {
    using namespace Constants;
    constexpr const char* Videos[] = {Admob, Chartboost, IronSource, KestleAds, AdColony, Audience, AppLovin};
    constexpr const char* Walls[] = {Tapjoy, IronSource};
    if (!ReadSaved(AdGlobalKey, AdWeight)) {
        AdWeight = Defaults(Videos, &AdsPluginInfo::adsWeight);
        ProcessEcpmInfo(AdWeight);
    }
    if (!ReadSaved(InterstitialKey, InterstitialWeight)) {
        InterstitialWeight = Defaults(Videos, &AdsPluginInfo::interstitialWeight);
        ProcessEcpmInfo(InterstitialWeight);
    }
    if (!ReadSaved(OfferwallKey, OfferwallWeight)) OfferwallWeight = Defaults(Walls, &AdsPluginInfo::adsWeight);
    SyncAdConfig();
}

bool AdConfig::ReadSaved(const char* key, Weights& into) {
    std::string text = Ferrunkit::Utils::ReadFromLocal(key), error;
    if (text.empty()) return false;
    // Read into a map of its own first, so a text that fails halfway changes nothing. A result of
    // true says that the text was read, not that a weight was taken from it.
    Weights saved;
    if (!ReadFields(text, saved, {.Error = &error})) {
        DebugUtil::LogError("{0}: {1}", key, error);
        return false;
    }
    TakeValid(saved, into);
    return true;
}

AdConfig::Weights AdConfig::Defaults(std::span<const char* const> networks, int AdsPluginInfo::* weight) {
    const PluginsInfoManager& plugins = PluginsInfoManager::Instance();
    Weights named, valid;
    for (const char* network : networks) {
        // UsePlugin is asked first because GetPluginConfig gives null for an absent plug-in, which
        // ->* must not follow. For the same reason the networks must be ones kept as
        // AdsPluginInfo.
        if (plugins.UsePlugin(network)) named.Set(network, plugins.GetPluginConfig<AdsPluginInfo>(network)->*weight);
    }
    TakeValid(named, valid);
    return valid;
}

void AdConfig::ProcessEcpmInfo(const Weights& networks) {
    for (auto& [network, weight] : networks) {
        // Not tested for null: the networks come from Defaults, which takes in only those with a
        // config.
        auto* info = PluginsInfoManager::Instance().GetPluginConfig<AdsPluginInfo>(network);
        for (auto& unit : info->AndroidInterstitialPlacementsWithEcpmFloor) {
            if (auto floor = ToNumber<float>(unit->value)) {
                _floors.Set(unit->key, *floor);
            } else {
                DebugUtil::LogError("placement {0} ecpm value format error. value is {1}.", unit->key, unit->value);
            }
        }
    }
}

AdConfig::Weights AdConfig::MergedWeights() const {
    Weights merged;
    for (const Weights* kind : {&AdWeight, &InterstitialWeight, &OfferwallWeight}) {
        for (auto& [network, weight] : *kind) {
            // A network with 30 for videos and 10 for interstitials comes out with 30, not 40.
            if (!merged.Has(network)) merged.Set(network, weight);
        }
    }
    return merged;
}

// The map passed as own must be one of the three members, since those are what SyncAdConfig saves.
void AdConfig::Update(Weights& own, const Weights& weights) {
    TakeValid(weights, own);
    SyncAdConfig();
}

void AdConfig::SyncAdConfig() const {
    Ferrunkit::Utils::SaveToLocal(AdGlobalKey, WriteFields(AdWeight));
    Ferrunkit::Utils::SaveToLocal(InterstitialKey, WriteFields(InterstitialWeight));
    Ferrunkit::Utils::SaveToLocal(OfferwallKey, WriteFields(OfferwallWeight));
}

}  // namespace Tivlet
