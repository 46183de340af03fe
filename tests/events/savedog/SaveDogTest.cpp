#include "config/core/HotelConfigManager.h"
#include "debug/StraightToLevel.h"
#include "events/savedog/DogPlayer.h"
#include "events/savedog/Model.h"
#include "events/savedog/views/UISaveDogSelectLevel.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "level/ClientMgr.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/BackKey.h"
#include "ui/notices/NoticeController.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Hotelier.h"

namespace {

using DogModel = SaveDog::Model;
constexpr int DogOpensAt = 12005, DogCoin = 102, DogDiamond = 101;

int DogOwned(int itemId) { return HotelItemModel::Instance().ItemNumber(itemId); }
bool IsInScene(SceneType scene) { return SceneFsm::Instance().GetCurrSceneType() == scene; }

// At home, so far in the hotel and with the dog's levels cleared up to one.
struct DogOwner : TestGame {
    DogOwner(int hotelLevel, int cleared) : TestGame({.Prepare = [=] { Prepare(hotelLevel, cleared); }}) {}

    static void Prepare(int hotelLevel, int cleared) {
        StraightToLevel::Prepare(hotelLevel);
        HotelWorldGuideManager::Instance().SaveStep(DogModel::Guide1);
        for (const auto& [id, lines] : DogLines()) {
            if (id <= cleared) DogModel::Data().FinishedLevel.Add(id);
        }
    }
    void Picture(const std::string& name) {
        Run(1);
        TestGame::Picture("dog-" + name);
    }
    void StartLevel(const std::string& node) {
        Click(node + "/Button");
        Picture("card");
        Click("PurchaseButton");
        REQUIRE(RunUntil(&DogPlayer::CanDraw));
    }
    bool AwaitMap() {
        return RunUntil([] { return bool(SaveDog::UISaveDogSelectLevel::Instance()); });
    }

    DogPlayer Player{*this};
};

}  // namespace

TEST_CASE("a level of the dog is lost, tried again and won, and pays once") {
    DogOwner game(DogOpensAt, 101);
    const int coins = DogOwned(DogCoin);
    CHECK(game.Find("BtnSaveDog/New"));
    game.Click("BtnSaveDog");
    game.Picture("map");
    CHECK(game.Text("TopGroup/TipsText") == "Saved: 1/7");
    game.Click("Level3/Button");  // not before the second
    CHECK(!game.Find("PurchaseButton"));

    game.StartLevel("Level2");
    CHECK(!game.Player.Play(DogLines().at(102).Loses));
    game.Run(0.5);
    game.Picture("failed");
    game.Click("RetryButton");
    game.Frames(2);
    CHECK(game.Find("SaveDogMain/Root/TitleText"));
    REQUIRE(game.Player.Play(DogLines().at(102).Wins));
    CHECK(DogOwned(DogCoin) == coins + 50);
    CHECK(!game.Find("FirstGet"));
    game.Find("SaveDogVictory/Root/Button")->Get<Button>()->Click();
    CHECK(game.Find("SaveDogVictory"));  // too early
    game.Run(1.5);
    game.Picture("victory");
    game.Click("SaveDogVictory/Root/Button");
    REQUIRE(game.AwaitMap());

    game.StartLevel("Level2");
    REQUIRE(game.Player.Play(DogLines().at(102).Wins));
    CHECK(game.Find("FirstGet"));
    game.Run(1.5);
    game.CutOff();
    CHECK(DogOwned(DogCoin) == coins + 50);
    CHECK(DogModel::CurLevel()->Id == 103);
}

TEST_CASE("the dog pays in the coins of the highest world, which are the ones that can still be spent") {
    DogOwner game(DogOpensAt, 101);
    HotelMapModel::Instance().UnlockMap(21);
    const int before = HotelCoinModel::Instance().CoinNumberByWorldId(2);
    DogModel::FinishLevel(102);
    CHECK(HotelCoinModel::Instance().CoinNumberByWorldId(2) == before + 50);
}

TEST_CASE("an attempt that is left has no result") {
    DogOwner game(DogOpensAt, 101);
    game.Player.Enter(102);
    game.Player.Drag(DogLines().at(102).Wins);
    game.Player.Lift();
    game.Run(7.8);
    game.Click("SaveDogMain/Root/CloseButton");
    REQUIRE(game.RunToHome());
    game.Run(2);
    CHECK(!DogModel::IsLevelFinish(102));
    CHECK(game.CanClick(*game.Find("BtnSaveDog")));
}

TEST_CASE("no line is drawn through the question whether to quit, and one that was begun goes on after it") {
    DogOwner game(DogOpensAt, 101);
    game.Player.Enter(102);
    const Stroke& whole = DogLines().at(102).Wins;
    const Vec2 middle = (whole.front() + whole.back()) / 2;
    game.Player.Drag({whole.front(), middle});
    AskToQuit();
    game.Run(0.5);
    game.Player.Lift();
    game.Player.Drag({middle, middle + Vec2(0, 2)});
    game.Player.Lift();
    game.Picture("question");
    CHECK(DogPlayer::CanDraw());
    game.Click("NoButton");
    game.Run(0.5);
    CHECK(game.Player.Play({middle, whole.back()}));
}

TEST_CASE("a chest of the dog's map is paid once, and only when its level is cleared") {
    DogOwner game(DogOpensAt, 103);
    const int diamonds = DogOwned(DogDiamond);
    game.Click("BtnSaveDog");
    game.Run(0.5);
    auto chests = game.Find("TaskGroup")->Children();
    REQUIRE(chests.size() == 3);
    CHECK(chests[0]->AnchoredPosition().X == doctest::Approx(chests[2]->AnchoredPosition().X * 3 / 7));
    CHECK(chests[0]->Find("Tag")->IsOn());
    game.Tap(*chests[2]);
    game.Tap(*chests[0]);
    CHECK(chests[0]->Find("Mask")->IsOn());
    CHECK(!DogModel::ClaimStageRewards(103));
    game.Run(1.5);
    game.CutOff();
    CHECK(DogOwned(DogDiamond) == diamonds + 5);
    CHECK(DogModel::Data().StageRewards.size() == 1);
}

TEST_CASE("the dog's maps and levels open with the hotel") {
    SUBCASE("locks tell what they wait for") {
        DogOwner game(DogOpensAt, 104);
        CHECK(!game.Find("BtnSaveDog/New"));
        game.Click("BtnSaveDog");
        game.Run(0.5);
        CHECK(game.Text("BubbleGroup") == "Opens at hotel level 2-7");
        game.Tap(game.Find("BottomGroup/LevelGroup")->Child(1));
        CHECK(game.Text("TipBox") == "Opens at hotel level 2-10");
        game.Picture("locked");
        game.Run(1.2);
        CHECK(!game.Find("TipBox"));
        game.Click("Level5/Button");
        game.Run(1);
        CHECK(game.Window(NoticeController::Path));
    }
    SUBCASE("the window begins with the last map that is open, at its next level") {
        DogOwner game(12014, 206);
        game.Click("BtnSaveDog");
        game.Picture("bridge");
        CHECK(game.CanClick(*game.Find("SaveDogMap2/Root/LevelGroup/Level7/Button")));
        game.Tap(game.Find("BottomGroup/LevelGroup")->Child(0));
        game.Frames(3);
        CHECK(game.Text("TopGroup/TipsText") == "Saved: 7/7");
        game.Click("SaveDogSelectLevel/Root/CloseButton");
        game.Click("BtnSaveDog");
    }
    SUBCASE("not before, and not for those who came earlier than the dog") {
        DogOwner game(DogOpensAt - 1, 0);
        CHECK(!game.Find("BtnSaveDog"));
        HotelMapModel::Instance().StorageLevelId(DogOpensAt / 1000, DogOpensAt);
        CHECK(DogModel::IsUnlock());
        Save::Common().InstalledAt = 1000;
        HotelConfigManager::Instance().HotelGlobalConfig->SaveDogUnlock = 1001;
        CHECK(!DogModel::IsUnlock());
    }
}

TEST_CASE("a level of the dog that isn't there leads home") {
    DogOwner game(DogOpensAt, 101);
    game.ExpectError("999");
    DogModel::Instance().EnterGame(999, true);
    game.Run(5);
    CHECK(IsInScene(SceneType::Home));
    game.Click("BtnSaveDog");
}

TEST_CASE("the first guide leads from home to the card of the dog's first level") {
    DogOwner game(DogOpensAt, 0);
    HotelWorldGuideManager& guides = HotelWorldGuideManager::Instance();
    game.Run(4);  // new buttons fly to their places
    guides.ClearStep(DogModel::Guide1);
    guides.OpenGuide = true;
    guides.CheckGuide(DogModel::Guide1, 0);
    Learner learner(game);
    for (int step = 0; step < 2; ++step) {
        REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }));
        learner.FollowStep();
    }
    game.Run(1);
    CHECK(game.Text("Titel") == "Level 1-1");
    CHECK(guides.IsFinished(DogModel::Guide1));
}

TEST_CASE("the player who comes far enough is taken to the dog, until it is saved") {
    GameAlongTheWay game(DogOpensAt - 1);
    REQUIRE(game.RunToHome());
    HotelMapModel::Instance().StorageLevelId(DogOpensAt / 1000, DogOpensAt);
    game.Restart();
    REQUIRE(game.RunUntil(&DogPlayer::CanDraw));
    game.Run(1);
    game.Picture("dog-first");
    CHECK(!game.Find("SaveDogMain/Root/CloseButton"));

    CHECK(!DogPlayer(game).Play(DogLines().at(101).Loses));
    CHECK(!game.Find("SkipButton"));
    game.Click("SaveDogFailed/Root/Close");
    game.Run(6);
    CHECK(DogPlayer::CanDraw());
    CHECK(!SaveDog::UISaveDogSelectLevel::Instance());
}

TEST_CASE(
    "from the level of the hotel that brings the dog, the way leads through its first level and its guides home") {
    GameAlongTheWay game(DogOpensAt - 1);
    Hotelier player(game);
    player.PlayUpTo(DogOpensAt);
    INFO(player.LastSteps());
    CHECK(DogModel::IsLevelFinish(101));
    CHECK(player.WorldGuides.contains(DogModel::Guide1));
    CHECK(!player.WorldGuides.contains(DogModel::Guide2));
    CHECK(!ClientMgr::Instance().ShouldShowLevelReward());
    player.PlayUpTo(DogOpensAt + 2);
    CHECK(player.WorldGuides.contains(DogModel::Guide2));
}
