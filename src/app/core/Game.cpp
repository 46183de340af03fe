/*
 * Keeps the address of the game made last for Instance, and at each Update advances the subsystems
 * before the state machine.
 */
#include "app/core/Game.h"

namespace Framework {

static Game* s_game = nullptr;

Game::Game() : _fsm(*this) { s_game = this; }

Game::~Game() {
    if (s_game == this) s_game = nullptr;
}

Game& Game::Instance() {
    if (!s_game) throw MissingObject();
    return *s_game;
}

void Game::Init() { InitSubSystems(); }

void Game::Update(float seconds) {
    _subSystems.Update(seconds);
    _fsm.Update(seconds);
}

}  // namespace Framework
