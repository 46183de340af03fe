/*
 * Lists the path, method and options of each request, and builds the table in which they are
 * looked up. Constructing a RouteSet only files its rows in one list shared by the whole program,
 * so a constant in any source file can add routes. An APIConfig later merges the sets that its
 * name lets in and runs their load callbacks. It sees only the sets filed before it was built.
 */
#include "net/Routes.h"

#include <stdexcept>
#include <utility>

namespace {

struct Set {
    std::string Name;
    RouteSet::Rows Rows;
    std::function<void()> OnLoad;
};

// A static inside a function is built on first use, so a RouteSet in another file can register
// whatever the order in which the files' constants are initialised.
std::vector<Set>& Sets() {
    static std::vector<Set> sets;
    return sets;
}

// Requests may share a path if their methods differ: /api/profile is CGetProfile by GET,
// CCreateProfile by POST and CUpdateProfile by PUT. The table refuses only a repeated name. Two
// rows alike in path and method would leave RequestAt with whichever the map brings first.
const RouteSet::Rows GeneralRoutes = {
    {"CHeartBeat", {.Uri = "/api/heart_beat", .Method = "GET"}},
    {"CGetConfig", {.Uri = "/client_config", .Method = "GET", .Scheme = "http", .IgnoreAuth = true}},
    {"CSendEvents", {.Uri = "/bi", .Gzip = true, .IgnoreAuth = true}},
    {"CLogin", {.Uri = "/api/account/login", .Timeout = 20, .IgnoreAuth = true}},
    {"CBindFacebook", {.Uri = "/api/account/facebook", .Timeout = 20}},
    {"CUnbindFacebook", {.Uri = "/api/account/facebook/logout"}},
    {"CBindEmail", {.Uri = "/api/account/email"}},
    {"CUnbindEmail", {.Uri = "/api/account/email/logout"}},
    {"CBindApple", {.Uri = "/api/account/apple"}},
    {"CUnbindApple", {.Uri = "/api/account/apple/logout"}},
    {"CInviteFinished", {.Uri = "/api/account/invite_finished"}},
    {"CListInvited", {.Uri = "/api/account/list_invited", .Method = "GET"}},
    {"CBindFirebase", {.Uri = "/api/account/bind_firebase"}},
    {"CGetPlayerProperties", {.Uri = "/api/account/player_properties", .Method = "GET"}},
    {"CCheckDeleteAccount", {.Uri = "/api/account/check_delete", .Method = "GET"}},
    {"CDeleteAccount", {.Uri = "/api/account/confirm_delete"}},
    {"CGetProfile", {.Uri = "/api/profile", .Method = "GET"}},
    {"CCreateProfile", {.Uri = "/api/profile", .Timeout = 20, .Gzip = true}},
    {"CUpdateProfile", {.Uri = "/api/profile", .Method = "PUT", .Timeout = 60, .Gzip = true}},
    {"CSendUserComplainMessage", {.Uri = "/api/user_complain"}},
    {"CListUserComplainMessage", {.Uri = "/api/user_complain", .Method = "GET"}},
    {"CCheckUserComplainMessage", {.Uri = "/api/user_complain/check", .Method = "GET"}},
    {"CAutoSendUserComplainMessage", {.Uri = "/api/user_complain/auto"}},
    {"CListMail", {.Uri = "/api/mail", .Method = "GET"}},
    {"CClaimMail", {.Uri = "/api/mail/claim"}},
    {"CCheckClaimMail", {.Uri = "/api/mail/check_claim"}},
    {"CCheckClaimMails", {.Uri = "/api/mail/mul_check_claim"}},
    {"CListGifts", {.Uri = "/api/gift", .Method = "GET"}},
    {"CSendGifts", {.Uri = "/api/gift/send"}},
    {"CClaimGifts", {.Uri = "/api/gift/claim"}},
    {"CAskGifts", {.Uri = "/api/gift/ask"}},
    {"CReplyGifts", {.Uri = "/api/gift/reply"}},
    {"CClaimCoupon", {.Uri = "/api/coupon/claim"}},
    {"CGetAdMediationConfigs", {.Uri = "/api/ad_mediation", .Method = "GET"}},
    {"CGetActivities", {.Uri = "/api/activity", .Method = "GET"}},
    {"CGetResActivities", {.Uri = "/api/activity/res_activity", .Method = "GET"}},
    {"CGetActivityTimes", {.Uri = "/api/activity/time_activity", .Method = "GET"}},
    {"CListAnnouncements", {.Uri = "/announcement", .Method = "GET", .IgnoreAuth = true}},
    {"CUploadFile", {.Uri = "/api/helpers/upload_file", .Timeout = 30, .Gzip = true}},
    {"CGetBundles", {.Uri = "/api/bundle_activity", .Method = "GET"}},
    {"CGetResBundles", {.Uri = "/api/bundle_activity/res_bundles", .Method = "GET"}},
    {"CGetNewResBundles", {.Uri = "/api/bundle_activity/new_res_bundles", .Method = "GET"}},
    {"CGetShopConfig", {.Uri = "/api/shop", .Method = "GET"}},
    {"CGetTestGroups", {.Uri = "/api/account/test_groups", .Method = "GET", .Timeout = 60}},
    {"CGetSegmentationConfig", {.Uri = "/api/segmentation_config", .Method = "GET"}},
};

// The methods tell apart the requests that share /api/leaderboard and those that share
// /api/leaderboard/mul.
const RouteSet::Rows LeaderboardRoutes = {
    {"CListLeaderboard", {.Uri = "/api/leaderboard", .Method = "GET"}},
    {"CListLeaderboardFriends", {.Uri = "/api/leaderboard/friends", .Method = "GET"}},
    {"CUpdateLeaderboard", {.Uri = "/api/leaderboard"}},
    {"CListMultipleLeaderboards", {.Uri = "/api/leaderboard/mul", .Method = "GET"}},
    {"CUpdateMultipleLeaderboards", {.Uri = "/api/leaderboard/mul"}},
    {"CGetMultipleLeaderboardsMeInfo", {.Uri = "/api/leaderboard/mul_me", .Method = "GET"}},
    {"CQuitMultipleLeaderboards", {.Uri = "/api/leaderboard/mul_quit"}},
};

const RouteSet::Rows PersonasRoutes = {
    {"CGetPersonas", {.Uri = "/api/personas", .Method = "GET"}},
    {"CUpdatePersonas", {.Uri = "/api/personas"}},
};

const RouteSet::Rows AbtestRoutes = {
    {"CGetABTestConfig", {.Uri = "/api/abtest", .Method = "GET"}},
};

// These have to stand below the rows, because constants of one file are initialised in order and
// each constructor copies its rows at once.
const RouteSet General("", GeneralRoutes);
const RouteSet Leaderboard("LeaderboardAPIConfig", LeaderboardRoutes);
const RouteSet Personas("PersonasAPIConfig", PersonasRoutes);
const RouteSet Abtest("AbtestAPIConfig", AbtestRoutes);

}  // namespace

// The object itself keeps nothing; rows and callback live on in the list.
RouteSet::RouteSet(std::string name, Rows rows, std::function<void()> onLoad) {
    Sets().push_back({std::move(name), std::move(rows), std::move(onLoad)});
}

APIConfig::APIConfig(const std::string& setName) {
    for (Set& set : Sets()) {
        // A set is skipped only when both names are given and differ. "PersonasAPIConfig" takes in
        // General and Personas but not Leaderboard or Abtest, and "" takes them all.
        if (!set.Name.empty() && !setName.empty() && set.Name != setName) continue;
        // The check for a repeated name spans all sets merged into this table, not just the rows
        // of one set.
        for (const auto& [request, entry] : set.Rows)
            if (!_entries.emplace(request, entry).second) throw std::logic_error("two routes for " + request);
        // The callback is taken out of the set before it runs, so later tables don't run it again.
        // It must not create a RouteSet, since growing the list would invalidate the reference
        // that this loop holds.
        if (set.OnLoad) std::exchange(set.OnLoad, nullptr)();
    }
}

const APIEntry* APIConfig::Find(const std::string& request) const {
    // The result points into the table, which doesn't change after construction, so it is good for
    // as long as the APIConfig lives.
    auto entry = _entries.find(request);
    return entry == _entries.end() ? nullptr : &entry->second;
}

std::string APIConfig::RequestAt(const std::string& uri, const std::string& method) const {
    // The map is keyed by request name, so this goes through all entries. Path and method must
    // match exactly, letter case included.
    for (auto& [request, entry] : _entries)
        if (entry.Uri == uri && entry.Method == method) return request;
    return "";
}
