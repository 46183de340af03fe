#pragma once
#include "app/core/Registered.h"
#include "engine/core/Delegate.h"

// A live event that would lose something if the level ended now. Its window lets the player choose:
//   static const Registered<LossWarning> NAMELESS{{.OnQuit = 10, .OnDecline = 10, .Holds = &HasSteps, .Open = &Warn}};
struct LossWarning {
    int OnQuit = 0, OnDecline = 0;  // its turn when the level is quit, or the offer to go on declined; 0: none
    bool (*Holds)() = nullptr;
    void (*Open)(Action giveUp, Action goOn) = nullptr;

    // The first that holds, or null: LossWarning::First(&LossWarning::OnQuit).
    static const LossWarning* First(int LossWarning::* turn);
};
