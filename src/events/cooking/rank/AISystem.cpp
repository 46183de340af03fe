#include "events/cooking/rank/AISystem.h"

#include "app/core/DebugUtil.h"
#include "app/util/RandomUtil.h"

namespace Rank {

constexpr int WholeRate = 10'000;
constexpr int64_t SecondMs = 1000, MinuteMs = 60 * SecondMs;

static int ShareOf(int base, int rate) { return int(float(rate) / float(WholeRate) * float(base)); }

AIBehavior::AIBehavior(int globalId, Row<AIData> kind, Row<AIGlobal> adjustments)
    : RuntimeProoerty{.GlobalID = globalId, .Config = std::move(kind)}, _adjustments(std::move(adjustments)) {}

void AIBehavior::UpdateBuff(const AIFGlobalProperty& shared) {
    const AIData& kind = *RuntimeProoerty.Config;
    const AIGlobal& adjust = *_adjustments;
    int interval = kind.Interval, rate = kind.CompleteRate, lead = RuntimeProoerty.MyScore - shared.PlayerScore;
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

// A long absence is played in pieces as long as a refresh, so that the pace changes as it would have.
void AIBehavior::UpdateBehavior(const AIFGlobalProperty& shared, int64_t now) {
    AIRuntimeProperty& bot = RuntimeProoerty;
    UpdateBuff(shared);
    if (bot.LastTime == 0) bot.LastTime = now - bot.CompletionInterval * SecondMs;  // a new one has an attempt at once
    int64_t step = shared.RefreshTime * MinuteMs;
    while (step > 0 && now - bot.LastTime >= step) RunAddScore(shared, step);
    RunAddScore(shared, now - bot.LastTime);
}

void AIBehavior::RunAddScore(const AIFGlobalProperty& shared, int64_t addTime) {
    AIRuntimeProperty& bot = RuntimeProoerty;
    bot.LastTime += addTime;
    bot.AccumulateInterval += addTime;
    int64_t interval = bot.CompletionInterval * SecondMs;
    while (interval > 0 && bot.AccumulateInterval >= interval) {
        bot.AccumulateInterval -= interval;
        if (Attempt()) AddScore();
        UpdateBuff(shared);
    }
}

bool AIBehavior::Attempt() {
    int number = ++RuntimeProoerty.CompletionIntervalCount, sureEvery = RuntimeProoerty.Config->CompleteInterval;
    if (sureEvery != 0 && number % sureEvery == 0) return true;
    return Random::Instance().Range(0, WholeRate) < RuntimeProoerty.CompleteRate;
}

void AIBehavior::AddScore() {
    const AIData& kind = *RuntimeProoerty.Config;
    if (kind.ScoreWeight.empty()) return Ferrunkit::DebugUtil::LogError("the bots of kind {0} have no weights", kind.Id);
    RandomUtil places;
    for (size_t i = 0; i < kind.ScoreWeight.size(); ++i) places.AddRandomConfig({int(i), kind.ScoreWeight[i]});
    const auto* drawn = places.GetRandomValue();
    if (drawn && size_t(drawn->Id) < kind.ScoreRangle.size()) RuntimeProoerty.MyScore += kind.ScoreRangle[drawn->Id];
}

void AISystem::CreateAIBehavior(const Tamberlo::Config::Rank::RankConfigManager& tables,
                                const std::vector<int>& kindIds, int firstGlobalId) {
    int globalId = firstGlobalId;
    for (int kindId : kindIds) {
        Row<AIData> kind = tables.AIDataList.First(&AIData::Id, kindId);
        if (!kind) continue;
        Row<AIGlobal> adjustments = tables.AIGlobalList.First(&AIGlobal::Id, kind->GlobalId);
        AiBehaviors.emplace_back(globalId++, kind, adjustments ? adjustments : tables.AIGlobalList.front());
    }
}

void AISystem::UpdateAI(int64_t now) {
    for (AIBehavior& bot : AiBehaviors) bot.UpdateBehavior(AIGlobalProperty, now);
}

}  // namespace Rank
