/*
 * Plays the bots of a board against the clock. AISystem makes them from table rows and hands the
 * shared facts and the time to each; a bot turns the time since its last turn into attempts, and a
 * successful attempt draws points by weight. Its pace is set anew before the first attempt and
 * after each one, because it depends on its lead over the player.
 */
#include "events/cooking/rank/AISystem.h"

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "player/wallet/ItemData.h"

namespace Rank {

constexpr int WholeRate = 10'000;
constexpr int64_t SecondMs = 1000;

// Cuts off fractions: 2,500 of 10,000 from a base of 30 is 7.5 and gives 7.
static int ShareOf(int base, int rate) { return int(float(rate) / float(WholeRate) * float(base)); }

AIBehavior::AIBehavior(int globalId, Row<AIData> kind, Row<AIGlobal> adjustments)
    : RuntimeProoerty{.GlobalID = globalId, .Config = std::move(kind)}, _adjustments(std::move(adjustments)) {}

void AIBehavior::UpdateBuff(const AIFGlobalProperty& shared) {
    const AIData& kind = *RuntimeProoerty.Config;
    const AIGlobal& adjust = *_adjustments;
    // Starts from the kind's own values rather than the bot's current ones, so repeated calls
    // don't pile up adjustments.
    int interval = kind.Interval, rate = kind.CompleteRate;
    int64_t lead = int64_t(RuntimeProoerty.MyScore) - shared.PlayerScore;
    if (shared.PlayerScore == 0) interval += ShareOf(kind.Interval, adjust.PlayNoScore);
    if (shared.FirstPlay) interval += ShareOf(kind.Interval, adjust.PlayFirst);
    if (lead >= adjust.ScoreHigher) {
        rate -= ShareOf(kind.CompleteRate, adjust.HigherRate);
        interval += adjust.HigherTime;
    }
    if (lead <= -adjust.ScoreLower) {
        rate += ShareOf(kind.CompleteRate, adjust.LowerRate);
        interval -= adjust.LowerTime;
    }
    RuntimeProoerty.CompletionInterval = interval;
    RuntimeProoerty.CompleteRate = rate;
}

void AIBehavior::UpdateBehavior(const AIFGlobalProperty& shared, int64_t now) {
    AIRuntimeProperty& bot = RuntimeProoerty;
    UpdateBuff(shared);
    // Setting the clock back by one interval makes the elapsed time exactly that interval, which
    // is enough for one attempt.
    if (bot.LastTime == 0) bot.LastTime = now - bot.CompletionInterval * SecondMs;  // a new one has an attempt at once
    RunAddScore(shared, now - bot.LastTime);
}

// Its pace changes with each attempt, not with each look: who looks rarely finds the same board.
void AIBehavior::RunAddScore(const AIFGlobalProperty& shared, int64_t addTime) {
    AIRuntimeProperty& bot = RuntimeProoerty;
    bot.LastTime += addTime;
    bot.AccumulateInterval += addTime;
    // The first test prevents an endless loop, as adjustments can bring the interval to 0 or
    // below. At a steady 60 seconds, 150 elapsed seconds give two attempts and leave 30 for the
    // next turn.
    while (bot.CompletionInterval > 0 && bot.AccumulateInterval >= bot.CompletionInterval * SecondMs) {
        bot.AccumulateInterval -= bot.CompletionInterval * SecondMs;
        Attempt(shared);
        UpdateBuff(shared);
    }
}

// Its luck is settled beforehand, so that a look ahead sees what will come.
void AIBehavior::Attempt(const AIFGlobalProperty& shared) {
    int number = ++RuntimeProoerty.CompletionIntervalCount, sureEvery = RuntimeProoerty.Config->CompleteInterval;
    // The seed depends only on the bot, the start of the run and the attempt's number. A bot put
    // back to its saved state therefore rolls the same again.
    Random dice((uint64_t(RuntimeProoerty.GlobalID) << 32) + uint64_t(shared.Opened) + uint64_t(number));
    bool isSure = sureEvery != 0 && number % sureEvery == 0;
    if (dice.Range(0, WholeRate) < RuntimeProoerty.CompleteRate || isSure) AddScore(dice.Next());
}

void AIBehavior::AddScore(uint64_t luck) {
    const AIData& kind = *RuntimeProoerty.Config;
    if (kind.ScoreWeight.empty())
        return Ferrunkit::DebugUtil::LogError("the bots of kind {0} have no weights", kind.Id);
    size_t drawn = size_t(Random(luck).PlaceByWeight(kind.ScoreWeight));
    // A weight without a matching score adds no points, though the attempt still counts.
    if (drawn < kind.ScoreRangle.size()) {
        RuntimeProoerty.MyScore = AddCapped(RuntimeProoerty.MyScore, kind.ScoreRangle[drawn]);
    }
}

void AISystem::CreateAIBehavior(const Tamberlo::Config::Rank::RankConfigManager& tables,
                                const std::vector<int>& kindIds, int firstGlobalId) {
    int globalId = firstGlobalId;
    for (int kindId : kindIds) {
        Row<AIData> kind = tables.AIDataList.First(&AIData::Id, kindId);
        if (!kind) continue;
        Row<AIGlobal> adjustments = tables.AIGlobalList.First(&AIGlobal::Id, kind->GlobalId);
        Ferrunkit::DebugUtil::Log("CreateAIBehavior  {0}", kindId);
        // The number rises only for kinds that were found, so unknown ids leave no gaps.
        AiBehaviors.emplace_back(globalId++, kind, adjustments ? adjustments : tables.AIGlobalList.front());
    }
}

void AISystem::UpdateAI(int64_t now) {
    for (AIBehavior& bot : AiBehaviors) bot.UpdateBehavior(AIGlobalProperty, now);
}

}  // namespace Rank
