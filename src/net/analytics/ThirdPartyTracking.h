#pragma once

#include <string>
#include <string_view>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

class Json;

// An event that outside services hear of as well.
struct ThirdPartyTrackingConfig {
    std::string EventName;
    bool EnableAdjust = false;    // the attribution service; needs a token
    bool EnableFirebase = false;  // the analytics service
    bool EnableFacebook = false;  // the social network

    std::string AdjustEventToken() const;  // its name in the attribution account, from the settings of the build
};

// Names are the same whatever their underscores and letter case: GAME_EVENT_UPGRADE is also GameEventUpgrade.
// Throws when there is already a row of that name.
void AddThirdPartyTrackingConfig(const ThirdPartyTrackingConfig& row);
// Null for an event that only the game server hears of. The game's own rows are there once a route table is.
const ThirdPartyTrackingConfig* GetThirdPartyTrackingConfig(std::string_view eventName);

// The outside services that there are. Whatever brings one puts it in here.
struct OutsideTrackers : Singleton<OutsideTrackers> {
    Delegate<void(const std::string& event, const Json& parameters)> Analytics, SocialAppEvents;
    Delegate<void(const std::string& event, const std::string& parametersAsJson)> Attribution;
    Delegate<void(const std::string& name, const std::string& value)> PartnerParameter;  // of all later attribution
    Delegate<void(const std::exception& error)> CrashReports;
};
