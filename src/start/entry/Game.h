#pragma once
#include "app/core/FSM.h"
#include "app/core/SceneType.h"
#include "engine/scene/Component.h"
#include "start/entry/SubSystemManager.h"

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
    bool IsInTinyGame() const;
    Delegate<SceneType()> CurrentScene;  // set by whoever changes the scenes

protected:
    virtual void InitSubSystems() = 0;
    SubSystemManager _subSystems;

private:
    FSM<Game> _fsm;
};

}  // namespace Framework

// The hotel game with its subsystems in their order.
class MyGame : public Framework::Game {
public:
    static bool Has(std::string_view subSystem);  // one that isn't in its list is never made

private:
    void InitSubSystems() override;
};

namespace Gameplay {

// The root of the first scene: makes the game and tells it what happens to the application.
class MyMain : public Component {
public:
    // The answers to a phone's own question for a rating.
    void LaterOneDay();
    void LaterOneMonth();

private:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroy() override;

    std::unique_ptr<Framework::Game> _game;
};

}  // namespace Gameplay
