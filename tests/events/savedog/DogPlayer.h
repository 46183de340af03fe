#pragma once
#include <map>
#include <vector>

#include "TestGame.h"

using Stroke = std::vector<Vec2>;  // corners, in units of the world

// For each of the dog's levels a line that wins, and one that comes to mind first.
struct StoredLines {
    Stroke Wins, Loses;
};
const std::map<int, StoredLines>& DogLines();

// Draws and waits as a player does, in the dog's level that is on the screen.
class DogPlayer {
public:
    explicit DogPlayer(TestGame& game) : _game(game) {}

    static bool CanDraw();
    void Enter(int levelId);          // from home, whether it is open or not
    void Retry(int levelId);          // whatever has come of the last attempt
    void Drag(const Stroke& stroke);  // a finger's width a frame, without lifting it
    void Lift();
    bool AwaitResult();  // true for a win
    bool Play(const Stroke& stroke);

private:
    TestGame& _game;
};
