#pragma once
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "whole/Curiosity.h"
#include "whole/Visitor.h"

// Does whatever a finger, a key or the world outside can do to the game, in any order and without waiting for anything.
// When it is curious it waits for the screen, follows guides, and heads for the controls that it has pressed least.
class Monkey {
public:
    Monkey(TestGame& game, Visitor& notes, uint64_t seed) : _game(game), _notes(notes), _draws(seed) {}

    enum Mood { Wild, Curious };
    enum Outcome { Win, Loss, Pausing };

    // Afterwards no finger is down and the network is there.
    void Romp(double seconds, Mood mood, const std::function<bool()>& until = nullptr);
    void GoToWork(Outcome outcome);  // from home through the next level, if nothing comes between
    void ComeBackAfter(int64_t seconds);
    bool DoesScreenTakeInput() const;

    bool KeepsToTheDay = false;  // the clock jumps by hours at most
    // While it holds, the monkey leaves its levels where some event would lose by that, or loses
    // them if only that warns.
    std::function<bool()> SeeksWarning = [] { return false; };

private:
    struct Move {
        int Weight[2];  // by mood
        void (Monkey::*Make)();
    };
    static const Move Moves[];

    void MakeAMove();
    void Pause();
    void Ponder();

    void PressControl();
    void PressTwice();
    void PressTwoAtOnce();
    void PressAndHold();
    void TapAnywhere();
    void Drag();
    void Pinch();
    void TurnWheel();
    void Scroll();
    void PressBack();
    void Type();

    void Serve();
    void SeeLevelThrough(Outcome outcome);
    bool UseSkill();  // these three are false when there is nothing to do
    bool Paint();
    bool ShieldTheDog();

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
    Mood _mood = Wild;
    Curiosity _curiosity;
    double _secondsOfEarlierStarts = 0;
};
