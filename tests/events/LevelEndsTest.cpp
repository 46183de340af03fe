/*
 * Plays one level per case with seven events open at once and checks what each has counted after a
 * win, a loss, leaving, a cut-off or a change of run. SetOut gives the events known counts, the
 * case's first step changes the conditions, Enter starts the level, Play uses a tea and serves
 * orders, and the second step ends the level before the models are read. One game serves all
 * cases, so what one leaves behind reaches the next unless SetOut or the loop resets it.
 */
#include "config/world/WorldConfigModel.h"
#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/consume/Variants.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "events/recall/RecallModel.h"
#include "events/shells/CollectFishModel.h"
#include "events/tiles/Model.h"
#include "events/winstreak/WinStreak2Model.h"
#include "events/winstreakplus/WinStreakPlusModel.h"
#include "level/orders/OrderAttrManager.h"
#include "meta/TestProgress.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelItemModel.h"

namespace {

using namespace EventLevels;

// All events that count something in levels, at once. The first has the longest time between its runs.
struct CountingGame : TestEvents {
    static constexpr int Diamonds = 101, Tea = 604;

    CountingGame()
        : TestEvents(
              {.Types = {"OPS_EVENT_TYPE_THANKSGIVING", "OPS_EVENT_TYPE_WIN_STREAK2", "OPS_EVENT_TYPE_WINSTREAK_PLUS",
                         "OPS_EVENT_TYPE_COLLECT_FISH", "OPS_EVENT_TYPE_LEVELRUSH", "OPS_EVENT_TYPE_CONSUME_BOOSTER",
                         "OPS_EVENT_TYPE_CONSUME_CURRENCY"}}) {}

    static auto& Streak() { return WinStreak2::WinStreak2Model::Instance(); }
    static auto& Snowman() { return WinStreakPlus::Model::Instance(); }
    static auto& Rush() { return LevelRushActivityModel::Instance(); }
    static HotelItemModel& Wallet() { return HotelItemModel::Instance(); }
    static int Marked(OrderAttrType mark) { return OrderAttrManager::Instance().GetOrderCountRemain(mark); }

    // Streaks of 1 and 3, and one each of leaves, shells and flowers. The next win reaches no box.
    void SetOut() {
        UIManager::Instance().CloseAllOpenWindows(true);
        for (std::string tab :
             {"Win streak", "Snowman streak", "Thanksgiving", "Shell hunt", "Level rush", "Spending boosters"}) {
            // Counts of the case before must go before new ones are set.
            RunCheat(tab + "/Reset");
        }
        RunCheat("Welcome back/Open it anew");
        RunCheat("Win streak/Set the wins", "1");
        for (std::string round : {"round", "seen round"}) RunCheat("Snowman streak/Set the " + round, "2");
        // The three counters are set alike, as are the two rounds above, so none runs ahead of the
        // others when the level starts.
        for (std::string wins : {"wins", "seen wins", "paid wins"}) RunCheat("Snowman streak/Set the " + wins, "3");
        RunCheat("Thanksgiving/Add tokens", "1");
        RunCheat("Shell hunt/Set the shells", "1");
        CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE);
        Frames(2);
        // GetCurTask isn't tested for null, so the rush must have a task by now.
        Rush().GetCurTask()->AddTarget(1);
        Wallet().SetItemNumber(Tea, 5);
    }

    // Uses a tea, and serves two orders of each event that has marked any.
    void Play() {
        Wallet().CostItem(Tea, 1, ItemChangeReason::Debug);
        for (OrderAttrType mark : {OrderAttrType::Thanksgiving, OrderAttrType::CollectFish, OrderAttrType::LevelRush}) {
            // With nothing marked this serves 0. So a win gives the rush 1 + 2 = 3 flowers, but
            // leaves it at 1 where it is forbidden.
            OrderAttrManager::Instance().SetOrderCountFinished(mark, std::min(Marked(mark), 2));
        }
        Run(2);
    }
};

void AsItIs(CountingGame&) {}

void ForbidStreaksAndRush(CountingGame&) {
    // Stays in the theme until the loop empties the list for the next case.
    HotelMapUtils::GetCurMapTheme()->NotAllowedActivities = {"WIN_STREAK2", "WINSTREAK_PLUS", "LEVELRUSH"};
}

void BackToFinishedHotel(CountingGame&) {
    const int hotel = ClientMgr::Instance().CurMapId();
    HotelMapModel::Instance().UnlockMap(WorldConfigModel::GetNextHotelMapConfig(hotel)->MapId);
    // A place is the hotel times 1000 plus the level, and one past the last level means a finished
    // hotel: hotel 2 with 30 levels would give 2031. SetOut takes none of this back, and the case
    // stands last in the table.
    StandAt(hotel * 1000 + WorldConfigModel::GetMapLevelCount(hotel) + 1);
}

// The cheat that wins a level would serve the rush's whole quota.
void Won(CountingGame& game) {
    // Adds the whole target, which is enough whatever has been counted so far.
    Level().AddCurrentMainObject(Level().CompleteTarget);
    Level().End();
    REQUIRE(game.WaitFor("LevelResult"));
    GoHome(game);
}

void Lost(CountingGame& game) { Lose(game), GoHome(game); }
// Quits without End, unlike a loss: the first streak breaks but counts no failure, while the
// snowman counts one either way.
void Left(CountingGame& game) { GoHome(game); }
// The shells served in the level are lost here, 1 and not 3, but the tea stays counted.
void Killed(CountingGame& game) { game.CutOff(), game.FetchList(); }
void WonBeforeNextRun(CountingGame& game) { Won(game), game.ToNextRound(); }
// The run changes in the middle of the level. The leaf from before is gone and the two served go
// to the new run, so there are 2 and not 3.
void WonInNextRun(CountingGame& game) { game.ToNextRound(), Won(game); }

}  // namespace

TEST_CASE("however a level ends, each event keeps, loses and gains what it should") {
    // clang-format off
    const struct {
        const char* Name;
        void (*Before)(CountingGame&), (*End)(CountingGame&);
        // Golden is what both streaks together have marked once the level has started; the others
        // are read after its end. From the streaks of 1 and 3 a win makes 2 and 4.
        int Golden, Streak, StreakFailures, Snowman, SnowmanFailures, Leaves, Shells, Flowers, Welcome, TeaCounted;
    } cases[] = {
        //                                                            golden streak snowman leaves shells flowers welcome tea
        {"won",                  &AsItIs,               &Won,              3,  2, 0,   4, 0,     3,     3,      3,      1,  1},
        {"lost",                 &AsItIs,               &Lost,             3,  0, 1,   0, 1,     1,     3,      1,      0,  1},
        {"left",                 &AsItIs,               &Left,             3,  0, 0,   0, 1,     1,     3,      1,      0,  1},
        {"won where forbidden",  &ForbidStreaksAndRush, &Won,              0,  1, 0,   3, 0,     3,     3,      1,      1,  1},
        {"lost where forbidden", &ForbidStreaksAndRush, &Lost,             0,  1, 0,   3, 0,     1,     3,      1,      0,  1},
        {"killed",               &AsItIs,               &Killed,           3,  0, 0,   0, 0,     1,     1,      1,      0,  1},
        {"won before next run",  &AsItIs,               &WonBeforeNextRun, 3,  0, 0,   0, 0,     0,     3,      0,      0,  0},
        {"won in the next run",  &AsItIs,               &WonInNextRun,     3,  0, 0,   0, 0,     2,     3,      0,      0,  0},
        {"won in an old hotel",  &BackToFinishedHotel,  &Won,              3,  2, 0,   4, 0,     1,     1,      1,      0,  1}};
    // clang-format on
    CountingGame game;
    for (auto& one : cases) {
        INFO(std::string(one.Name));
        HotelMapUtils::GetCurMapTheme()->NotAllowedActivities = {};
        game.SetOut();
        // Must come before Enter, as the marks on the orders are checked right after it.
        one.Before(game);
        Enter(game);
        int diamonds = game.Wallet().ItemNumber(game.Diamonds);
        CHECK(game.Marked(OrderAttrType::WinStreak2) + game.Marked(OrderAttrType::WinStreakPlus) == one.Golden);
        CHECK(game.Streak().NeedWarning() == (one.Golden > 0));
        CHECK(game.Snowman().NeedWarning() == (one.Golden > 0));
        game.Play();
        one.End(game);

        // Holds after a change of run too: the next one must be open already.
        for (size_t event = 0; event < 7; ++event) CHECK(game.Event(event).IsActivityOpened());
        CHECK(game.Streak().GetWinLevelContinuousAmount() == one.Streak);
        CHECK(game.Streak().GetStorageActivityData().LevelFailAmount == one.StreakFailures);
        CHECK(game.Snowman().Wins() == one.Snowman);
        CHECK(game.Snowman().GetData().LevelFailAmount == one.SnowmanFailures);
        CHECK(Thanksgiving::Model::Instance().TokensCount() == one.Leaves);
        CHECK(EventCollectFish::Model::Instance().CurHasItemCount() == one.Shells);
        CHECK(game.Rush().GetCurTask()->GetNum() == one.Flowers);
        auto* welcome = RecallModel::Instance().GetDataTask();
        // No task counts as 0, and so does a tea without an entry below.
        CHECK((welcome ? welcome->TaskProgress.Get() : 0) == one.Welcome);
        auto tea = EventConsume::Booster::Model::Instance().GetData().Info.Get(game.Tea);
        CHECK((tea ? tea->ConsumeCount.Get() : 0) == one.TeaCounted);
        // The 5 of SetOut less the one from Play, however the level ends.
        CHECK(game.Wallet().ItemNumber(game.Tea) == 4);
        // The number was taken after Enter, so neither Play nor the end of the level may pay or
        // cost diamonds.
        CHECK(game.Wallet().ItemNumber(game.Diamonds) == diamonds);
    }
}
