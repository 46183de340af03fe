#pragma once
#include "app/core/Registered.h"
#include "engine/core/Delegate.h"

// Somebody who would lose something if the level ended now. Its window lets the player choose. Live events offer a
// QuitWarning; others have a row:
//   static const Registered<LossWarning> NAMELESS{{.OnQuit = 10, .OnDecline = 10, .Holds = &HasSteps, .Open = &Warn}};
struct LossWarning {
    int OnQuit = 0, OnDecline = 0;  // its turn when the level is quit, or the offer to go on declined; 0: none
    Delegate<bool()> Holds;
    Delegate<void(Action giveUp, Action goOn)> Open;

    static int Add(LossWarning warning);  // one that comes and goes; answers its number
    static void Remove(int number);

    // The first that holds, or null: LossWarning::First(&LossWarning::OnQuit).
    static const LossWarning* First(int LossWarning::* turn);
};
