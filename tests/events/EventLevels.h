#pragma once
#include "TestGame.h"
#include "debug/StraightToLevel.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/home/entrances/UIEntrance.h"
#include "player/progress/HotelMapUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"

// What the tests of live events do with levels and buttons.
namespace EventLevels {

inline HotelLevelCollection& Level() { return HotelLevelCollection::Instance(); }

// From home into the current level, until its clock runs.
inline void Enter(TestGame& game) {
    UIManager::Instance().CloseAllOpenWindows(true);
    StraightToLevel::Enter();
    REQUIRE(game.RunUntil([] { return ClientMgr::Instance().IsInTheGame && Level().IsStart; }));
    game.Frames(2);
}

inline void Win(TestGame& game) {  // up to its result
    Level().DebugComplete();
    REQUIRE(game.RunUntil([&] { return bool(game.Find("LevelResult")); }));
}

inline void Lose(TestGame& game) {  // even if its goal has been reached
    Level().CompleteTarget = std::max(Level().CompleteTarget, Level().GetCurrent() + 1);
    Level().GiveUpChance = true;
    Level().End();
    game.Frames(3);
}

inline void GoHome(TestGame& game) {  // without the windows that ask, or the chests of the chapter
    ClientMgr::Instance().SetShouldShowLevelReward(false);
    UIManager::Instance().CloseAllOpenWindows(true);
    for (const char* window : {UINameConst::LevelResult, UINameConst::LevelFail}) {
        UIManager::Instance().CloseWindow(HotelMapUtils::ThemedPath(window), true);
    }
    if (ClientMgr::Instance().IsInTheGame) ClientMgr::Instance().QuitLevel();  // closing a result has done that
    ClientMgr::Instance().UpgradeModel->NeedRecommend = false;
    REQUIRE(game.RunToHome());
    game.Frames(5);
}

inline void AskToQuit(TestGame& game) {
    game.Click("PauseButton");
    game.Click("ExitButton");
    game.Click("QuitButton");
}

// Unfolds the buttons where it is among the folded ones.
inline void ClickEntrance(TestGame& game, const std::string& name) {
    if (game.TryClick(name, 1)) return;
    game.Click("MergeButton/Root");
    game.Click(name);
}

}  // namespace EventLevels
