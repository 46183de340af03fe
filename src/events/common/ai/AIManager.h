#pragma once
#include <memory>
#include <vector>

#include "app/core/Manager.h"
#include "app/timers/Timer.h"

namespace Tamberlo::AI {

// A group of simulated players who share their rules.
class BaseAISystem {
public:
    virtual ~BaseAISystem() = default;
    virtual void UpdateBehaviors() = 0;   // one tick for each, in the order in which they were made
    virtual void ReleaseBehaviors() = 0;  // the system isn't used afterwards
};

struct AIProperty {
    static bool RandomCheck(int checkvalue, int total);  // true in so many of so many cases
};

// Ticks the systems that it has been given, in game time and at most once a frame. A system may also do without it,
// and be ticked by its owner.
class AIManager : public Manager<AIManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.AI.AIManager";
    static constexpr float AIUPDATEFRAME = 30;  // ticks a second

    int AIGID = 100'000;     // the last number given to a simulated player
    bool DEBUGMODE = false;  // a test scene has brought its own opponents
    static int GetAIGID() { return ++Instance().AIGID; }

    void AddAISystem(std::shared_ptr<BaseAISystem> system) { _aiSystems.push_back(std::move(system)); }
    void ReleaseAISystem(const std::shared_ptr<BaseAISystem>& system);  // none: nothing happens
    void UpdateAISystem();

private:
    void OnEnable() override;
    void OnDisable() override;

    std::vector<std::shared_ptr<BaseAISystem>> _aiSystems;
    TimerPtr _updateTimer;
};

// A timer that ends with its owner.
TimerPtr AttachTimer(Object& owner, float duration, Action onComplete, TimerOptions options = {});

}  // namespace Tamberlo::AI
