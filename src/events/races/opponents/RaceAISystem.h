#pragma once
#include <array>
#include <string>

#include "config/events/RaceConfigs.h"
#include "events/common/ai/AIManager.h"
#include "events/common/ai/BehaviourTree.h"

namespace Race {

using namespace Tamberlo::Config::Race;
using Tamberlo::Config::RaceAIBuffType;

constexpr size_t BuffKinds = size_t(RaceAIBuffType::COUNT);

// What all opponents of a race go by.
struct RaceAIFGlobalProperty {
    struct Buff {
        int Rate = 0, Value = 0, Seconds = 0;  // 0 seconds: for the rest of the race
        bool IsOn = false;
    };

    explicit RaceAIFGlobalProperty(const RaceAIGlobal& row);
    std::string ToString() const;

    RaceAIGlobal Rules;
    std::array<Buff, BuffKinds> Buffs;
    int PlayerCompeleteCount = 0, PlayerRank = 0;
    bool FirstlyRace = false;
    RaceAIBuffType PreBuffType{};  // of the last roll for a buff
    int PreBuffProbility = 0;      // what that has drawn
};

// An opponent, or the player. Times are seconds of game time.
struct RaceAIRuntimeProperty {
    struct Buff {
        float SecondsLeft = 0;
        bool IsActive = false;
    };

    bool IsPlayer() const { return GlobalID == 0; }
    std::string ToString() const;

    int GlobalID = 0;
    std::string MyName, MyOssa;
    int MyHeadImage = 0;
    int MyRanak = 0;
    int CompleteCount = 0;      // the score
    int LastCompleteCount = 0;  // as the window has shown it last
    float CompleteTime = 0;     // of the last gain: it orders equal scores

    RaceAIData Pace;
    int CompletionCount = 0;                                                                 // attempts
    float CompletionStartTime = 0, CurentCompletionTime = 0, RuntimeCompletionInterval = 0;  // of the wait for the next
    std::array<Buff, BuffKinds> Buffs;
    int RankBuff = 0, PlayerFirstBuff = 0;  // as they were last taken off the interval
};

using Racer = std::shared_ptr<RaceAIRuntimeProperty>;  // windows may hold one beyond its race

// The opponents of one day's race. Each waits out an interval, which buffs and the standings stretch or shrink, and
// then tries to score.
class RaceAISystem : public Tamberlo::AI::BaseAISystem {
public:
    RaceAISystem(const RaceAIGlobal& row, Action onAttempt) : Global(row), _onAttempt(std::move(onAttempt)) {}

    RaceAIRuntimeProperty& CreateAIBehavior(const RaceAIData& pace);
    void UpdateBehaviors() override;
    void ReleaseBehaviors() override;
    const std::vector<Racer>& AIProperties() const { return _aiProperties; }  // in the order in which they were made

    void RankWith(RaceAIRuntimeProperty& player);  // of equal scores the earlier one is first
    void SetPlayerCompeleteCount(int count);
    void SetPlayerBuffBehavior(RaceAIBuffType type);      // switches it on by its chance
    void SetRealPlayerBuffBehavior(RaceAIBuffType type);  // for sure

    RaceAIFGlobalProperty Global;

private:
    void SwitchOn(RaceAIBuffType type);

    Action _onAttempt;  // whether it has succeeded or not
    std::vector<std::unique_ptr<Tamberlo::AI::IAIBehavior>> _aiBehaviors;
    std::vector<Racer> _aiProperties;
};

}  // namespace Race
