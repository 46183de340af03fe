#pragma once
#include "app/states/FsmStateMachine.h"

// The map of a world, which is fetched first when it isn't here. Its arguments are the world, and the hotel to look at.
class SceneFsmChapter : public FsmState {
public:
    SceneFsmChapter() : FsmState(SceneType::Chapter) {}
    static void OpenWorldMap(int worldId, int chooseMapId, bool showArrive);
    static void OnWorldLoadingResult(bool success);  // takes the player home when it failed

private:
    void Enter(const Args& args) override;
    void Exit() override;
};
