#include "net/analytics/ThirdPartyTracking.h"

#include <stdexcept>
#include <unordered_map>

#include "app/platform/SettingsAsset.h"
#include "engine/data/Text.h"
#include "net/Routes.h"

namespace {

const ThirdPartyTrackingConfig GameRows[] = {
    // event, attribution, analytics, social network
    {"GAME_EVENT_STARTER_PACK_SUCCESS", false, true, false},
    {"GAME_EVENT_WINNER_PACK_SUCCESS", false, true, false},
    {"GAME_EVENT_FAIL_BUNDLE_PURCHASE_FAIL", false, true, false},
    {"GAME_EVENT_FAIL_BUNDLE_PURCHASE_SUCCESS", false, true, false},
    {"GAME_EVENT_FTE_PASS_1_15", true, true, false},
    {"GAME_EVENT_FTE_PASS_1_28", true, true, false},
    {"RV_DIDREWARD_STAGE_1", true, true, false},
    {"RV_DIDREWARD_STAGE_2", true, true, false},
    {"RV_DIDREWARD_STAGE_3", true, true, false},
    {"RV_DIDREWARD_STAGE_4", true, true, false},
    {"com.orvane.zastrohaus.diamond1", true, true, false},
    {"com.orvane.zastrohaus.bundle1", true, true, false},
    {"com.orvane.zastrohaus.special6", true, true, false},
    {"com.orvane.zastrohaus.diamond2", true, true, false},
    {"com.orvane.zastrohaus.bundle2", true, true, false},
    {"com.orvane.zastrohaus.diamond3", true, true, false},
    {"com.orvane.zastrohaus.bundle3", true, true, false},
    {"com.orvane.zastrohaus.diamond4", true, true, false},
    {"com.orvane.zastrohaus.bundle4", true, true, false},
    {"GAME_EVENT_FTE_PASS_1_5", true, true, false},
    {"GAME_EVENT_FTE_PASS_1_10", true, true, false},
    {"GAME_EVENT_FTE_PASS_1_20", true, true, false},
    {"GAME_EVENT_FTE_PASS_1_31", true, true, false},
    {"GAME_EVENT_FTE_PASS_1_40", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_10", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_20", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_25", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_35", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_40", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_50", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_60", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_70", true, true, false},
    {"GAME_EVENT_FTE_PASS_2_80", true, true, false},
    {"GAME_EVENT_FTE_PASS_3_10", true, true, false},
    {"GAME_EVENT_FTE_PASS_3_20", true, true, false},
    {"GAME_EVENT_FTE_PASS_3_25", true, true, false},
    {"GAME_EVENT_FTE_PASS_3_30", true, true, false},
    {"GAME_EVENT_FTE_PASS_3_40", true, true, false},
    {"GAME_EVENT_FTE_PASS_3_50", true, true, false},
    {"GAME_EVENT_FTE_PASS_3_60", true, true, false},
    {"heart_beat", true, true, false},
    {"social_login", true, true, false},
    {"purchase", true, true, false},
    {"marketing_purchase_probability_most_likely", true, true, false},
    {"AdLTV_OneDay_Top10Percent", true, false, false},
    {"AdLTV_OneDay_Top20Percent", true, false, false},
    {"AdLTV_OneDay_Top30Percent", true, false, false},
    {"AdLTV_OneDay_Top40Percent", true, false, false},
    {"AdLTV_OneDay_Top50Percent", true, false, false},
    {"IAP_STEP_FULFILL", true, false, false},
    {"IAP_STEP_INITIATE", true, false, false},
    {"soical_login", true, false, false},
    {"Total_Ads_Revenue_001", true, false, false},
};

std::unordered_map<std::string, ThirdPartyTrackingConfig>& TrackedEvents() {
    static std::unordered_map<std::string, ThirdPartyTrackingConfig> rows;
    return rows;
}

std::string Normalise(std::string_view name) {
    std::string text = LowerCase(name);
    std::erase(text, '_');
    return text;
}

const RouteSet Zastrohaus("ZastrohausAPIConfig", {}, [] {
    for (const auto& row : GameRows) AddThirdPartyTrackingConfig(row);
});

struct TrackingSettings : SettingsAsset<TrackingSettings> {
    static constexpr const char* Path = "Settings/TrackingSettings";

    OrderedMap<std::string, std::string> AttributionTokens;  // by the event's name as its row has it
    FIELDS(TrackingSettings, AttributionTokens)
};

}  // namespace

std::string ThirdPartyTrackingConfig::AdjustEventToken() const {
    return TrackingSettings::Instance().AttributionTokens.Get(EventName);
}

void AddThirdPartyTrackingConfig(const ThirdPartyTrackingConfig& row) {
    if (!TrackedEvents().emplace(Normalise(row.EventName), row).second)
        throw std::invalid_argument("event tracked twice: " + row.EventName);
}

const ThirdPartyTrackingConfig* GetThirdPartyTrackingConfig(std::string_view eventName) {
    auto row = TrackedEvents().find(Normalise(eventName));
    return row == TrackedEvents().end() ? nullptr : &row->second;
}
