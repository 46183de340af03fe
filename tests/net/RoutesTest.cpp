#include "net/Routes.h"

#include <doctest/doctest.h>
#include <google/protobuf/descriptor.h>

#include "net/Messages.h"
#include "net/analytics/ThirdPartyTracking.h"

using namespace std::string_literals;

TEST_CASE("the settings choose the routes") {
    struct {
        const char* SetName;
        bool Leaderboard, Personas, Abtest;
    } cases[] = {
        {"", true, true, true},
        {"LeaderboardAPIConfig", true, false, false},
        {"PersonasAPIConfig", false, true, false},
        {"ZastrohausAPIConfig", false, false, false},
        {"NoSuchConfig", false, false, false},
    };
    for (const auto& expected : cases) {
        CAPTURE(expected.SetName);
        APIConfig routes(expected.SetName);
        CHECK(routes.Find("CLogin"));
        CHECK(!!routes.Find("CQuitMultipleLeaderboards") == expected.Leaderboard);
        CHECK(!!routes.Find("CUpdatePersonas") == expected.Personas);
        CHECK(!!routes.Find("CGetABTestConfig") == expected.Abtest);
        CHECK_FALSE(routes.Find("CListProfiles"));
    }
}

TEST_CASE("requests to one address differ in what their route says") {
    APIConfig routes("");
    const APIEntry& create = *routes.Find("CCreateProfile");
    const APIEntry& update = *routes.Find("CUpdateProfile");
    const APIEntry& get = *routes.Find("CGetProfile");
    CHECK((create.Uri == get.Uri && update.Uri == get.Uri));
    CHECK((get.Method == "GET" && get.Timeout == 10 && !get.Gzip));
    CHECK((create.Method == "POST" && create.Timeout == 20 && create.Gzip));
    CHECK((update.Method == "PUT" && update.Timeout == 60 && update.Gzip));
    CHECK_FALSE(update.IgnoreAuth);
    CHECK(routes.Find("CLogin")->IgnoreAuth);
}

TEST_CASE("every request of the schemas has a route, but for one that nobody sends") {
    APIConfig routes("");
    std::vector<std::string> without;
    int count = 0;
    for (const char* file :
         {"abtest_api", "account", "activity", "ad_mediation", "bi", "bundle_activity", "coupon", "gift", "helpers",
          "leaderboard_api", "mail", "others", "personas_api", "profile", "remote_config", "shop", "user_complain"}) {
        const auto* schema = google::protobuf::DescriptorPool::generated_pool()->FindFileByName(file + ".proto"s);
        REQUIRE_MESSAGE(schema, file);
        for (int i = 0; i < schema->message_type_count(); i++) {
            const std::string& name = schema->message_type(i)->name();
            if (name[0] != 'C' || !Messages::Create("S" + name.substr(1))) continue;
            if (!routes.Find(name)) without.push_back(name);
            count++;
        }
    }
    CHECK(count == 56);
    CHECK(without == std::vector<std::string>{"CListProfiles"});
}

TEST_CASE("some events also go to outside services") {
    APIConfig routes("");
    const auto* pass = GetThirdPartyTrackingConfig("GameEventFtePass115");
    REQUIRE(pass);
    CHECK((pass->EnableAdjust && pass->EnableFirebase && !pass->EnableFacebook));
    CHECK_FALSE(GetThirdPartyTrackingConfig("GameEventStarterPackSuccess")->EnableAdjust);
    CHECK(GetThirdPartyTrackingConfig("soical_login") != GetThirdPartyTrackingConfig("social_login"));
    CHECK_FALSE(GetThirdPartyTrackingConfig("GameEventUpgrade"));
    CHECK_THROWS(AddThirdPartyTrackingConfig({.EventName = "GAME_EVENT_FTE_PASS1_15"}));
}
