#pragma once
#include "app/core/Game.h"
#include "app/states/FSM.h"
#include "config/home_tables/HomeTables.h"
#include "engine/core/Singleton.h"

// What the game is doing around its levels.
namespace Gameplay::GameState {

using GameState = Framework::FSMState<Framework::Game>;

// At home, with its room built: the decoration window stands over it. The room's manager enters this state, the home
// scene leaves it.
class StateInHome : public GameState, public Singleton<StateInHome> {
public:
    bool CGVideoPlay = false;  // a cut-scene has just played its own music

    void Enter(Framework::Game& game) override;
    void Exit(Framework::Game& game) override;
    void PlayMapBgMusic(const TableRoom& room);
};

class StateLoading : public GameState, public Singleton<StateLoading> {
public:
    void Enter(Framework::Game&) override {}
    void Exit(Framework::Game&) override {}
};

class StateLogin : public GameState, public Singleton<StateLogin> {
public:
    void Enter(Framework::Game& game) override;
    void Exit(Framework::Game&) override {}
};

// A mini-game: it takes several fingers and shows a little more than other windows.
class StateTinyGame : public GameState, public Singleton<StateTinyGame> {
public:
    void Enter(Framework::Game& game) override;
    void Exit(Framework::Game& game) override;
};

}  // namespace Gameplay::GameState
