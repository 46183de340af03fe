#pragma once
#include "engine/data/Text.h"
#include "events/passes/PassGame.h"
#include "events/passes/rank/PassBoard.h"

// The Christmas pass with the board that is shipped, or with one whose rivals do as they are told.
struct BoardGame : PassGame {
    using Numbers = std::vector<int>;

    static Passes::PassBoard& Board() { return Pass().Board(); }

    // A rival for each of the first scores. Every so many seconds each gains what stands for its position.
    static void BeginBoard(const Numbers& firstScores, const Numbers& gains, int seconds = 60, int maxScore = 20) {
        std::string tactics;
        for (int type : {0, 1}) {
            const Numbers& amounts = type == 0 ? firstScores : gains;
            for (size_t covered = amounts.size(); covered > 0; --covered) {  // against their order
                tactics += tactics.empty() ? "[{" : ", {";
                tactics += Format(R"("Order": {0}, "Type": {1}, "CoverCount": {0}, "ScoreAdditions": [99, {2}], )"
                                  R"("ScoreAdditionWeight": [0, 1])",
                                  covered, type, amounts[covered - 1]);
                tactics += "}";
            }
        }
        std::string core = Format(R"("FakePlayerCount": {0}, "FakePlayerUpdateIntervalSec": {1}, "MaxScore": {2}, )"
                                  R"("FakePortrait": [3], "FakePortraitFrame": [1, 2, 3, 4])",
                                  firstScores.size(), seconds, maxScore);
        BeginWith({{"rankcore", "[{" + core + "}]"}, {"ranktactics", tactics + "]"}});
    }

    static void Climb(int levels) { BP().AddLevel(levels, false); }

    // Of all who play, in the order in which they have joined: the player is the last.
    static Numbers Scores() { return Column(&Passes::PassBoard::Entry::PlayerScore); }
    static Numbers Ranks() { return Column(&Passes::PassBoard::Entry::PlayerRank); }

private:
    static Numbers Column(Saved<int> Passes::PassBoard::Entry::* field) {
        Numbers numbers;
        for (const auto& entry : Board().Entries()) numbers.push_back((*entry).*field);
        return numbers;
    }
};
