#include <set>
#include <sstream>

#include "TestOffers.h"
#include "config/ConfigText.h"
#include "debug/cheats/DebugModel.h"
#include "engine/content/Content.h"
#include "engine/data/Json.h"
#include "engine/scene/Clock.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/races/LiveRaces.h"
#include "player/wallet/HotelItemModel.h"

namespace {

using namespace EventLevels;

constexpr const char *Speed = "OPS_EVENT_TYPE_SPEEDRACE", *Ambassador = "OPS_EVENT_TYPE_AMBASSADOR";
constexpr int Diamonds = 101, Coins = 102, Hour = 3600;

// The player has seen the notice, and stands before the main window.
struct RaceGame : TestEvents {
    explicit RaceGame(const std::string& type) : TestEvents(type) {
        REQUIRE(WaitFor(Race().Kind.LoginWindow));
        Picture("notice");
        Click("Root/CloseButton");
        OpenMain();
    }

    Race::Model& Race() const { return static_cast<Race::Model&>(Event()); }
    Race::RaceRecord Record() const { return Race().Storage(); }
    int Total() const { return Record().TotalCompletcOunt; }
    static int Owned(int item) { return HotelItemModel::Instance().ItemNumber(item); }
    bool WaitFor(const char* window, double seconds = 8) {
        return RunUntil([&] { return bool(Window(window)); }, seconds);
    }

    void Picture(const std::string& name, double after = 0.7) {
        TestGame::Picture(Format("{0}_{1}", Race().Kind.Entrance, name), after);
    }

    void CloseMain() {
        Click("Root/CloseButton");
        Run(0.5);
    }

    void OpenMain() {
        if (!WaitFor(Race().Kind.MainWindow, 2)) ClickEntrance(*this, Race().Kind.EntranceTemplate);
        REQUIRE(WaitFor(Race().Kind.MainWindow));
    }

    // A level ends with a tenth of the way.
    void Score(int levels = 1, bool isWon = true) {
        for (int i = 0; i < levels; ++i) {
            Level().LikeCount = Total() / 10;
            Race().AI.OnPlayerComplete({EventEnum::HotelLevelEnd, Args{Value(TestEvents::FirstLevel()), Value(isWon)}});
        }
    }

    // So many seconds of play for the opponents alone, without the frames of everything else.
    void LetOpponentsRun(int seconds) {
        for (int i = 0; i < seconds * 4; ++i) {
            Clock::Instance().Step(0.25);
            Race().AI.System()->UpdateBehaviors();
        }
    }

    void TapThroughChest() {
        auto chest = [&] { return bool(Window(UINameConst::GiftBagWindow)); };
        REQUIRE(RunUntil(chest, 8));
        for (int taps = 0; taps < 30 && chest(); ++taps) {
            TapAt({30, 400});
            Run(0.4);
        }
    }

    void FetchResult() {
        if (!Race().Kind.IsForLikes) {
            REQUIRE(WaitFor(Race().Kind.RewardWindow));
            Picture("result");
            Click("EventRaceRank/Root/ConfirmButton");
        } else if (RunUntil([&] { return bool(Find("RewardGroup/RewardBox")); }, 8)) {
            Picture("result", 1.1);
        }
        TapThroughChest();
    }

    void GiveTables(const Json& tables) {
        Activity::EventModel& run = Event();
        Race().AI.ResetRaceAI();
        run.InitFromServerData({run.ActivityId(), run.ActivityType(), run.StartTime(), run.EndTime(),
                                run.RewardEndTime(), false, tables.Write()});
    }

    std::string Standings() const {
        std::string text;
        for (const auto& racer : Race().AI.System()->AIProperties()) {
            text += Format("{0} {1} {2} #{3}, ", racer->MyName, racer->MyOssa, racer->CompleteCount, racer->MyRanak);
        }
        return text + std::to_string(Race().AI.Player()->MyRanak);
    }
};

constexpr int HalfWay = 400, FirstPlace = 1200, FirstOfGold = 1600;  // coins

void ForBothRaces(const std::function<void(RaceGame&)>& play) {
    for (std::string type : {Speed, Ambassador}) {
        CAPTURE(type);
        RaceGame game(type);
        play(game);
    }
}

}  // namespace

TEST_CASE("a race over 49 hours, with a restart and a new day under its window, pays each chest once") {
    ForBothRaces([](RaceGame& game) {
        int diamonds = game.Owned(Diamonds), coins = game.Owned(Coins);
        game.Picture("card");
        game.Run(3);
        game.LetOpponentsRun(1200);
        game.Score(4);
        game.Picture("race", 2.5);
        game.Click(game.Race().Kind.IsForLikes ? "Box2" : "Player/RankReward");
        game.Picture("tip");
        game.Run(2.5);
        game.Score();
        for (int refreshes = 0; refreshes < 4; ++refreshes) game.Race().AI.AddAIBuff(Race::RaceAIBuffType::BUFF);
        game.TapThroughChest();
        CHECK(game.Owned(Coins) == coins + HalfWay);
        game.Picture("half", 2);
        game.CloseMain();
        game.Picture("home");

        std::string standings = game.Standings();
        game.Restart(Hour);
        game.FetchList();
        game.OpenMain();
        CHECK(game.Standings() == standings);
        game.Score(7);
        CHECK(game.Record().PlayerCompeleteCount == game.Total());
        game.FetchResult();
        CHECK(game.Owned(Diamonds) == diamonds + 15);
        REQUIRE(game.WaitFor(game.Race().Kind.MainWindow));
        game.Picture("tomorrow", 2);

        game.PassSeconds(24 * Hour);
        game.Run(6);
        CHECK(game.Record().RaceType == Race::Gold);
        CHECK(game.Text("DivisionSchedule/Title") == "Gold");
        CHECK(game.Text(game.Race().Kind.IsForLikes ? "Player/Progress/Tag" : "Player/ProIcon/Tips") == "0");
        CHECK(game.Owned(Diamonds) == diamonds + 15);
        game.Race().AI.SetAIProgress(game.Total(), 2);
        game.Score(8);
        game.Picture("gold", 0.9);
        game.Score(2);
        game.TapThroughChest();  // the one of half the way is not passed by
        game.FetchResult();
        game.Run(6);
        CHECK(game.Owned(Diamonds) == diamonds + 15 + 5 + 25);
        if (game.Window(game.Race().Kind.MainWindow)) game.CloseMain();
        game.Run(1);
        CHECK_FALSE(game.Find(game.Race().Kind.EntranceTemplate));

        game.PassSeconds(24 * Hour);
        game.Run(3);
        CHECK_FALSE(game.Race().IsActivityActive());
        CHECK_FALSE(game.Window(game.Race().Kind.MainWindow));
        CHECK_FALSE(game.Find(game.Race().Kind.EntranceTemplate));
        CHECK(game.Owned(Diamonds) == diamonds + 45);
        CHECK(game.Owned(Coins) == coins + HalfWay + FirstPlace + FirstOfGold);
        CHECK(UIMask::MaskCount() == 0);
    });
}

TEST_CASE("the last day's result waits for who leaves before it is shown") {
    ForBothRaces([](RaceGame& game) {
        game.CloseMain();
        game.PassSeconds(25 * Hour);
        game.Run(2);
        UIManager::Instance().CloseAllOpenWindows(true);
        game.Record().GetHalfRewards = true;
        game.Score(10);
        int diamonds = game.Owned(Diamonds);
        REQUIRE(game.Race().TryPopMainUI());
        CHECK(game.Record().Finished);
        game.Restart(24 * Hour);
        game.FetchList();
        game.FetchResult();
        CHECK(game.Owned(Diamonds) == diamonds + 20);
        CHECK_FALSE(game.Race().IsActivityActive());
    });
}

TEST_CASE("what the first day has earned comes home with the second, also from under its open window") {
    ForBothRaces([](RaceGame& game) {
        int diamonds = game.Owned(Diamonds), coins = game.Owned(Coins);
        SUBCASE("the player is away") {
            game.CloseMain();
            game.Score(10);
            game.Restart(25 * Hour);
            game.FetchList();
        }
        SUBCASE("the player sees the result") {
            game.Score(10);
            game.TapThroughChest();
            if (!game.Race().Kind.IsForLikes) REQUIRE(game.WaitFor(game.Race().Kind.RewardWindow));
            game.PassSeconds(25 * Hour);
        }
        for (int visit = 0; visit < 2; ++visit) {
            game.Run(3);
            game.Restart();
            game.FetchList();
        }
        CHECK(game.Owned(Diamonds) == diamonds + 15);
        CHECK(game.Owned(Coins) == coins + HalfWay + FirstPlace);
        CHECK(game.Record().RaceType == Race::Gold);
        CHECK(game.Record().PlayerCompeleteCount == 0);
    });
}

TEST_CASE("wherever the power fails at the goal, both chests are paid once") {
    ForBothRaces([](RaceGame& game) {
        game.Run(3);
        int coins = game.Owned(Coins);
        auto finish = [&] {
            game.Score(10);
            if (game.Record().GetRewards) return;
            game.OpenMain();
            if (!game.Record().GetHalfRewards) game.TapThroughChest();
            game.FetchResult();
        };
        game.CutOffAtEverySave(finish, [&] {
            game.FetchList();
            finish();
            CHECK(game.Owned(Coins) == coins + HalfWay + FirstPlace);
        });
    });
}

TEST_CASE("the qualifier decides the second day's race") {
    struct Case {
        int Levels, OpponentsAhead, Type;
    };
    RaceGame game(Speed);
    game.CloseMain();
    for (Case one : {Case{10, 0, Race::Gold}, {9, 0, Race::Silver}, {10, 2, Race::Gold}, {10, 3, Race::Silver}}) {
        CAPTURE(one.OpponentsAhead);
        game.Race().DebugResetStorage();
        game.Race().StartTwoDaySpeedRaceActivity();
        for (int id = 1; id <= one.OpponentsAhead; ++id) game.Race().AI.SetAIProgress(game.Total(), id);
        game.Score(one.Levels);
        CHECK(game.Record().PlayerRank == one.OpponentsAhead + 1);
        CHECK(game.Race().DebugGetNextDayRaceType() == (one.Levels < 10 ? Race::Qualifier : one.Type));
        game.PassDays(1);
        game.Race().CurrentDaySpeedRaceActivityLeftTime();
        CHECK(game.Record().RaceType == one.Type);
        CHECK(game.Record().PlayerCompeleteCount == 0);
    }
}

TEST_CASE("a keen player beats the opponents of every line-up, and an idle one comes last") {
    ForBothRaces([](RaceGame& game) {
        game.CloseMain();
        auto rankAt = [&](int type, int secondsALevel) {
            game.Record().RaceType = type;
            game.Record().PlayerCompeleteCount = 0;
            game.Record().ClearOpponents();
            game.Race().AI.ResetRaceAI();
            game.Race().AI.StartRaceAI();
            while (game.Race().IsRacing()) {
                game.LetOpponentsRun(secondsALevel);
                game.Score();
            }
            return game.Record().PlayerRank.Get();
        };
        for (int type : {Race::Qualifier, Race::Silver, Race::Gold, Race::Gold}) CHECK(rankAt(type, 150) == 1);
        CHECK(game.Race().AI.CheckAIPut() == 2);  // on a streak
        for (int type : {Race::Gold, Race::Silver, Race::Qualifier}) CHECK(rankAt(type, 1200) == 5);
        CHECK(game.Race().AI.CheckAIPut() == 1);
    });
}

TEST_CASE("staff can wear the face of whoever may stand on the stage") {
    RaceGame game(Ambassador);
    auto staff = Content::Instance().FindFigure("Figures/waiter");
    for (const auto& person : game.Race().Tables().AIRandomNameList) {
        std::istringstream looks(person->Face);
        for (std::string look; std::getline(looks, look, '+');)
            CHECK_MESSAGE(staff->Skins.contains(look), person->Face);
    }
}

TEST_CASE("a real level counts, and its result shows it") {
    ForBothRaces([](RaceGame& game) {
        bool isForLikes = game.Race().Kind.IsForLikes;
        game.Run(2);
        game.Click("Root/ConfirmButton");
        CHECK(TestOffers::IsHeard("sfx_ui_Common_Cancel"));
        CHECK(bool(game.Window(game.Race().Kind.MainWindow)) != isForLikes);  // the stage goes at once
        REQUIRE(game.RunUntil([&] { return bool(game.Race().WidgetNode()); }));
        game.Picture("before");
        Enter(game);
        Level().LikeCount = 7;
        Lose(game);
        CHECK(game.Record().PlayerCompeleteCount == (isForLikes ? 7 : 0));
        GoHome(game);
        Enter(game);
        Level().LikeCount = 30;
        Win(game);
        const int likes = 7 + Level().LikeCount;  // a level whose goal they are has brought more
        auto shows = [&](int score) {
            return game.Race().WidgetNode()->Get<Label>("Root/Text")->Text() ==
                   Format(isForLikes ? "{0}/300" : "Wins: {0}/10", score);
        };
        REQUIRE(game.RunUntil([&] { return bool(game.Race().WidgetNode()); }));
        CHECK(shows(isForLikes ? 7 : 0));  // it counts up all that the level has brought
        game.Run(6);
        game.Picture("after");
        CHECK(shows(isForLikes ? likes : 1));
        CHECK(game.Race().WidgetNode()->Get<Label>("Root/Rank/Text")->Text() == "#1");
    });
}

TEST_CASE("the goal is celebrated beside the result of the level that reaches it, and no other") {
    RaceGame game(Speed);
    game.CloseMain();
    auto celebrates = [&] {
        Enter(game);
        Win(game);
        REQUIRE(game.RunUntil([&] { return bool(game.Race().WidgetNode()); }));
        Animator& motion = *game.Race().WidgetNode()->Get<Animator>();
        bool isSeen = game.RunUntil([&] { return motion.State() == "Schedule_exchange"; }, 3);
        GoHome(game);
        return isSeen;
    };
    game.Record().GetHalfRewards = true;
    game.Score(9);
    CHECK(celebrates());
    game.Record().GetRewards = true;
    CHECK_FALSE(celebrates());
}

TEST_CASE("the main window pops up twice a day, and a race that ends leaves nothing behind") {
    RaceGame game(Speed);
    game.CloseMain();  // which has come after the notice
    CHECK(game.Race().TryPopMainUI());
    game.CloseMain();
    CHECK_FALSE(game.Race().TryPopMainUI());
    game.OpenMain();
    game.ToEnd();
    game.Run(1);
    CHECK_FALSE(game.Window(game.Race().Kind.MainWindow));
    CHECK_FALSE(game.Race().AI.IsRunning());

    game.ToNextRound();
    game.Run(2);
    CHECK(game.Race().AI.IsRunning());
    CHECK(game.Record().OpponentIds().size() == 4);
}

TEST_CASE("who hasn't entered within two days stays out") {
    RaceGame game(Speed);
    game.CloseMain();
    game.Record().StartTime = 0;
    game.PassSeconds(25 * Hour);
    CHECK(game.Race().IsActivityOpened());
    game.PassSeconds(2 * Hour);
    CHECK_FALSE(game.Race().IsActivityOpened());
}

TEST_CASE("the cheat panel starts an ambassador race in the place of another event") {
    TestEvents game("OPS_EVENT_TYPE_CORSAIR_GIFT");
    RunCheat("Ambassador race/Start a race on this device");
    game.Run(2);
    CHECK(EventAmbassador::Model::Instance().IsActivityOpened());
    CHECK(EventAmbassador::Model::Instance().AI.IsRunning());
}

TEST_CASE("tables that lack something") {
    RaceGame game(Speed);
    game.CloseMain();
    Json tables = Json::Parse(LoadText(game.Race().Tables().Path));
    SUBCASE("without rules for the opponents the window closes itself") {
        game.ExpectError("缺少竞速AI的全局配置");
        tables.Set("raceaiglobal", Json::Array());
        game.GiveTables(tables);
        game.Race().OpenMain();
        game.Run(2);
        CHECK_FALSE(game.Window(game.Race().Kind.MainWindow));
    }
    SUBCASE("without a base row there is no race") {
        tables.Set("speedracebase", Json::Array());
        game.GiveTables(tables);
        CHECK_FALSE(game.Race().IsActivityActive());
    }
    SUBCASE("an item without a count is refused") {
        tables.Set("halfrewardconfig", Json::Parse(R"([{"RaceType": 1, "RewardIds": [101]}])"));
        CHECK_THROWS(game.GiveTables(tables));
    }
}
