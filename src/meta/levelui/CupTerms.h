#pragma once
#include "config/core/ItemIds.h"

// What the windows around a level show of the challenge cup, on one of its maps.
struct CupTerms {
    bool IsEnabled = false;
    int EntryFee = 0;                // in coins
    int TokenId = ItemId::CupToken;  // the item that it pays
    int TokensWon = 0;               // in the level just played
    float VideoTokens = 0;           // on top of them, for a video

    static bool IsCupMap();
    static CupTerms Now();  // not enabled on other maps, and until the player has come to the cup
};
