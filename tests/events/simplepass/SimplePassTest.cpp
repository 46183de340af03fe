#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/WholeRun.h"
#include "events/simplepass/UIMain.h"
#include "level/ClientMgr.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"

namespace {

using namespace TestOffers;

struct TrailGame : TestEvents {
    static constexpr const char* Entrance = "EventSimplePass_UIEntrance";

    explicit TrailGame(int level = 0) : TestEvents({.Types = {"OPS_EVENT_TYPE_SIMPLE_PASS"}, .Level = level}) {
        if (Pops()) Close();
    }

    static SimplePass::Model& Pass() { return SimplePass::Model::Instance(); }
    static bool IsShown() { return bool(Window(SimplePass::UIMain::Path)); }
    bool Pops() { return RunUntil(&IsShown, 3); }
    void Close() {
        Click("UISimplePass/Root/CloseButton");
        Run(0.6);
    }
    void AwaitChest() {
        REQUIRE(RunUntil([] { return bool(Window(UINameConst::GiftBagWindow)); }));
    }
    void Play(bool wins) {
        EventLevels::Enter(*this);
        if (wins) {
            EventLevels::Win(*this);
        } else {
            EventLevels::Lose(*this);
        }
        EventLevels::GoHome(*this);
    }
};

}  // namespace

TEST_CASE("the simple pass counts wins, and opens by itself once a day or for a chest") {
    TrailGame game;
    game.Pass().GetData().Progress = 3;
    game.Play(false);
    game.Play(true);
    CHECK(game.Pass().Wins() == 4);
    CHECK_FALSE(game.Pops());
    game.Play(true);
    REQUIRE(game.Pops());
    const int coins = Owned(102), prize = game.Pass().Boxes()[0]->ItemCount[0];
    game.AwaitChest();
    game.Restart();  // with the chest still open
    CHECK(Owned(102) == coins + prize);
    CHECK_FALSE(game.Pops());
    game.PassDays(1);
    game.Restart();
    game.FetchList();
    REQUIRE(game.Pops());
    game.Click("BottomGroup/PlayButton");
    game.Run(1);
    CHECK(game.Window(UINameConst::LevelObjUI));
    CHECK(Owned(102) == coins + prize);
}

TEST_CASE("where the next hotel comes first, the simple pass's play button only closes it") {
    constexpr int afterLast = 11031;
    TrailGame game(afterLast);
    HotelMapModel::Instance().SetGotStartNumber(11, 30);
    REQUIRE_FALSE(HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId()));
    EventLevels::ClickEntrance(game, game.Entrance);
    game.Click("BottomGroup/PlayButton");
    game.Run(1);
    Picture(game, "simple_pass_no_level");
    CHECK_FALSE(game.IsShown());
    CHECK_FALSE(game.Window(UINameConst::LevelObjUI));
    CHECK_FALSE(game.Find("MiddleGroup/Title"));
}

TEST_CASE("the simple pass has counted a win in the frame in which that is saved") {
    TrailGame game;
    EventLevels::Enter(game);
    Routines::Start(WholeRun::WinWithoutChapterChest());
    REQUIRE(game.RunUntil([] { return WholeRun::Wins() == 1; }));
    CHECK(game.Pass().Wins() == 1);
}

TEST_CASE("chests that are due open in turn and build the cup; the last one ends the simple pass") {
    TrailGame game;
    game.Pass().GetData().Progress = 24;
    EventLevels::ClickEntrance(game, game.Entrance);
    for (int wins : {5, 12, 22}) {
        game.AwaitChest();
        CHECK(game.Pass().WinsViewed() == wins);
        CloseChest(game);
    }
    game.Click("Box4/Bonus");
    game.Run(0.5);
    Picture(game, "simple_pass");
    CHECK(game.Pass().WinsViewed() == 24);
    CHECK((game.Find("Level3") && game.Find("Levelvirtual4") && !game.Find("Level4")));
    game.Click("ShowGroup/HelpButton");
    game.Run(0.6);
    Picture(game, "simple_pass_help");
    game.TapAt({60, 60});
    game.Close();

    game.Pass().GetData().Progress = 50;
    game.Play(true);
    CHECK(game.Pass().Wins() == 50);
    int diamonds = Diamonds();
    for (int chest = 0; chest < 2; ++chest) {
        game.AwaitChest();
        CloseChest(game);
    }
    Picture(game, "simple_pass_done");
    game.Click("BottomGroup/OKButton");
    game.Run(1);
    CHECK(Diamonds() == diamonds + 12 + 30);
    CHECK_FALSE(game.Pass().IsActivityOpened());
    CHECK_FALSE(game.Pass().EntranceNode());
}

TEST_CASE("the simple pass mends a record that is ahead of its wins, and leaves nothing when it ends in mid-show") {
    TrailGame game;
    game.ExpectError("ProgressViewed:4,Progress:0");
    game.Pass().SetProgressViewed(4);
    EventLevels::ClickEntrance(game, game.Entrance);
    game.Close();
    CHECK(game.Pass().WinsViewed() == 0);

    game.Pass().GetData().Progress = 6;
    EventLevels::ClickEntrance(game, game.Entrance);
    game.Run(0.8);
    game.ToEnd();
    game.Run(3);
    CHECK_FALSE(game.IsShown());
    CHECK_FALSE(game.Pass().EntranceNode());
    CHECK(game.CanClick(*game.Find("BtnNextGoToLevel")));
}

TEST_CASE("the simple pass sorts its chests by wins, and passes over those that repeat an id or a count") {
    TrailGame game;
    auto& pass = game.Pass();
    game.ExpectError("id(1) repeated");
    game.ExpectError("winTimes(3) repeated, id:4");
    pass.InitFromServerData({pass.ActivityId(), pass.ActivityType(), pass.StartTime(), pass.EndTime(),
                             pass.RewardEndTime(), false,
                             R"({"rewards": [{"Id": 2, "WinTimes": 3}, {"Id": 1, "WinTimes": 1},
                                             {"Id": 1, "WinTimes": 9}, {"Id": 4, "WinTimes": 3}]})"});
    CHECK(pass.Boxes().size() == 2);
    CHECK(pass.MaxProgress() == 3);
}
