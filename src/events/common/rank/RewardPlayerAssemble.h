#pragma once
#include "engine/data/List.h"
#include "engine/scene/Routine.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"

// One reward to present, and the chest that it comes in.
struct RewardPlayableInfo {
    int RewardId = 0, RewardCount = 0;
    ChestType Chest = ChestType::Green;
    bool IsPlayed = false;  // it is never presented again
};

// Presents what the player has been granted already: a chest for each colour, the finest first, each until it is
// closed.
//   co_await RewardPlayerAssemble::PlayReward(wallet.AddItemsWithExchangeable(ids, counts, reason));
class RewardPlayerAssemble {
public:
    static Routine PlayReward(Rows<RewardPlayableInfo> rewards);
    static Routine PlayReward(const Rewards::Items& items, ChestType chest = ChestType::Green);
};
