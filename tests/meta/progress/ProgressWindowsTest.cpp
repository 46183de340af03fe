#include "config/world/WorldConfigModel.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/levelui/LevelWindows.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "ui/texts/LocalizationManager.h"

static TestStart AtHomeBefore(int levelId, bool hasJustWon = false) {
    return {.Prepare = [=] {
        StraightToLevel::Prepare(levelId);
        ClientMgr::Instance().SetShouldShowLevelReward(hasJustWon);
    }};
}

TEST_CASE("a win that reaches no chest fills the track and leaves; a chest out of reach tells what is in it") {
    TestGame game(AtHomeBefore(11002, true));
    int coins = LevelWindows::Coins();
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::LevelProgressRewardUI)); }));
    auto bar = game.Find("LevelProgress/Progressbar")->Get<Slider>();
    CHECK(bar->Value() < 0.25f);
    CHECK(game.RunUntil([&] { return bar->Value() == 0.25f; }));
    CHECK(game.Text("LevelProgress/CountText") == "1/4");
    CHECK_FALSE(game.Find("LevelProgress/Node01"));
    auto place = [&](const char* name) {
        return game.Find(std::string("LevelProgress/") + name)->AnchoredPosition().X;
    };
    CHECK(place("Node02") == (place("Start") + place("End")) / 2);

    REQUIRE(game.RunUntil([&] { return !game.Window(UINameConst::LevelProgressRewardUI); }));
    game.Frames(1);
    CHECK(game.Text("LevelTip/Icon/TipText") == "Win this level for a reward!");
    LevelObjWindow::Open(UIWindowType::PopupTip);
    game.Click("LevelProgress/Node03");
    CHECK(game.Text("Node03/TipBox/Input/Image/Text") == "Finish level 4 to open it!");
    game.Click("LevelProgress/Node02");
    CHECK_FALSE(game.Find("Node03/TipBox"));
    CHECK(game.Text("ItemIcon_0/Text") == "x100");
    CHECK_FALSE(game.Find("ItemIcon_1"));
    game.Run(5.1);
    CHECK_FALSE(game.Find("TipBox"));
    CHECK(LevelWindows::Coins() == coins);
    CHECK_FALSE(ClientMgr::Instance().ShouldShowLevelReward());
}

TEST_CASE("taps do nothing to the track, and a chest that it reaches opens once") {
    TestGame game(AtHomeBefore(11003, true));
    int coins = LevelWindows::Coins();
    auto isTrackShown = [&] { return bool(game.Window(UINameConst::LevelProgressRewardUI)); };
    REQUIRE(game.RunUntil(isTrackShown));
    auto bar = game.Find("LevelProgress/Progressbar")->Get<Slider>();
    float before = bar->Value();
    for (int tap = 0; tap < 3; ++tap) game.TapAt({100, 100});
    CHECK(bar->Value() == before);
    REQUIRE(game.RunUntil([&] { return !isTrackShown(); }));
    CHECK(LevelWindows::Coins() == coins + 100);
}

TEST_CASE("a finished hotel opens the next one at once, and pays once, even if its window was left unanswered") {
    TestGame game(AtHomeBefore(11031));
    int diamonds = LevelWindows::Diamonds(), reward = WorldConfigModel::GetConfigMap(11)->MapRewardNum;
    UIManager::Instance().OpenWindow(UINameConst::MapFinishUI, {11});
    CHECK(HotelMapModel::Instance().IsUnlock(12));
    CHECK(game.Text("TitleText1") == Localized("UI_hotel_12"));

    game.Run(2);
    game.CutOff();
    UIManager::Instance().OpenWindow(UINameConst::MapFinishUI, {11});
    LevelWindows::Hammer(game, "OkButton");
    game.Run(2);
    CHECK(game.Window(UINameConst::WorldMap));
    CHECK(LevelWindows::Diamonds() == diamonds + reward);
    UIManager::Instance().OpenWindow(UINameConst::MapFinishUI, {11});
    CHECK_FALSE(game.Window(UINameConst::MapFinishUI));
    game.CutOff();
    CHECK(LevelWindows::Diamonds() == diamonds + reward);
}

TEST_CASE("the takings of a hotel are collected once for each wait") {
    TestGame game(AtHomeBefore(11007));
    int coins = LevelWindows::Coins();
    game.Click("BtnTakings");
    CHECK(LevelWindows::Coins() == coins);
    game.Restart(86'400);
    HotelMapTimeRewardModel::Of(21);  // as on the map of another world, where none waits
    game.Frames(2);
    CHECK(game.Find("BtnRoomList/RedPoint"));
    game.Click("BtnRoomList");
    REQUIRE(game.RunUntil([&] { return bool(game.Find("RestaurantCell1")); }));
    LevelWindows::Hammer(game, "RestaurantCell1/Root/Takings");
    const int takings = WorldConfigModel::GetConfigMap(11)->IdleItemNum;
    CHECK(game.RunUntil([&] { return game.Text("CoinButton") == std::to_string(coins + takings); }));
    game.Click("BtnRoomReturn");
    game.Click("BtnTakings");
    CHECK(LevelWindows::Coins() == coins + takings);

    game.Restart(86'400);
    LevelWindows::Hammer(game, "BtnTakings");
    game.Run(2);
    CHECK_FALSE(game.Find("BtnRoomList/RedPoint"));
    CHECK(game.Text("CoinButton") == std::to_string(coins + 2 * takings));
}
