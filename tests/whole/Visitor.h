#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "TestGame.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "guide/Learner.h"

// Gets home from anywhere with the pointer alone: follows guides, plays a level that runs, and closes whatever is in
// the way. It knows no window. Of the buttons that a finger reaches it presses what reads like a way out, then like a
// way on, then taps the screen, then tries the others.
//
//   TestGame game({.IsAsShipped = true});
//   Visitor visitor(game);
//   INFO(visitor.LastSteps());
//   visitor.GoHome();
class Visitor {
public:
    explicit Visitor(TestGame& game) : _game(game), _learner(game) {}

    void GoHome();            // fails the test when it finds no way
    bool IsHomeFree() const;  // the play button takes a click, and nothing waits to come up
    static bool IsLevelRunning();
    bool Press(std::string_view path, double seconds = 0);  // false when it can't be clicked by then
    bool PressInList(std::string_view path);                // turns the wheel until it is in sight

    void Wait(double seconds);
    bool FollowGuide();  // one step; false when none waits

    void Note(const std::string& step);
    std::string LastSteps() const;
    void GiveUp(const std::string& why = "no way leads home");  // fails the test, with a picture

    bool QuitsLevels = false;        // in place of playing them
    std::function<void()> OnAction;  // it has pressed a button, followed a step of a guide, or begins to serve

    int LevelsPlayed = 0;  // to their end, won or not

    // The guides that it has met, each with the level before which the player stood at the first time.
    std::map<HotelWorldGuideStepEnum, int> WorldGuides;
    std::map<int, int> LevelGuides;

protected:
    bool PlayLevel();  // false when none runs

private:
    // A place to tap. The least rank goes first; it grows with each try.
    struct Way {
        std::string Name;
        Vec2 Point;
        int Rank = 0;
    };

    bool ShieldTheDog();
    bool TryAWay();
    std::vector<Way> Ways() const;

    TestGame& _game;
    Learner _learner;
    std::map<std::string, int> _tries;  // on this way home
    std::deque<std::string> _steps;
};
