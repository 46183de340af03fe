#include <doctest/doctest.h>

#include "TestGame.h"
#include "debug/cheats/DebugModel.h"
#include "debug/cheats/DebugTools.h"
#include "debug/cheats/Snapshots.h"
#include "engine/data/Preferences.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/scene/SceneFsm.h"
#include "ui/notices/NoticeController.h"

using namespace Snapshots;

static int DiamondsOwned() { return int(Save::Hotel().DiamondData.GetValue()); }

static void RunThroughLoading(TestGame& game) {
    REQUIRE(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() != SceneType::Home; }));
    game.TryClick("AgreeButton", 3);
    REQUIRE(game.RunToHome());
}

TEST_CASE("the cheat panel is there only when it is asked for, and its entries take what is typed") {
    TestGame game;
    CHECK_FALSE(game.Find("DebugOverlay/Button"));
    ShowDebugTools();
    game.Click("DebugOverlay/Button");
    REQUIRE(DebugModel::debugui());

    CommonEvent::DispatchEvent(DebugModel::REFRESH_UI, DebugModel::StorageTab);
    game.Find("InputField1")->Get<InputField>()->SetText("mine");
    game.Click("Take a snapshot");
    game.Run(0.5);
    game.Picture("cheats");
    CHECK(GetStorageSnapshot("mine").valid());
    game.Click("Back to mine/Delete");
    game.Frames(3);
    CHECK_FALSE(game.Find("Back to mine"));
    CHECK(GetStorageSnapshots().empty());

    REQUIRE(RunCheat("Guides/World guides on"));
    CHECK(HotelWorldGuideManager::Instance().OpenGuide);
    CHECK_FALSE(DebugModel::debugui());
}

TEST_CASE("no feature's cheats hide in the tab of another") {
    std::map<int, std::string> titles;
    for (const CheatTab& tab : Registered<CheatTab>::All()) {
        CHECK(titles.emplace(tab.Place, tab.TitleStr).first->second == tab.TitleStr);
    }
}

TEST_CASE("what a cheat can't read gets a message and changes nothing") {
    TestGame game({.Prepare = [] { Save::Hotel().GuiderStepArray.Add(7); }});
    for (auto [title, text] :
         {std::pair{"Run a world guide", "7x"}, {"触发局外引导", ""}, {"Save/Run a world guide", "7"}}) {
        CAPTURE(title);
        CHECK_FALSE(RunCheat(title, text));
        CHECK(game.Window(NoticeController::Path));
        UIManager::Instance().CloseWindow(NoticeController::Path, true);
        game.Frames(2);
    }
    CHECK(Save::Hotel().GuiderStepArray.Contains(7));
}

TEST_CASE("a snapshot outlives a reset, and brings the save back for good") {
    TestGame game({.Prepare = [] { Save::Hotel().DiamondData.SetValue(777); }});
    for (const char* name : {"a;b", "", "a;b"}) CreateStorageSnapshot(name);
    REQUIRE(GetStorageSnapshots().size() == 2);
    CHECK(Preferences::Instance().GetText("cache_save_snapshot_a,b").find("StorageHotel") == std::string::npos);

    REQUIRE(RunCheat("Save/Delete the save"));
    RunThroughLoading(game);
    CHECK(DiamondsOwned() < 777);

    REQUIRE(RunCheat("Back to a,b"));
    RunThroughLoading(game);
    CHECK(DiamondsOwned() == 777);
    game.CutOff();
    CHECK(DiamondsOwned() == 777);
    CHECK(GetStorageSnapshots().size() == 2);
}

TEST_CASE("a damaged snapshot leaves the save as it is") {
    TestGame game({.Prepare = [] { Save::Hotel().DiamondData.SetValue(777); }});
    game.ExpectError("doesn't fit");
    for (const char* record : {"", "{", R"({"name":"x","data":"AAAA"})", R"({"name":"x","data":"{}"})"}) {
        CAPTURE(record);
        Preferences::Instance().SetText("cache_save_snapshot_x", record);
        CHECK_THROWS_AS(ResetStorage("x"), CheatRefused);
    }
    game.Restart();
    CHECK(DiamondsOwned() == 777);
}
