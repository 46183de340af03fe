#include "app/platform/RijndaelManager.h"
#include "app/util/TimeUtils.h"
#include "meta/TestProgress.h"
#include "meta/home/ABTestModel.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "player/progress/ControlCenterModel.h"
#include "player/scene/SceneFsm.h"
#include "ui/cheats/Cheat.h"

using Center = ControlCenterModel;

TEST_CASE("a rule holds when all its conditions do, and is announced three levels ahead") {
    constexpr int day = 86'400;
    struct {
        List<int> Types, Params;
        bool Holds, IsAnnounced;
        int Offset;
    } cases[] = {
        {{}, {}, true, true, 0},
        {{1, 2}, {0, -5}, true, true, 0},
        {{1}, {11005}, true, false, 0},
        {{2}, {11005}, false, true, 0},
        {{1}, {11008}, false, true, 3},
        {{2}, {11008}, false, false, 3},
        {{1, 3}, {11005, 1}, false, false, 0},
        {{3, 3}, {2, 3}, true, false, 0},
        {{4}, {day}, false, false, 0},
        {{4, 5}, {day / 2, day}, true, false, 0},
        {{6}, {day}, false, false, 0},
    };
    TestGame game;
    StandAt(11005);
    Save::Common().InstalledAt = uint64_t(Ferrunkit::Utils::GetTimeStamp() - 23 * 3'600'000);
    for (auto& one : cases) {
        CAPTURE(&one - cases);
        CHECK(Center::CheckUnlockType(one.Types, one.Params) == one.Holds);
        CHECK(Center::IsArrivePreviousShowCondition(one.Types, one.Params) == one.IsAnnounced);
        CHECK(Center::ArrivePreviousShowLevelOffset(one.Types, one.Params) == one.Offset);
    }
    Save::Common().RevenueUSDCents = 99;
    CHECK(Center::CheckUnlockType({3}, {1}));
    CHECK_FALSE(Center::CheckUnlockType({3}, {2}));
    CHECK_THROWS_AS(Center::CheckUnlockType({8}, {1}), std::out_of_range);
    CHECK_THROWS_AS(Center::CheckUnlockType({1, 1}, {0}), std::out_of_range);
}

TEST_CASE("modes name where something shows: in a kind of hotel, on the world's map, or everywhere") {
    struct {
        List<std::string> Modes;
        bool AtHome, OnMap;
    } cases[] = {{nullptr, true, true},      {{"All"}, true, true},      {{"All", "Main"}, true, false},
                 {{"Chapter"}, false, true}, {{"Sakura"}, false, false}, {{"0"}, true, false},
                 {EmptyList, false, false}};
    TestGame game;
    for (auto& one : cases) CHECK_MESSAGE(Center::ContainMapMode(one.Modes) == one.AtHome, (&one - cases));
    SceneFsm::Instance().ChangeScene(SceneType::Chapter, {1});
    game.Frames(6);
    for (auto& one : cases) CHECK_MESSAGE(Center::ContainMapMode(one.Modes) == one.OnMap, (&one - cases));
}

TEST_CASE("the server's rules hold from the next start, and one that can't be read locks its feature alone") {
    TestGame game;
    CHECK_FALSE(Center::IsUnlock(eMainControl::Fashion));
    Ferrunkit::Utils::SaveToLocal("controlcenter", R"({
        "mainbase": [], "mainui": [], "schedule": [], "otherconfig": [], "maintasknode": [], "mainuientrance": [],
        "maincontrol": [{"Id": "2"}, {"Id": "world"}, {"Id": "Upgrade", "UnlockType": [1, 9], "UnlockParam": [0, 0]}]})");
    game.ExpectError("the rule of the feature Upgrade");
    Center::Init();
    CHECK(Center::IsUnlock(eMainControl::Fashion));
    CHECK_FALSE(Center::IsUnlock(eMainControl::World));
    CHECK_FALSE(Center::IsUnlock(eMainControl::Upgrade));
}

TEST_CASE("entrances are listed by their order, the folded ones backwards, until they log out") {
    TestGame game;
    auto enter = [](const char* id, bool isMultiple = false) {
        return Center::RegisterEntrance(id, nullptr, nullptr, isMultiple);
    };
    auto listed = [](int area) {
        std::string ids;
        for (auto& one : Center::GetEntranceInfosByArea(area)) ids += one.funcIsShow ? "" : one.t + " ";
        return ids;
    };
    for (const char* id : {"StageGift", "SimplePass", "ActiveMission", "EventGarden"}) enter(id);
    int first = enter("SpecialOffer", true), second = enter("SpecialOffer", true);
    CHECK(listed(1) == "SpecialOffer SpecialOffer StageGift ");
    CHECK(listed(3) == "EventGarden SimplePass ActiveMission ");

    Center::LogoutEntrance("SpecialOffer", first);
    Center::LogoutEntrance("SimplePass");
    REQUIRE(Center::GetEntranceInfo("SpecialOffer").size() == 1);
    CHECK(Center::GetEntranceInfo("SpecialOffer")[0].uid == second);
    CHECK(listed(3) == "EventGarden ActiveMission ");
    game.ExpectError("entrance(Nowhere)");
    CHECK(enter("Nowhere") == 0);
}

TEST_CASE("a developer's switch overrides the player's group until it is cleared") {
    TestGame game;
    Ferrunkit::Asset::ChangeableConfig::Instance().SetGroupId("ABWorld_B");
    CHECK(ABTest::Model::IsABTest());
    CHECK(ABTest::Model::Debug_ABTest() == "ABWorld_B");
    CHECK(ABTest::Model::Debug_ABTest() == "None");
    CHECK_FALSE(ABTest::Model::IsABTest());
    ABTest::Model::Debug_ABTestClear();
    CHECK(ABTest::Model::IsABTest());
}

TEST_CASE("the cheats that switch the group of this device have the game load anew") {
    TestGame game;
    auto loadsAnew = [&] {
        return game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Loading; }, 2) &&
               game.RunToHome();
    };
    auto cheats = ABTest::Model::GetDebugCfg();
    cheats[0].ClickCallBack({});
    game.Click("YesButton");
    CHECK(loadsAnew());
    CHECK(ABTest::Model::IsABTest());
    cheats[1].ClickCallBack({});
    CHECK(loadsAnew());
    CHECK_FALSE(ABTest::Model::IsABTest());
}
