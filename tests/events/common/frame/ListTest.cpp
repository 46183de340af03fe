#include "engine/data/Preferences.h"
#include "events/common/frame/ProbeGame.h"
#include "level/LevelListener.h"
#include "player/progress/HotelMapModel.h"

using Activity::State;

TEST_CASE("each list gives an event its run once for every change") {
    struct Step {
        const char *List, *Heard, *Open;  // what A hears, and which of its runs is open afterwards
    };
    const std::vector<Step> stories[] = {
        {{"A 1 -1 5 6", "init 1;", "1"}, {"A 1 -1 5 6", "", "1"}, {"A 1 -1 7 8", "init 1;", "1"}},
        {{"A 1 1 5 6", "", ""}},
        {{"A 1 -1 5 6", "init 1;", "1"}, {"A 1 -1 5 6 ended", "Closed;init 1;", ""}, {"A 2 -1 5 6", "init 2;", "2"}},
        {{"A 1 -1 5 6, A 2 -1 9 9", "init 1;", "1"}, {"", "", "1"}, {"A 2 -1 9 9", "init 2;", "2"}},
        {{"A 1 -1 5 6", "init 1;", "1"},
         {"A 1 -1 5 6, A 2 -1 2 3 test", "init 2;", "2"},
         {"A 1 -1 5 6", "init 1;", "1"}},
        {{"A 1 -9 -8 -7, A 2 -1 5 6", "init 1;init 2;", "2"}},
        {{"UNBUILT 1 -1 5 6, UNHEARD_OF 2 -1 5 6, A 3 -1 5 6", "init 3;", "3"}},
    };
    ProbeGame game;
    for (auto& story : stories) {
        Activity::Configure::GetData().Custom.Clear();
        Activity::Model::Instance().RestartRuns();
        for (auto& [list, heard, open] : story) {
            CAPTURE(std::string(list));
            game.List(list);
            Probe& event = Probe::Of("A");
            CHECK(event.Heard() == heard);
            CHECK((event.IsActivityOpened() ? event.ActivityId() : "") == open);
        }
    }
}

TEST_CASE("a bad record costs only its own event") {
    ProbeGame game;
    for (const char* error : {"wrong dates", "no tables", "can not download"}) game.ExpectError(error);
    for (const char* bad : {"B 1 -1 -2 6", "B 2 -1 5 4", "B 3 -1 5 6 broken", "B 4 -1 5 6 ui.ab",
                            "B 5 -1 5 6 .._x_1_1.ab", "B ../6 -1 5 6 ui_b_1_1.ab"}) {
        CAPTURE(std::string(bad));
        game.List(std::string(bad) + ", A 9 -1 5 6");
        game.Frames(3);
        CHECK(!Probe::Of("B").IsActivityActiveWithRes());
        CHECK(Probe::Of("A").IsActivityOpenedWithRes());
        CHECK(!Activity::Model::Instance().IsDownloading());
    }
}

TEST_CASE("a round of the calendar opens, pays, closes, and comes again as a new one") {
    ProbeGame game({.Types = {"C"}});
    Probe& event = Probe::Of("C");
    std::string key = event.StorageKey();
    CHECK(event.IsActivityOpenedWithRes());
    CHECK(event.GetActivityLeftTimeString() == "4d 1h");
    CHECK(event.ToString() == "C(Operating) state:Open\n");
    event.Heard();

    game.PassDays(2);
    CHECK(event.Heard() == "");
    CHECK(event.GetDayNum() == 2);

    game.ToRewardTime();
    CHECK(event.Heard().starts_with("InReward;"));
    CHECK((event.IsActivityInRewardWithRes() && !event.IsActivityOpened()));
    event.HasJoined = false;
    CHECK(!event.IsActivityActiveWithRes());

    game.ToEnd();
    CHECK(event.Heard() == "Closed;");
    game.ToNextRound();
    CHECK(event.IsActivityOpened());
    CHECK(event.StorageKey() != key);
}

TEST_CASE("the list comes at each start and after a level, and a stored one holds for an hour") {
    ProbeGame game({.Types = {"C"}});
    auto isOpen = [] { return Probe::Of("C").IsActivityOpened(); };
    auto forgetList = [] { Preferences::Instance().Delete(Activity::Model::ListTimeKey); };
    forgetList();
    game.Restart();
    CHECK(game.RunUntil(isOpen, 1));

    forgetList();
    LevelListener::Tell(&LevelListener::OnQuit);
    CHECK(game.RunUntil([] { return Preferences::Instance().Has(Activity::Model::ListTimeKey); }, 1));

    Activity::Model& registry = Activity::Model::Instance();
    registry.RestartRuns();
    registry.RequestActivityInfosFromLocal();
    CHECK(isOpen());

    game.Run(1);
    game.SkipSeconds(3601);
    registry.RestartRuns();
    registry.RequestActivityInfosFromLocal();
    CHECK(!isOpen());

    game.Run(1);
    game.ExpectError("格式错误");
    Preferences::Instance().SetText(Activity::Model::ListKey, "{\"Activities\": 7");
    registry.RestartRuns();
    registry.RequestActivityInfosFromLocal();
    CHECK(!isOpen());
}

TEST_CASE("an event opens when the player meets its conditions") {
    ProbeGame game;
    game.List("D 1 -1 5 6");
    Probe& event = Probe::Of("D");
    CHECK(event.GetState() == State::None);
    HotelMapModel::Instance().StorageLevelId(11, 11022);
    game.Frames(1);
    CHECK(event.Heard() == "init 1;Open;");

    Save::Common().InstalledAt = uint64_t(Clock::Instance().UtcMilliseconds()) - 100'000;
    const struct {
        const char *Types, *Parameters;
        bool Holds;
    } cases[] = {{"", "", true},         {"1", "11021", true}, {"1", "11022", false}, {"2", "1", false},
                 {"2", "2", true},       {"2", "0", true},     {"3", "100", true},    {"3", "101", false},
                 {"4", "100", true},     {"4", "99", false},   {"5", "12001", true},  {"1,5", "11005,11005", false},
                 {"6", "999999", false}, {"77", "1", true}};
    for (auto& [types, parameters, holds] : cases) {
        CAPTURE(Format("{0}: {1}", types, parameters));
        CHECK(Activity::UtilsCustom::CheckOpenType(types, parameters) == holds);
    }
}
