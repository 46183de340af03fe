#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/events/CraftConfigs.h"

namespace Rank {

using Tamberlo::Config::Rank::AIData;
using Tamberlo::Config::Rank::AIGlobal;

// An entry of the board: a bot, or the player.
struct AIRuntimeProperty {
    int GlobalID = 0;    // 0: the player
    Row<AIData> Config;  // a bot's kind
    int MyRank = 1, MyScore = 0;
    std::string MyName;
    int MyPortrait = 0;

    int CompleteRate = 0;             // of an attempt, in 10,000
    int CompletionInterval = 0;       // seconds between two attempts
    int64_t AccumulateInterval = 0;   // milliseconds towards the next one
    int64_t LastTime = 0;             // on the bots' clock, up to which it has played; 0: it hasn't yet
    int CompletionIntervalCount = 0;  // attempts so far

    bool IsPlayer() const { return GlobalID == 0; }
};

// What all bots go by.
struct AIFGlobalProperty {
    int PlayerScore = 0;
    bool FirstPlay = false;
    int64_t Opened = 0;  // when the run began, on the bots' clock: the luck of all attempts goes by it
};

// A bot. It tries for points at intervals: less keenly while it is far ahead of the player, more so while far behind.
class AIBehavior {
public:
    AIBehavior(int globalId, Row<AIData> kind, Row<AIGlobal> adjustments);

    AIRuntimeProperty RuntimeProoerty;

    void UpdateBehavior(const AIFGlobalProperty& shared, int64_t now);  // plays all the time since its last turn
    void UpdateBuff(const AIFGlobalProperty& shared);                   // sets its pace

private:
    void RunAddScore(const AIFGlobalProperty& shared, int64_t addTime);
    void Attempt(const AIFGlobalProperty& shared);
    void AddScore(uint64_t luck);

    Row<AIGlobal> _adjustments;
};

// The bots of one board.
class AISystem {
public:
    std::vector<AIBehavior> AiBehaviors;  // in the order in which they were made
    AIFGlobalProperty AIGlobalProperty;

    // One for each id that names a kind, numbered from that number on.
    void CreateAIBehavior(const Tamberlo::Config::Rank::RankConfigManager& tables, const std::vector<int>& kindIds,
                          int firstGlobalId);
    void UpdateAI(int64_t now);
};

}  // namespace Rank
