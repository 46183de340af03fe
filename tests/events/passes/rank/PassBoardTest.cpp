#include <algorithm>
#include <set>

#include "events/passes/rank/BoardGame.h"

using Numbers = BoardGame::Numbers;

TEST_CASE("rivals gain by their position, tick for tick, and who was first at a score stays ahead") {
    BoardGame game;
    auto& board = game.Board();
    game.BeginBoard({2, 5, 2}, {0, 1, 3, 0}, 600, 9);
    CHECK(game.Scores() == Numbers{2, 5, 2, 0});
    CHECK(game.Ranks() == Numbers{2, 1, 3, 4});

    struct Step {
        std::string What;
        int Seconds, Levels;
        Numbers Scores, Ranks;
    };
    const Step steps[] = {
        {"no tick yet; the player comes to a score later than two rivals", 400, 2, {2, 5, 2, 2}, {2, 1, 3, 4}},
        {"the rest of the countdown", 210, 0, {3, 5, 5, 2}, {3, 1, 2, 4}},
        {"the player takes a position, and nobody gains by it", 600, 2, {3, 5, 6, 4}, {4, 2, 1, 3}},
        {"two ticks at once, each by the positions before it", 1200, 0, {3, 7, 6, 4}, {4, 1, 2, 3}},
        {"nobody goes beyond the highest score", 6000, 10, {3, 9, 9, 9}, {4, 1, 2, 3}},
    };
    for (const Step& step : steps) {
        INFO(step.What);
        game.PassSeconds(step.Seconds);
        game.Climb(step.Levels);
        board.UpdateRankGame();
        CHECK(game.Scores() == step.Scores);
        CHECK(game.Ranks() == step.Ranks);
    }
}

TEST_CASE("points that bring a level move the board, and a restart finds the same rivals") {
    BoardGame game;
    auto names = [] {
        std::vector<std::string> all;
        for (const auto& entry : BoardGame::Board().Entries()) all.push_back(entry->PlayerName);
        return all;
    };
    game.PassDays(1);
    Numbers atFirst = game.Scores();
    game.BP().AddExp(game.BP().GetExpNeeded(0), true, true);
    game.Frames(3);
    CHECK(game.Board().GetUserScore() == 1);
    CHECK(game.Scores() != atFirst);

    Numbers scores = game.Scores();
    auto rivals = names();
    CHECK(std::set(rivals.begin(), rivals.end()).size() == 20);
    game.Restart();
    game.Resume();
    CHECK(game.Scores() == scores);
    CHECK(names() == rivals);
}

TEST_CASE("the shipped rivals spread out over the five days, and who finishes the pass beats them") {
    constexpr int Rounds = 100, HoursOfPlay = 120, CasualLevel = 20;
    BoardGame game;
    auto& board = game.Board();
    REQUIRE(board.RankMaxScore() == game.BP().LevelMax());
    int keenWins = 0, casualWins = 0, casualAmongTen = 0, lastOnesFarBehind = 0;
    for (int round = 0; round < Rounds; ++round) {
        REQUIRE(game.Pass().Debug_Clear() == "ok");
        REQUIRE(board.Debug_RankForceUpdate(HoursOfPlay) == "ok");
        Numbers scores = game.Scores();
        scores.pop_back();
        std::ranges::sort(scores, std::greater());
        keenWins += scores[0] < board.RankMaxScore();
        casualWins += scores[0] < CasualLevel;
        casualAmongTen += scores[9] < CasualLevel;
        lastOnesFarBehind += scores.back() < 10;
    }
    CHECK(keenWins > 90);
    CHECK(casualWins < 10);
    CHECK(casualAmongTen > 90);
    CHECK(lastOnesFarBehind > 90);
}

TEST_CASE("the rivals stop when play is over, and then the rank pays once") {
    BoardGame game;
    auto& board = game.Board();
    game.Pass().Join();
    game.Climb(board.RankMaxScore() - 1);
    board.UpdateRankGame();
    CHECK(board.GainRankReward().empty());

    game.ToRewardTime();
    board.UpdateRankGame();
    Numbers scores = game.Scores();
    game.PassSeconds(20 * 3600);
    board.UpdateRankGame();
    CHECK(game.Scores() == scores);
    REQUIRE(board.GetUserRank() == 1);

    int diamonds = game.Owned(game.Diamonds);
    CHECK(board.GainRankReward().size() == 3);
    game.Restart();
    game.Resume();
    CHECK(game.Board().GainRankReward().empty());
    CHECK(game.Owned(game.Diamonds) == diamonds + 100);
}

TEST_CASE("home owes the prize of the rank that the board has come to") {
    BoardGame game;
    auto& board = game.Board();
    game.BeginBoard({0, 0, 0, 0}, {0, 0, 0, 0, 0});
    game.Pass().Join();
    game.Climb(3);
    auto owes = [&](int rank) {
        return board.Owes()->Items.front().Count == board.GetRankRewardInfo(rank)->RewardCounts[0];
    };
    CHECK(owes(1));
    for (const auto& rival : board.Entries()) {
        if (rival->PlayerScore == 0) rival->PlayerScore = 9;  // they had more luck than could be told
    }
    game.ToRewardTime();
    board.UpdateRankGame();
    REQUIRE(board.GetUserRank() == 5);
    CHECK(owes(5));
}

TEST_CASE("a range of ranks ends before its second number, and a rank outside of all has no reward") {
    BoardGame game;
    auto& board = game.Board();
    for (auto [rank, box] : {std::pair{1, 3}, {2, 2}, {3, 2}, {4, 1}, {10, 1}, {11, 0}, {20, 0}}) {
        CHECK(board.GetRankRewardInfo(rank)->BoxType == box);
    }
    game.BeginBoard(Numbers(20, 5), Numbers(21, 0), 60, 5);
    game.Climb(5);
    board.UpdateRankGame();
    CHECK(board.GetUserRank() == 21);
    CHECK_FALSE(board.CanGainRankRewards());
}

TEST_CASE("odd tables for the board neither hang nor crash the game") {
    BoardGame game;
    for (const char* table : {"rankcore", "rankplsyerrandomnames"}) CHECK_THROWS(game.GiveTables({{table, "[]"}}));
    CHECK_THROWS(game.GiveTables({{"ranktactics", R"([{"ScoreAdditions": [1], "ScoreAdditionWeight": [1, 1]}])"}}));
    CHECK_THROWS(game.GiveTables({{"rankrewards", R"([{"RankRange": [1]}])"}}));

    game.BeginBoard({3, 2}, {1}, 0);  // no interval, and no tactic for the second position
    game.ExpectError("Null tactics processIndex : 1");
    game.Board().Debug_RankForceUpdate(4);
    CHECK(game.Scores() == Numbers{7, 2, 0});
}
