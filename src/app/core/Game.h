#pragma once
#include "app/core/SubSystemManager.h"
#include "app/states/FSM.h"
#include "app/states/SceneType.h"

namespace Framework {

// The running game: its subsystems, and what it is doing.
class Game {
public:
    Game();
    virtual ~Game();
    static Game& Instance();  // throws when none runs

    void Init();
    void Start() { _subSystems.Start(); }
    void Update(float seconds);
    void OnApplicationPause(bool paused) { _subSystems.OnApplicationPause(paused); }
    void Release() { _subSystems.Release(); }

    void ChangeState(FSMState<Game>* state, bool animate, Action onDone) {
        _fsm.ChangeState(state, animate, std::move(onDone));
    }
    bool IsInHome() const { return CurrentScene() == SceneType::Home; }
    bool IsInMap() const { return CurrentScene() == SceneType::Chapter; }
    virtual bool IsInTinyGame() const = 0;
    Delegate<SceneType()> CurrentScene;  // set by whoever changes the scenes

protected:
    virtual void InitSubSystems() = 0;
    SubSystemManager _subSystems;
    FSM<Game> _fsm;
};

}  // namespace Framework
