#pragma once
#include "TestGame.h"
#include "config/core/HotelConfigManager.h"
#include "debug/StraightToLevel.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "services/content/DownloadUtils.h"

// How a test finds its level.
struct TestLevelStart {
    // The map is built and the level not started yet: the place to change its row, the wallet or a switch.
    std::function<void(HotelLevelConfig&)> Change;
    std::vector<int> Boosters;
    TestStart Game;
    bool IsRunning = true;     // false: the test itself plays through the start, from the change of scene on
    bool IsForgiving = false;  // true: the first level waits for ever, as it does for players
};

// The whole game, standing in a level whose clock has just begun to run.
//
//   TestLevel game(11001, {.Change = [](HotelLevelConfig& level) { level.FailType = {3}; }});
//   Ref<Guest> guest = game.WaitForGuest(GuestServiceState::WaitCheckIn);
class TestLevel : public TestGame {
public:
    explicit TestLevel(int levelId = ClientMgr::FirstLevelId, const TestLevelStart& start = {}) : TestGame(start.Game) {
        Enter(levelId, start);
    }

    static HotelLevelCollection& Level() { return HotelLevelCollection::Instance(); }
    static HotelMapBaseController& Map() { return *ClientMgr::Instance().MapBaseController; }

    // From home, once more.
    void Enter(int levelId, const TestLevelStart& start = {}) {
        RoutineHandle fetching = Routines::Start(DownloadUtils::DownloadRes(nullptr, levelId / 1000));
        REQUIRE(WaitUntil([&] { return !fetching.Running(); }));
        REQUIRE(StraightToLevel::Prepare(levelId));
        HotelLevelConfig& row = *HotelConfigManager::Instance().GetHotelLevelConfigById(levelId);
        if (levelId == ClientMgr::FirstLevelId && !start.IsForgiving) row.GuestTypeGroup = {1}, row.TimeOut = 120;
        if (start.Change) start.Change(row);
        StraightToLevel::Enter(start.Boosters);
        if (start.IsRunning) REQUIRE(RunUntil([] { return Level().IsStart; }));
    }

    void Quit() {  // to home, without the windows that ask
        ClientMgr::Instance().QuitLevel();
        REQUIRE(RunToHome());
        Frames(5);
    }

    // Sits through what home shows after a win: the chapter's track, a chest, a recommended upgrade.
    void SeeWhatIsDue() {
        for (int turn = 0; turn < 10; ++turn) {
            Run(1);
            if (Window(UINameConst::GiftBagWindow)) TapAt({100, 400});
            if (Find("RateUs")) PressBack();
            if (Window(UINameConst::UpgradeUI)) Click("BGGroup/CloseButton");
        }
    }

    // The first one in that state; none when there is none.
    static Ref<Guest> FindGuest(GuestServiceState state) {
        for (const Ref<Guest>& guest : Level().CurrentGuestList) {
            if (guest && guest->Status == state) return guest;
        }
        return nullptr;
    }
    Ref<Guest> WaitForGuest(GuestServiceState state, double seconds = 60) {
        REQUIRE(RunUntil([=] { return bool(FindGuest(state)); }, seconds));
        return FindGuest(state);
    }
};
