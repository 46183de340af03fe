#pragma once
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "app/core/Registered.h"
#include "app/states/FsmStateMachine.h"
#include "engine/core/Delegate.h"

// What hides the screen while the scene changes.
struct SceneCover {
    enum Kind { Normal, Black, Sakura };
    enum Stage { CoverScreen, StartOpen, End };

    Kind Type = Normal;
    Action OnCover, OnEnd;
    int BgMapId = -1;                   // whose pictures it shows; -1: those of the current map
    std::vector<std::string> Pictures;  // in place of the map's
};

// Knows which scene the game is in, and is the only way to another one. A change takes some frames, so it can be asked
// for anywhere.
//   SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Home});
// The arguments are the new scene's; Loading hands them on to the scene that its first one names.
class SceneFsm : public Manager<SceneFsm> {
public:
    static constexpr const char* TypeName = "SceneFsm";

    bool ClientInited = false;  // tables and models are loaded; set it to false before Loading to have them load anew

    void InitState();  // the game begins: with Loading, then Login
    void ChangeScene(SceneType type, Args args = {});
    void LoadAnew();  // tables and models, then the login
    void ChangeSceneWithEffect(SceneType type, SceneCover cover, Args args = {});
    void UpdateCurrFSM(float seconds) { _fsm.FsmUpdate(seconds); }

    SceneType GetCurrSceneType() const { return TypeOf(_fsm.GetCurrentState()); }
    SceneType GetPreSceneType() const { return TypeOf(_fsm.GetPreviousState()); }
    bool IsChanging() const { return _fsm.IsChanging(); }  // inside of an Exit or Enter

    SceneFsm();

private:
    static SceneType TypeOf(const FsmState* state) { return state ? state->Type : SceneType::Non; }
    FsmState* FindState(SceneType type) const;
    bool CanEnter(SceneType type, const Args& args) const;
    void OnCoverStage(SceneCover::Stage stage, SceneType type, const SceneCover& cover, const Args& args);
    Routine ChangeSceneNormal(SceneType type, Args args);
    Routine ChangeState(SceneType type, Args args);

    FsmStateMachine _fsm;
    std::vector<std::unique_ptr<FsmState>> _states;
};

struct SceneStateMaker {
    std::unique_ptr<FsmState> (*Make)();
};

// Offers a scene to the game. One line in the scene's own file:
//   static const OfferedScene<SceneFsmLogin> NAMELESS;
template <class T>
class OfferedScene : Registered<SceneStateMaker> {
public:
    OfferedScene() : Registered({[] { return std::unique_ptr<FsmState>(std::make_unique<T>()); }}) {}
};
