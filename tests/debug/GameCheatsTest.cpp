#include <doctest/doctest.h>

#include "TestGame.h"
#include "debug/StraightToLevel.h"
#include "debug/cheats/DebugModel.h"
#include "debug/cheats/DebugTools.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/ItemData.h"
#include "save/StorageManager.h"
#include "ui/notices/NoticeController.h"

static bool IsSceneShown(SceneType type) { return SceneFsm::Instance().GetCurrSceneType() == type; }

TEST_CASE("an id that doesn't exist and a text that is no number leave the save as it is") {
    TestGame game;
    struct {
        const char *Title, *First, *Second;
    } cases[] = {
        {"Unlock a hotel", "99", ""},      {"Add an item", "98765", "1"},      {"Add an item", "601", "many"},
        {"Set diamonds", "-5", ""},        {"Upgrade fully", "all", ""},       {"Enter a room", "1", "98765"},
        {"Tell a chapter", "98765", ""},   {"Set the highest level", "x", ""}, {"Set a booster", "1", ""},
        {"Unlock a style", "-1", ""},      {"Win the level", "", ""},          {"Set a top-speed rate", "2", "0"},
        {"Usual top-speed rates", "6", ""}};
    HotelLevelAdjuster::SetDebugRate(HotelLevelAdjuster::Rate::GuestSpeed, 3);
    std::string before = StorageManager::Instance().ToJson();
    for (auto [title, first, second] : cases) {
        CAPTURE(std::string(title));
        CHECK_FALSE(RunCheat(title, first, second));
        CHECK(game.Window(NoticeController::Path));
        CHECK(StorageManager::Instance().ToJson() == before);
    }
    CHECK(HotelLevelAdjuster::DebugRate(HotelLevelAdjuster::Rate::GuestSpeed) == 3);
}

TEST_CASE("cheats start a level and end it either way") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11008); }});
    REQUIRE(RunCheat("Start a level", "8"));
    REQUIRE(game.RunUntil([] {
        auto level = ClientMgr::Instance().LevelCollection;
        return IsSceneShown(SceneType::HotelGame) && level && level->IsStart;
    }));
    CHECK(ClientMgr::Instance().CurLevelId() == 11008);
    CHECK_FALSE(RunCheat("Start a level", "2"));
    bool wins = false;
    SUBCASE("won") { wins = true; }
    SUBCASE("lost") {}
    REQUIRE(RunCheat(wins ? "Win the level" : "Lose the level"));
    game.Run(6);
    CHECK(HotelMapModel::Instance().GetLatestLevelByMap(11) == (wins ? 11009 : 11008));
}

TEST_CASE("the highest level can be set, also past the end of a hotel") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11008); }});
    int last = HotelMapModel::GetMapLimitLevelId(11);
    for (auto [typed, levelId, shown] :
         {std::tuple{std::to_string(last % 1000 + 7), last, last % 1000 + 7}, {"", 11001, 1}}) {
        REQUIRE(RunCheat("Set the highest level", typed));
        REQUIRE(game.RunUntil([] { return !IsSceneShown(SceneType::Home); }));
        REQUIRE(game.RunToHome());
        CHECK(HotelMapModel::Instance().GetLatestLevelByMap(11) == levelId);
        CHECK(ClientMgr::Instance().CurLevel() == shown);
    }
}

TEST_CASE("a half-done room is refunded once, with the star for its cleaning") {
    TestGame game;
    auto room = Gameplay::RoomManager::Instance().CurrentStorageRoom();
    auto [nodeId, node] = *room->Data().GetAllNode().begin();
    room->Data().BuyNodeSuccess(nodeId);
    int stars = StarModel::Instance().StarNumber() + ItemData::Parse(node->Unlock_Cost).Count + 1;
    for (int time = 0; time < 2; ++time) {
        REQUIRE(RunCheat("Refund a half-done room"));
        CHECK(StarModel::Instance().StarNumber() == stars);
        CHECK_FALSE(room->Data().IsNodeOwned(nodeId));
    }
}

TEST_CASE("the overlays are off until their button is tapped, and the choice is kept") {
    TestGame game;
    ShowDebugTools();
    game.Run(0.2);
    CHECK_FALSE(game.Find("Fps/Rate"));
    game.Click("FpsButton");
    game.Run(2.2);
    CHECK(game.Text("Fps/Rate") == "FPS:50.0");
    CHECK(game.Text("Network/Text").find("Login:LOGIN\n") != std::string::npos);
    game.Picture("overlays");

    game.Restart();
    ShowDebugTools();
    game.Run(0.2);
    CHECK_FALSE(game.Find("Fps/Rate"));
    game.Click("FpsButton");
    game.Run(0.2);
    CHECK(game.Find("Fps/Rate"));
    DebugModel::Instance().CloseDebug = true;
    game.Frames(2);
    for (const char* part : {"Fps/Rate", "Network/Text", "FpsButton", "DebugOverlay/Button"})
        CHECK_FALSE(game.Find(part));
}
