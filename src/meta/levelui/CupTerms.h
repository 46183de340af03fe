#pragma once
#include "app/core/Registered.h"

// What the windows around a level show of the challenge cup, on one of its maps.
struct CupTerms {
    bool IsEnabled = false;
    int EntryFee = 0;       // in coins
    int TokenId = 158;      // the item that it pays
    int TokensWon = 0;      // in the level just played
    float VideoTokens = 0;  // on top of them, for a video

    static bool IsCupMap();
    static CupTerms Now();  // not enabled on other maps, and while no cup is held
    static void TellLevelEntered();
};

// The event that holds the cup says so from its own file.
struct CupHost {
    CupTerms (*Terms)();
    void (*OnLevelEntered)();  // any level, of the cup or not
};
