#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "whole/Visitor.h"

// Does whatever a finger, a key or the world outside can do to the game, in any order and without waiting for anything.
// It is curious: of the controls within reach it mostly takes those that it has pressed least.
class Monkey {
public:
    Monkey(TestGame& game, Visitor& notes, uint64_t seed) : _game(game), _notes(notes), _draws(seed) {}

    void Romp(double seconds);  // afterwards no finger is down and the network is there
    bool DoesScreenTakeInput() const;

private:
    struct Move {
        int Weight;
        void (Monkey::*Make)();
    };
    static const Move Moves[];

    void MakeAMove();
    void Pause();

    void PressControl();
    void PressTwice();
    void PressTwoAtOnce();
    void PressAndHold();
    void TapAnywhere();
    void Drag();
    void Pinch();
    void TurnWheel();
    void PressBack();
    void Type();
    void Serve();

    void Resize();
    void LoseFocus();
    void Minimise();
    void SwitchNetwork();
    void JumpClock();
    void StartAgain();

    Vec2 AnyPoint();
    Vec2 ChooseControl(const std::string& deed);  // any point when there is none
    void Slide(int finger, Vec2 from, Vec2 to, int frames);
    bool Chance(float share) { return _draws.Unit() < share; }
    template <class T, size_t Count>
    const T& OneOf(const T (&choices)[Count]) {
        return choices[_draws.Range(0, int(Count))];
    }

    TestGame& _game;
    Visitor& _notes;
    Random _draws;
    std::map<std::string, int> _presses;  // by the control's path
    double _secondsOfEarlierStarts = 0;
};
