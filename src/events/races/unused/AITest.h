#pragma once
#include "engine/ui/Graphic.h"
#include "events/races/opponents/RaceAISystem.h"

// Test scenes for opponents and their timers.
namespace Tamberlo::AI {

// Logs a line each second, until the space key.
class TimerTest : public Component {
    void OnStart() override;
    void OnFrame() override;

    TimerPtr _timer;
};

// A race of its own, with the numbers that the scene gives it. The space key ends it.
class AITest : public Component {
public:
    struct UIAIElement {
        Ref<Label> txtName, txtRank, txtCompleteCount, txtCompletionCount, txtInterval, txtRate;
    };

    int PlayerCompeleteCount = 0;
    bool FirstlyRace = false;
    std::array<bool, Race::BuffKinds> RaceCompleteBuffState{};  // what the player has done
    Race::RaceAIGlobal AiGlobal;
    std::vector<Race::RaceAIData> AiDatas;
    std::vector<int> ListAICreate;  // places in AiDatas
    int PlayerRank = 0;
    std::vector<UIAIElement> UIAIElements;  // a row for each opponent

    void OnPlayerComplete();

private:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void SetPlayerBuffBehavior();
    void Rank();

    std::shared_ptr<Race::RaceAISystem> _system;
    Race::RaceAIRuntimeProperty _player;
};

}  // namespace Tamberlo::AI
