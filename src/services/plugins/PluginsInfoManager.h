#pragma once
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/Singleton.h"
#include "engine/data/Fields.h"

namespace Tivlet {

struct KVPair {
    std::string key, value;
    FIELDS(KVPair, key, value)
};

// The settings of an advert network. Its lists pair the id of a unit of adverts with that unit's floor.
struct AdsPluginInfo {
    int adsWeight = 0;  // of rewarded videos and offer walls
    int interstitialWeight = 0;
    Rows<KVPair> iOSInterstitialPlacementsWithEcpmFloor, AndroidInterstitialPlacementsWithEcpmFloor;
    Rows<KVPair> iOSRewardedPlacementsWithEcpmFloor, AndroidRewardedPlacementsWithEcpmFloor;
    Rows<KVPair> iOSOfferWallPlacements, AndroidOfferWallPlacements;
    Rows<KVPair> iOSBannerPlacementsWithEcpmFloor, AndroidBannerPlacementsWithEcpmFloor;
    Rows<KVPair> iOSMRECPlacementsWithEcpmFloor, AndroidMRECPlacementsWithEcpmFloor;

    // Each network has some of these.
    std::string SDKKey, iOSSDKKey, AndroidSDKKey, iOSAppKey, AndroidAppKey;
    std::string iOSAppID, AndroidAppID, iOSZoneID, AndroidZoneID, iOSAppSecret, AndroidAppSecret;
    bool supportRewardVideo = false, supportInterstitial = false;
    bool ExclusivehMaxiOS = false, ExclusivehMaxAndroid = false;

    FIELDS(AdsPluginInfo, adsWeight, interstitialWeight, iOSInterstitialPlacementsWithEcpmFloor,
           AndroidInterstitialPlacementsWithEcpmFloor, iOSRewardedPlacementsWithEcpmFloor,
           AndroidRewardedPlacementsWithEcpmFloor, iOSOfferWallPlacements, AndroidOfferWallPlacements,
           iOSBannerPlacementsWithEcpmFloor, AndroidBannerPlacementsWithEcpmFloor, iOSMRECPlacementsWithEcpmFloor,
           AndroidMRECPlacementsWithEcpmFloor, SDKKey, iOSSDKKey, AndroidSDKKey, iOSAppKey, AndroidAppKey, iOSAppID,
           AndroidAppID, iOSZoneID, AndroidZoneID, iOSAppSecret, AndroidAppSecret, supportRewardVideo,
           supportInterstitial, ExclusivehMaxiOS, ExclusivehMaxAndroid)
};

// Those of the attribution service. Its lists pair a name with its token.
struct AdjustConfigInfo {
    std::string appToken, appTokenAmazon;
    Rows<KVPair> events, trackers, eventsAmazon, trackersAmazon;
    FIELDS(AdjustConfigInfo, appToken, appTokenAmazon, events, trackers, eventsAmazon, trackersAmazon)

    std::string GetValue(std::string_view event) const;  // "": there is none
    std::string GetTrackerToken(std::string_view tracker) const;
};

// Those of any other service.
struct PlainPluginInfo {
    std::string AppID, APIKey;
    FIELDS(PlainPluginInfo, AppID, APIKey)
};

// Which plug-ins this build has, and their settings: content/Settings/PluginsConfig.json, which the packer enciphers.
// Without a text that can be read there are none.
class PluginsInfoManager : public Singleton<PluginsInfoManager> {
public:
    PluginsInfoManager();
    void Load(std::string_view json);

    bool UsePlugin(const std::string& pluginName) const { return m_Map.contains(pluginName); }
    template <class T>
    const T* GetPluginConfig(const std::string& pluginName) const {
        return std::get_if<T>(Find(pluginName));
    }

private:
    using Info = std::variant<AdsPluginInfo, AdjustConfigInfo, PlainPluginInfo>;
    static bool Read(std::string_view json, std::map<std::string, Info>& into);
    const Info* Find(const std::string& pluginName) const;

    std::map<std::string, Info> m_Map;
};

}  // namespace Tivlet
