#include <set>

#include "events/TestEvents.h"
#include "events/common/frame/Utils.h"
#include "events/cooking/rank/RankModel.h"
#include "save/records/StorageHotelActivity.h"

namespace {

using namespace Tamberlo::Config::Rank;
using ::Rank::AIBehavior;

constexpr int64_t BotSecond = 1000, BotHour = 3600 * BotSecond;
const AIGlobal Unmoved{.Id = 1, .ScoreHigher = 1'000'000, .ScoreLower = 1'000'000};

// Scores so many points at each attempt.
AIData Steady(int id, int interval, int points) {
    return {.Id = id, .Interval = interval, .CompleteRate = 10'000, .ScoreRangle = {points}, .ScoreWeight = {1}};
}

Row<AIPut> Put(int id, int type, List<int> ranks, List<int> kinds, List<int> counts) {
    return Row(AIPut{id, type, ranks, kinds, counts});
}

// A board with records of its own. Each of its sets has bots of another kind.
struct BotBoard : TestEvents {
    BotBoard() : TestEvents(TestEventsStart{}) {
        Tables.RankBaseList = {Row(RankBase{.Id = 1, .RefreshTime = 10, .RewardGroupId = 1})};
        for (int id = 1; id <= 5; ++id) Tables.AIDataList.push_back(Row(Steady(id, 3600, 10 * id)));
        Tables.AIGlobalList = {Row(Unmoved)};
        Tables.AIPutList = {Put(1, 1, {}, {1, 99, 2}, {2, 1, 1}), Put(2, 2, {}, {2}, {1}), Put(3, 3, {1, 3}, {3}, {1}),
                            Put(4, 3, {4, 10}, {4}, {1}), Put(5, 4, {}, {5}, {4})};
        Tables.AIRandomNameList = {Row(AIRandomName{1, "Ada"}), Row(AIRandomName{2, "Bo"}), Row(AIRandomName{3, "Cy"})};
    }
    void Begin() {
        auto info = [this] {
            return ::Rank::Model::ActivityInfo{"now", true, false, 1, Opened, 20 * BotHour, &History()};
        };
        auto record = [this]() -> StorageRank& { return Record; };
        Board = std::make_unique<::Rank::Model>(Tables, record, Activity::ActivityMode::OperatingMode, info);
        Board->UpdateAI();
    }
    static StorageDictionary<int, StorageCookingRank>& History() {
        return Activity::Configure::GetData().ActivityCookingRankData;
    }
    static void Remember(const std::string& id, int rank) {
        auto run = History().GetOrAdd(int(History().size()) + 1);
        run->ActivityId = id;
        run->Rank = rank;
    }
    std::vector<int> Scores() {
        std::vector<int> scores;
        for (const auto& entry : Board->ReSortRank(false)) scores.push_back(entry.MyScore);
        return scores;
    }

    RankConfigManager Tables;
    StorageRank Record;
    int64_t Opened = int64_t(Activity::Utils::GetServerTime());
    std::unique_ptr<::Rank::Model> Board;
};

}  // namespace

TEST_CASE("a bot turns the time that has passed into attempts, and carries the rest") {
    const struct {
        const char* Name;
        int64_t Last, Carried, Now;
        int Interval, Attempts;
        int64_t Rest;
    } cases[] = {{"new", 0, 0, 9000, 60, 1, 0},
                 {"in pieces", 1000, 20, 1750, 60, 12, 50},
                 {"too soon", 1000, 20, 1039, 60, 0, 59},
                 {"the clock has gone back", 1000, 20, 970, 60, 0, -10},
                 {"no interval", 1000, 0, 1100, 0, 0, 100}};
    TestGame game;
    for (const auto& test : cases) {
        CAPTURE(test.Name);
        AIBehavior bot(1, Row(Steady(1, test.Interval, 7)), Row(Unmoved));
        bot.RuntimeProoerty.LastTime = test.Last * BotSecond;
        bot.RuntimeProoerty.AccumulateInterval = test.Carried * BotSecond;
        bot.UpdateBehavior({.PlayerScore = 1}, test.Now * BotSecond);
        CHECK(bot.RuntimeProoerty.MyScore == 7 * test.Attempts);
        CHECK(bot.RuntimeProoerty.AccumulateInterval == test.Rest * BotSecond);
        CHECK(bot.RuntimeProoerty.LastTime == test.Now * BotSecond);
    }

    AIBehavior unlucky(1, Row(AIData{1, 60, 0, {100, 5}, {0, 5}, 3}), Row(Unmoved));  // only every third one succeeds
    unlucky.RuntimeProoerty.LastTime = BotSecond;
    unlucky.UpdateBehavior({.PlayerScore = 1}, 601 * BotSecond);
    CHECK(unlucky.RuntimeProoerty.MyScore == 15);
}

TEST_CASE("a bot's pace follows the player") {
    const struct {
        int Own, Player;
        bool IsFirst;
        int Interval, Rate;
    } cases[] = {{0, 0, false, 90, 4000},    {0, 0, true, 105, 4000},   {109, 10, false, 60, 4000},
                 {110, 10, false, 80, 3000}, {10, 59, false, 60, 4000}, {10, 60, false, 50, 6000}};
    for (const auto& test : cases) {
        CAPTURE(test.Own);
        CAPTURE(test.Player);
        AIBehavior bot(1, Row(AIData{1, 60, 4000}), Row(AIGlobal{1, 5000, 2500, 100, 2500, 20, 50, 5000, 10}));
        bot.RuntimeProoerty.MyScore = test.Own;
        for (int again = 0; again < 2; ++again) bot.UpdateBuff({test.Player, test.IsFirst});
        CHECK(bot.RuntimeProoerty.CompletionInterval == test.Interval);
        CHECK(bot.RuntimeProoerty.CompleteRate == test.Rate);
    }
}

TEST_CASE("earlier results choose the bots") {
    const struct {
        std::vector<std::pair<std::string, int>> Runs;
        std::vector<int> Scores;
    } cases[] = {{{}, {20, 10, 10, 0}},
                 {{{"a", 1}, {"b", 1}}, {20, 0}},
                 {{{"a", 1}, {"now", 1}}, {30, 0}},
                 {{{"a", 1}, {"b", 5}}, {40, 0}},
                 {{{"a", 11}}, {50, 50, 50, 50, 0}}};
    BotBoard game;
    for (const auto& test : cases) {
        game.Record.Clear();
        game.Record.NotFirstPlay = true;
        game.History().Clear();
        for (const auto& [id, rank] : test.Runs) game.Remember(id, rank);
        game.Begin();
        CHECK(game.Scores() == test.Scores);
    }
}

TEST_CASE("bots go on from the save, and a look ahead leaves the board as it was") {
    BotBoard game;
    game.Begin();
    std::string best = game.Board->GetFristPlayer().MyName;
    game.Board->AddScore(10);
    CHECK(game.Board->ReSortRank(false).back().IsPlayer());  // behind those with as many

    game.SkipSeconds(1800);
    game.Board->ReSortRank(false);  // a look between two refreshes costs the bots no time
    game.SkipSeconds(1800);
    game.Remember("a", 11);  // a set with one more
    game.Begin();
    CHECK(game.Scores() == std::vector{50, 40, 20, 20, 10});
    CHECK(game.Board->Properties()[1].MyName == best);

    game.Board->SetPlayerScore(100);
    CHECK(game.Board->ProjectRank(game.Opened + 6 * BotHour) == 3);
    CHECK(game.Record.PlayerRank == 1);
    CHECK(game.Scores() == std::vector{100, 50, 40, 20, 20});

    game.PassDays(9);  // their clock stops after 20 hours
    game.Board->UpdateAIWhenDue();
    CHECK(game.Scores()[1] == 420);
}

TEST_CASE("a look ahead sees the rank that comes, however often the board is looked at until then") {
    BotBoard game;
    game.Tables.AIDataList = {Row(AIData{1, 5400, 4000, {10, 30}, {60, 40}, 5, 1})};
    game.Tables.AIGlobalList = {Row(AIGlobal{1, 5000, 2500, 40, 3000, 1800, 40, 2000, 1200})};
    game.Tables.AIPutList = {Put(1, 1, {}, {1}, {19})};
    int surprises = 0;
    std::set<int> ranks;
    for (int run = 0; run < 6; ++run) {
        game.Record.Clear();
        game.Opened = int64_t(Activity::Utils::GetServerTime());
        game.Begin();
        game.Board->AddScore(50 + 30 * run);
        int seen = game.Board->ProjectRank(game.Opened + 20 * BotHour);
        for (int look = 0; look < 8; ++look) {
            game.PassSeconds(3600 * (1 + look % 5) + 700 * run);
            if (look == 3) game.Begin();
            game.Board->UpdateAI();
        }
        surprises += game.Record.PlayerRank != seen;
        ranks.insert(seen);
    }
    CHECK(surprises == 0);
    CHECK(ranks.size() > 3);
}

TEST_CASE("rewards go by rank and by points") {
    BotBoard game;
    auto reward = [](int id, int group, int type, List<int> range) { return Row(RankReward{id, group, type, range}); };
    game.Tables.RankRewardList = {reward(1, 1, 1, {10, 4}), reward(2, 1, 1, {1, 2}), reward(3, 2, 1, {11, 20}),
                                  reward(4, 1, 2, {50})};
    game.Begin();
    auto idOf = [](const Row<RankReward>& row) { return row ? row->Id : 0; };
    const int cases[][3] = {{1, 2, 2}, {2, 2, 2}, {3, 0, 1}, {10, 1, 1}, {11, 0, 0}};
    for (auto [rank, shown, paid] : cases) {
        CHECK(idOf(game.Board->RewardCovering(rank)) == shown);
        CHECK(idOf(game.Board->FinalReward(rank)) == paid);
    }
    game.Board->SetPlayerScore(49);
    CHECK_FALSE(game.Board->CheckCanGetRewardByPoints());
    game.Board->AddScore(1);
    CHECK(game.Board->CheckCanGetRewardByPoints());
    game.Record.GetRewardPoints = 1;
    CHECK_FALSE(game.Board->CheckCanGetRewardByPoints());
}
