/*
 * Simulates the opponents of a race. On an update, each opponent's behaviour tree runs its buffs
 * down, works out its interval from them and the standings, and tries to score once it has waited
 * that long. An attempt calls back to the owner, which has RankWith sort everyone again. The trees
 * only read Global, which the system's methods fill with the player's score, rank and buffs, so a
 * change there reaches all opponents at their next update.
 */
#include "events/races/opponents/RaceAISystem.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "engine/data/Format.h"
#include "engine/scene/Clock.h"

namespace Race {

using namespace Tamberlo::AI;

constexpr int Whole = 10'000;  // of chances, and of an interval

// --- An opponent's tree ---------------------------------------------------------------------------------------------

namespace {

// An opponent, as the leaves of its tree see it.
struct RaceAIBehavior : IAIBehavior {
    RaceAIBehavior(RaceAIRuntimeProperty& me, const RaceAIFGlobalProperty& race, Action onAttempt);

    void UpdateBehavior() override {
        // Step needs the old Now, so it is taken before Now moves on.
        Step = Clock::Instance().Time() - Now;
        Now = Clock::Instance().Time();
        RootAI->Evaluate();
    }

    // Me and Global are references into the system, so a behaviour mustn't outlive the system or
    // its racer. ReleaseBehaviors therefore clears the behaviours first.
    RaceAIRuntimeProperty& Me;
    const RaceAIFGlobalProperty& Global;
    Action OnAttempt;
    float Now = Clock::Instance().Time(), Step = 0;  // since the last tick
    std::unique_ptr<BTNode> RootAI;
};

template <class Kind>
struct RaceLeaf : Kind {
    explicit RaceLeaf(RaceAIBehavior& behavior) : AI(behavior), Me(behavior.Me), Global(behavior.Global) {}
    RaceAIBehavior& AI;
    RaceAIRuntimeProperty& Me;
    const RaceAIFGlobalProperty& Global;
};

// It hasn't reached the goal.
struct RaceAICondition : RaceLeaf<BTCondition> {
    using RaceLeaf::RaceLeaf;
    bool Holds() const override { return Me.CompleteCount < Global.Rules.TotalCount; }
};

// Its buffs run down.
struct RaceAIBuffTimerTask : RaceLeaf<BTNode> {
    using RaceLeaf::RaceLeaf;
    BTNodeStates Run() override {
        for (size_t kind = 0; kind < BuffKinds; ++kind) {
            if (!Global.Buffs[kind].IsOn) continue;
            auto& mine = Me.Buffs[kind];
            // Checked before the seconds go down, so a buff with 0.5 s left still counts in this
            // update, even if the step is longer. A length of 0 keeps it active for as long as it
            // is on.
            mine.IsActive = Global.Buffs[kind].Seconds == 0 || mine.SecondsLeft > 0;
            if (mine.SecondsLeft > 0) mine.SecondsLeft -= AI.Step;
        }
        return SUCCESS;
    }
};

// Its interval follows buffs and standings, also in the middle of a wait.
struct RaceAIBuffTask : RaceLeaf<BTNode> {
    using RaceLeaf::RaceLeaf;
    BTNodeStates Run() override {
        constexpr int shortest = Whole / 10;
        const RaceAIGlobal& rules = Global.Rules;
        Me.RankBuff = Me.MyRanak - Global.PlayerRank >= rules.SubRank ? rules.SubRankBuff : 0;
        Me.PlayerFirstBuff = Global.PlayerRank == 1 ? rules.FirstRankBuff : 0;

        // Parts of Whole: with 1,000 and 500 taken off and 2,000 added, the length is 10,500, and
        // an interval of 60 s becomes 63 s. A negative Value shortens it; the floor of a tenth
        // keeps it at 6 s or more.
        int length = Whole - Me.RankBuff - Me.PlayerFirstBuff;
        if (Global.PlayerCompeleteCount == 0) length += rules.CompletionBuff;
        if (Global.FirstlyRace) length += rules.FirstRacebuff;
        for (size_t kind = 0; kind < BuffKinds; ++kind) {
            if (Me.Buffs[kind].IsActive) length += Global.Buffs[kind].Value;
        }
        Me.RuntimeCompletionInterval = float(Me.Pace.Interval) * float(std::max(length, shortest)) / Whole;
        return SUCCESS;
    }
};

// It has waited that long.
struct RaceProcessTask : RaceLeaf<BTNode> {
    using RaceLeaf::RaceLeaf;
    BTNodeStates Run() override {
        Me.CurentCompletionTime = AI.Now - Me.CompletionStartTime;
        if (Me.CurentCompletionTime < Me.RuntimeCompletionInterval) return FAILED;
        // The next wait starts now, not when this one was due, so a long pause between updates
        // brings one attempt and not several.
        Me.CompletionStartTime = AI.Now;
        Me.CurentCompletionTime = 0;
        return SUCCESS;
    }
};

// It tries to score.
struct RaceCompleteTask : RaceLeaf<BTNode> {
    using RaceLeaf::RaceLeaf;
    BTNodeStates Run() override {
        ++Me.CompletionCount;
        bool isLucky = AIProperty::RandomCheck(Me.Pace.CompleteRate, Whole);
        // The count already includes this attempt, so with a CompleteInterval of 4 the 4th and 8th
        // are sure to score. 0 means no sure ones, and the test keeps it out of the division.
        bool isSure = Me.Pace.CompleteInterval != 0 && Me.CompletionCount % Me.Pace.CompleteInterval == 0;
        if (isLucky || isSure) {
            Me.CompleteCount = std::min(Me.CompleteCount + Me.Pace.SingleNumber, Global.Rules.TotalCount);
            // Only a success moves the time; a failed attempt mustn't cost the opponent its place
            // among equal scores.
            Me.CompleteTime = AI.Now;
        }
        AI.OnAttempt();
        return SUCCESS;
    }
};

RaceAIBehavior::RaceAIBehavior(RaceAIRuntimeProperty& me, const RaceAIFGlobalProperty& race, Action onAttempt)
    : Me(me), Global(race), OnAttempt(std::move(onAttempt)) {
    // Built in the body, once Me and Global are bound, because the leaves copy these references.
    // The order matters: the timer sets IsActive for the buff task, whose interval the wait is
    // then measured against.
    RootAI = MakeTree<RaceAICondition, RaceAIBuffTimerTask, RaceAIBuffTask, RaceProcessTask, RaceCompleteTask>(*this);
}

}  // namespace

// --- All of them ----------------------------------------------------------------------------------------------------

RaceAIFGlobalProperty::RaceAIFGlobalProperty(const RaceAIGlobal& row)
    : Rules(row),
      Buffs{{{row.ItemBuffRate, row.ItemBuffValue, row.ItemBuffTime},
             {row.StartBuffRate, row.StartBuffValue, row.StartBuffTime},
             {row.RelifeBuffRate, row.RelifeBuffValue, row.RelifeBuffTime},
             {row.ComboBuffRate, row.ComboBuffValue, row.ComboBuffTime}}} {}

RaceAIRuntimeProperty& RaceAISystem::CreateAIBehavior(const RaceAIData& pace) {
    Ferrunkit::DebugUtil::Log("CreateAIBehavior  {0}", pace.ID);
    // The racer lives on the heap, so the references to it stay valid when the vector grows.
    RaceAIRuntimeProperty& racer = *_aiProperties.emplace_back(std::make_shared<RaceAIRuntimeProperty>());
    racer.GlobalID = AIManager::GetAIGID();
    racer.MyRanak = 1;
    racer.Pace = pace;
    racer.CompletionStartTime = Clock::Instance().Time();
    _aiBehaviors.push_back(std::make_unique<RaceAIBehavior>(racer, Global, _onAttempt));
    return racer;
}

void RaceAISystem::UpdateBehaviors() {
    for (const auto& behavior : _aiBehaviors) behavior->UpdateBehavior();
}

void RaceAISystem::ReleaseBehaviors() {
    _aiBehaviors.clear();
    _aiProperties.clear();
}

void RaceAISystem::RankWith(RaceAIRuntimeProperty& player) {
    std::vector<RaceAIRuntimeProperty*> order;
    for (const Racer& racer : _aiProperties) order.push_back(racer.get());
    order.push_back(&player);
    // Higher scores first, then earlier times: 7 points beat 5, and 5 reached at 30 s beat 5
    // reached at 40 s. If both are equal, opponents keep the order in which they were made, and
    // the player comes after them.
    std::ranges::stable_sort(order, {},
                             [](const auto* one) { return std::pair(-one->CompleteCount, one->CompleteTime); });
    for (size_t place = 0; place < order.size(); ++place) order[place]->MyRanak = int(place) + 1;
    Global.PlayerRank = player.MyRanak;
}

void RaceAISystem::SetPlayerCompeleteCount(int count) {
    Global.PlayerCompeleteCount = std::min(count, Global.Rules.TotalCount);
}

void RaceAISystem::SetPlayerBuffBehavior(RaceAIBuffType type) {
    Global.PreBuffType = type;
    Global.PreBuffProbility = Random::Instance().Range(0, Whole);
    // With a Rate of 2,500, draws up to 2,499 switch the buff on; a Rate of 0 never does. The draw
    // is kept for ToString either way.
    if (Global.PreBuffProbility < Global.Buffs.at(size_t(type)).Rate) SwitchOn(type);
}

void RaceAISystem::SetRealPlayerBuffBehavior(RaceAIBuffType type) {
    Global.PreBuffType = type;
    Global.PreBuffProbility = 0;
    SwitchOn(type);
}

void RaceAISystem::SwitchOn(RaceAIBuffType type) {
    auto& buff = Global.Buffs.at(size_t(type));
    buff.IsOn = true;
    // Switching on again refills the time and doesn't add to it: 10 s left of 60 become 60. An
    // opponent made later gets no seconds from this.
    for (const Racer& racer : _aiProperties) racer->Buffs[size_t(type)].SecondsLeft = float(buff.Seconds);
}

// --- For the cheat panel --------------------------------------------------------------------------------------------

static const char* TrueOrFalse(bool holds) { return holds ? "True" : "False"; }

std::string RaceAIFGlobalProperty::ToString() const {
    // Both lists are indexed by buff kind, so they must keep the order of RaceAIBuffType and grow
    // with it, as must Buffs in the constructor.
    static constexpr const char* states[] = {"使用物品buff状态", "战前buff状态", "重生buff状态", "连胜buff状态"};
    static constexpr const char* rolls[] = {"使用物品随机数", "战前buff随机数", "重生buff随机数", "连胜buff随机数"};
    std::string text = Format("第一次参加:  {0}\n", TrueOrFalse(FirstlyRace));
    for (size_t kind = 0; kind < BuffKinds; ++kind) {
        text += Format("{0}  {1}\n", states[kind], TrueOrFalse(Buffs[kind].IsOn));
    }
    return text + Format("上次buff事件  {0}  随机数 {1}\n", rolls[size_t(PreBuffType)], PreBuffProbility);
}

std::string RaceAIRuntimeProperty::ToString() const {
    using enum RaceAIBuffType;
    // Looks a buff up by its type, so the lines below needn't follow the order of the array.
    auto buff = [this](const char* line, RaceAIBuffType type) {
        return Format(line, TrueOrFalse(Buffs[size_t(type)].IsActive), int(Buffs[size_t(type)].SecondsLeft));
    };
    return Format("AI: {0} 名字: {1} AI配置ID: {2}\n", GlobalID, MyName, Pace.ID) +
           Format("通关次数: {0}    总计通关判定次数: {1}    实时通关加分的几率: {2}\n", CompleteCount, CompletionCount,
                  Pace.CompleteRate) +
           Format("实时加分间隔: {0}    当前关卡已经进行的时间: {1}\n", RuntimeCompletionInterval,
                  CurentCompletionTime) +
           buff("战前buff: {0}   时间: {1}S\n", BUFF) + buff("连胜buff: {0}    时间: {1}S\n", COMBOWIN) +
           buff("重生buff: {0}    时间: {1}S\n", RLIFE) + buff("使用道具buff: {0}    时间: {1}S\n", USEITEM) +
           Format("名次差buff: {0} %    玩家第一buff: {1}\n", RankBuff / 100, PlayerFirstBuff / 100) +
           "---------------------------\n";
}

}  // namespace Race
