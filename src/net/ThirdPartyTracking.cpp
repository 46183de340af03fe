/*
 * Keeps the events that are passed on to outside tracking services, and finds them by name. The
 * rows listed here are added by the load callback of a route set that has no routes of its own, so
 * they are there only once an APIConfig that takes in this set has been built. Until then a lookup
 * of them gives null. Other code can add rows through AddThirdPartyTrackingConfig, and names are
 * normalised both when stored and when looked up.
 */
#include "net/ThirdPartyTracking.h"

#include <stdexcept>
#include <unordered_map>

#include "engine/data/Text.h"
#include "net/Routes.h"

namespace {

// Names must still differ after Normalise, or loading the rows throws. The rows with "undefined"
// for a token are those whose attribution flag is off, and no row here has the social network flag
// set.
const ThirdPartyTrackingConfig GameRows[] = {
    // event, attribution, analytics, social network, token
    {"GAME_EVENT_STARTER_PACK_SUCCESS", false, true, false, "undefined"},
    {"GAME_EVENT_WINNER_PACK_SUCCESS", false, true, false, "undefined"},
    {"GAME_EVENT_FAIL_BUNDLE_PURCHASE_FAIL", false, true, false, "undefined"},
    {"GAME_EVENT_FAIL_BUNDLE_PURCHASE_SUCCESS", false, true, false, "undefined"},
    {"GAME_EVENT_FTE_PASS_1_15", true, true, false, "j0foe8"},
    {"GAME_EVENT_FTE_PASS_1_28", true, true, false, "5o6hh6"},
    {"RV_DIDREWARD_STAGE_1", true, true, false, "5qnxt7"},
    {"RV_DIDREWARD_STAGE_2", true, true, false, "jglur8"},
    {"RV_DIDREWARD_STAGE_3", true, true, false, "1t4hor"},
    {"RV_DIDREWARD_STAGE_4", true, true, false, "vtxh0b"},
    {"com.orvane.zastrohaus.diamond1", true, true, false, "u9prwk"},
    {"com.orvane.zastrohaus.bundle1", true, true, false, "yqd4b1"},
    {"com.orvane.zastrohaus.special6", true, true, false, "kwojv5"},
    {"com.orvane.zastrohaus.diamond2", true, true, false, "8b7uml"},
    {"com.orvane.zastrohaus.bundle2", true, true, false, "5bjn8a"},
    {"com.orvane.zastrohaus.diamond3", true, true, false, "n2urz3"},
    {"com.orvane.zastrohaus.bundle3", true, true, false, "616t85"},
    {"com.orvane.zastrohaus.diamond4", true, true, false, "7z33ip"},
    {"com.orvane.zastrohaus.bundle4", true, true, false, "ttgc9m"},
    {"GAME_EVENT_FTE_PASS_1_5", true, true, false, "cvo89w"},
    {"GAME_EVENT_FTE_PASS_1_10", true, true, false, "55gjck"},
    {"GAME_EVENT_FTE_PASS_1_20", true, true, false, "b9c6z6"},
    {"GAME_EVENT_FTE_PASS_1_31", true, true, false, "uwc5zj"},
    {"GAME_EVENT_FTE_PASS_1_40", true, true, false, "lt7d5r"},
    {"GAME_EVENT_FTE_PASS_2_10", true, true, false, "m76b89"},
    {"GAME_EVENT_FTE_PASS_2_20", true, true, false, "gq4hj9"},
    {"GAME_EVENT_FTE_PASS_2_25", true, true, false, "9pdu28"},
    {"GAME_EVENT_FTE_PASS_2_35", true, true, false, "hhf13z"},
    {"GAME_EVENT_FTE_PASS_2_40", true, true, false, "cd6ddn"},
    {"GAME_EVENT_FTE_PASS_2_50", true, true, false, "wu1d85"},
    {"GAME_EVENT_FTE_PASS_2_60", true, true, false, "srvoj7"},
    {"GAME_EVENT_FTE_PASS_2_70", true, true, false, "6nket7"},
    {"GAME_EVENT_FTE_PASS_2_80", true, true, false, "t0uhh9"},
    {"GAME_EVENT_FTE_PASS_3_10", true, true, false, "8s1h29"},
    {"GAME_EVENT_FTE_PASS_3_20", true, true, false, "2dly9e"},
    {"GAME_EVENT_FTE_PASS_3_25", true, true, false, "makrlm"},
    {"GAME_EVENT_FTE_PASS_3_30", true, true, false, "pjo9nz"},
    {"GAME_EVENT_FTE_PASS_3_40", true, true, false, "tnq0m3"},
    {"GAME_EVENT_FTE_PASS_3_50", true, true, false, "3m4v8s"},
    {"GAME_EVENT_FTE_PASS_3_60", true, true, false, "ooyeok"},
    {"heart_beat", true, true, false, "4gxhp0"},
    {"social_login", true, true, false, "0zx95d"},
    {"purchase", true, true, false, "wm5xpr"},
    {"marketing_purchase_probability_most_likely", true, true, false, "ju6ttd"},
    {"AdLTV_OneDay_Top10Percent", true, false, false, "wxuseg"},
    {"AdLTV_OneDay_Top20Percent", true, false, false, "xcahz4"},
    {"AdLTV_OneDay_Top30Percent", true, false, false, "sa36op"},
    {"AdLTV_OneDay_Top40Percent", true, false, false, "2oup6k"},
    {"AdLTV_OneDay_Top50Percent", true, false, false, "jhpmen"},
    {"IAP_STEP_FULFILL", true, false, false, "cqtzf3"},
    {"IAP_STEP_INITIATE", true, false, false, "lub1y5"},
    {"soical_login", true, false, false, "g0fjm3"},
    {"Total_Ads_Revenue_001", true, false, false, "goh1l6"},
};

// Built on first use, so a row can be added even while the constants of other files are still
// being initialised.
std::unordered_map<std::string, ThirdPartyTrackingConfig>& TrackedEvents() {
    static std::unordered_map<std::string, ThirdPartyTrackingConfig> rows;
    return rows;
}

// Makes spellings of one event equal: GAME_EVENT_FTE_PASS_1_15 and GameEventFtePass115 both become
// gameeventftepass115. Dots stay. Numbers lose their borders, so a row ending in PASS_11_5 would
// clash with the one ending in PASS_1_15.
std::string Normalise(std::string_view name) {
    std::string text = LowerCase(name);
    std::erase(text, '_');
    return text;
}

// The set is named, so a table built for another named set leaves these rows out, while one built
// with an empty name loads them. APIConfig runs the callback only once; a second run would throw
// at the first row.
const RouteSet Zastrohaus("ZastrohausAPIConfig", {}, [] {
    for (const auto& row : GameRows) AddThirdPartyTrackingConfig(row);
});

}  // namespace

void AddThirdPartyTrackingConfig(const ThirdPartyTrackingConfig& row) {
    // An event that is already there keeps its first row, and the throw makes the clash known
    // instead of quietly dropping the second token.
    if (!TrackedEvents().emplace(Normalise(row.EventName), row).second)
        throw std::invalid_argument("event tracked twice: " + row.EventName);
}

const ThirdPartyTrackingConfig* GetThirdPartyTrackingConfig(std::string_view eventName) {
    auto row = TrackedEvents().find(Normalise(eventName));
    // Null means that the event isn't tracked. The pointer stays good when more rows are added,
    // because an unordered_map doesn't move its elements and nothing here erases them.
    return row == TrackedEvents().end() ? nullptr : &row->second;
}
