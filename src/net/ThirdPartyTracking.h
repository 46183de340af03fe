#pragma once

#include <string>
#include <string_view>

// An event that outside services hear of as well.
struct ThirdPartyTrackingConfig {
    std::string EventName;
    bool EnableAdjust = false;     // the attribution service; needs a token
    bool EnableFirebase = false;   // the analytics service
    bool EnableFacebook = false;   // the social network
    std::string AdjustEventToken;  // the event's name in the attribution account
};

// Names are the same whatever their underscores and letter case: GAME_EVENT_UPGRADE is also GameEventUpgrade.
// Throws when there is already a row of that name.
void AddThirdPartyTrackingConfig(const ThirdPartyTrackingConfig& row);
// Null for an event that only the game server hears of. The game's own rows are there once a route table is.
const ThirdPartyTrackingConfig* GetThirdPartyTrackingConfig(std::string_view eventName);
