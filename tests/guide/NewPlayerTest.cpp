#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/upgrades/HotelUpgradeModel.h"

namespace {

// Somebody who has never seen the game: follows the guides, serves the guests, and else presses what leads on.
class NewPlayer {
public:
    explicit NewPlayer(TestGame& game) : _game(game), _learner(game) {}

    void PlayUpTo(int levelId) {
        constexpr double MostSeconds = 1500;
        while (ClientMgr::Instance().CurLevelId() < levelId || !IsServing()) {
            if (Clock::Instance().SinceStart() > MostSeconds) _learner.Picture("stuck");
            REQUIRE_MESSAGE(Clock::Instance().SinceStart() <= MostSeconds,
                            "stuck at " << ClientMgr::Instance().CurLevelId());
            bool hasActed = _learner.FollowStep() || Serve() || GoOn();
            _idleTurns = hasActed ? 0 : _idleTurns + 1;
            if (!hasActed) _game.Run(Turn);
        }
    }

    int LevelsPlayed = 0;
    std::vector<int> StartedUnasked;  // levels to which no guide has led

private:
    static constexpr double Turn = 0.25, Reading = 1.5, Boredom = 6;

    static bool IsGuidedInLevel() { return HotelGameGuideManager::Instance().IsRunning(); }
    static bool IsServing() {
        auto level = ClientMgr::Instance().LevelCollection;
        return level && level->IsStart && !level->IsPause;
    }

    static bool IsInSight(const Node& node) {
        return UIRoot::Instance().CameraPlanes().Contains(node.ToWorld(node.Area().Center()).Flat());
    }

    bool Serve() {
        if (!IsServing() || _game.RunUntil(&IsGuidedInLevel, 0.1)) return false;
        if (Player(_game).PlayUntil(&IsGuidedInLevel)) return true;
        REQUIRE(TestLevel::Level().IsSuccess());
        ++LevelsPlayed;
        return true;
    }

    bool GoOn() {
        if (_idleTurns * Turn < Reading) return false;
        for (const char* button : {"AgreeButton", "ConfirmSelectButton", "ContinueButton", "OKButton", "ButtonLeft",
                                   "blueprint/BG", "PlayButtonGroup"}) {
            if (Press(button)) return true;
        }
        if (_game.Window(UINameConst::GiftBagWindow) || _game.Find("Dialogues") || _game.Find("DialoguesOp")) {
            _learner.Picture("tap");
            _game.TapAt({667, 200});
            return true;
        }
        if (_idleTurns * Turn < Boredom) return false;
        if (!Press("BtnNextGoToLevel")) return Press("CloseButton");
        StartedUnasked.push_back(ClientMgr::Instance().CurLevelId());
        return true;
    }

    bool Press(const std::string& button) {
        Ref<Node> node = _game.Find(button);
        if (!node || !IsInSight(*node) || !_game.CanClick(*node)) return false;
        _learner.Picture(node->Name);
        _game.Tap(*node);
        return true;
    }

    TestGame& _game;
    Learner _learner;
    int _idleTurns = 0;
};

}  // namespace

TEST_CASE("a new player gets to the eighth level with the pointer alone, by following the guides") {
    using enum HotelWorldGuideStepEnum;
    TestGame game({.IsGuided = true, .IsAtHome = false});
    NewPlayer player(game);
    player.PlayUpTo(11008);

    CHECK(player.LevelsPlayed == 7);
    CHECK(player.StartedUnasked == std::vector{11005, 11006, 11008});
    const auto& guides = HotelWorldGuideManager::Instance();
    for (auto guide : {FirstEnterGame, CleanRoom, AfterCleanRoomGoToGame, DecoGuide, AfterDecoGuide, DecoGuide2,
                       Upgrade1, Upgrade2, Booster601}) {
        CHECK_MESSAGE(guides.IsFinished(guide), "guide " << int(guide));
    }
    CHECK_FALSE(guides.AnyMarked());
    for (int level = 11001; level < 11008; ++level) CHECK(HotelGameGuideManager::Instance().HasDoneGuide(level));

    Gameplay::RoomData& room = Gameplay::RoomManager::Instance().CurrentStorageRoom()->Data();
    CHECK((room.GetStorageRoom().AlreadyClean && room.IsNodeInstalled(300101) && room.IsNodeInstalled(300107)));
    const HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    CHECK((upgrades.IsUpgrade(101) && upgrades.IsUpgrade(102) && !upgrades.Pause));
}
