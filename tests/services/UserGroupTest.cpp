#include "TestGame.h"
#include "app/platform/RijndaelManager.h"
#include "level/ClientMgr.h"
#include "services/groups/UserGroupModel.h"
#include "services/plugins/ads/AdConfig.h"

TEST_CASE("a payer is a payer; other groups only become less promising") {
    TestGame game;
    struct {
        int Stored, Cents;
        bool IsFixed;
        int Predicted, Then;
    } cases[] = {{0, 0, false, 3, 0}, {0, 99, false, 3, 1}, {4, 99, true, 4, 1},
                 {3, 0, false, 4, 4}, {3, 0, false, 2, 3},  {3, 0, true, 4, 3}};
    for (auto [stored, cents, isFixed, predicted, then] : cases) {
        Save::Common().AdsPredictUserGroup = stored;
        Save::Common().RevenueUSDCents = uint64_t(cents);
        Save::Common().AdsUserGroupMarketingOverride = isFixed;
        UserGroupModel::Init(predicted);
        CHECK(UserGroupModel::GetAdsPredictUserGroup() == then);
    }
}

TEST_CASE("the server's configuration sets the switches, and its first answer is announced whatever it is") {
    TestGame game;
    game.Run(1);
    UserGroupModel& model = UserGroupModel::Instance();
    int announced = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::USER_GROUP_INIT_FINISHED, [&](auto&) { ++announced; });
    model.TakeRemoteConfig("{}");
    CHECK(announced == 0);  // home has asked already

    struct {
        const char* Config;
        bool IsDynamic, Accelerates;
    } cases[] = {{R"({"isDynamicDifficultyEnabled": "False", "isLevelOrderAccelerate": "TRUE"})", false, true},
                 {"<html>", false, true},
                 {R"({"isDynamicDifficultyEnabled": "perhaps"})", true, false},
                 {R"({"isDynamicDifficultyEnabled": false, "isLevelOrderAccelerate": true})", false, true},
                 {R"({"controlcenter": {"a": [1]}})", true, false}};
    for (auto [config, isDynamic, accelerates] : cases) {
        CAPTURE(std::string(config));
        model.Dispose();
        model.TakeRemoteConfig(config);
        CHECK(std::exchange(announced, 0) == 1);
        CHECK(ClientMgr::Instance().IsDynamicDifficultyEnabled == isDynamic);
        CHECK(ClientMgr::Instance().IsLevelOrderAccelerate == accelerates);
    }
    CHECK(Ferrunkit::Utils::ReadFromLocal("controlcenter") == R"({"a":[1]})");

    model.TakeRemoteConfig(R"({"ad/global": {"MAX": 7}, "ad/globalinterstitial": {"MAX": 3}})");
    CHECK(Tivlet::AdConfig::Instance().GetAdWeightByPluginName("MAX") == 7);
    CHECK(Tivlet::AdConfig::Instance().GetInterstitialWeightByPluginName("MAX") == 3);
}
