#pragma once
#include "save/StorageContainers.h"

// One pool.
struct StorageFishPool : StorageBase {
    Saved<int> State{this, "state"};  // 0 locked, 1 unlocked
    Saved<bool> RedMark{this, "redMark"};
};

// One fish that the player owns.
struct StorageFish : StorageBase {
    Saved<int> FishId{this, "fishId"};                    // its kind
    Saved<std::string> DisplayName{this, "displayName"};  // unused
    Saved<int> PoolId{this, "poolId"};                    // 0: in the bag
};

// One decoration that the player owns.
struct StorageDeco : StorageBase {
    Saved<int> DecoId{this, "decoId"};  // its kind
    Saved<int> PoolId{this, "poolId"};  // 0: in the bag
    Saved<float> Scale{this, "scale"};
    Saved<bool> Flip{this, "flip"};
    Saved<float> PosX{this, "posX"};
    Saved<float> PosY{this, "posY"};
};

// Fish or decorations that wait to be placed.
struct StorageFishPoolPendingItem : StorageBase {
    Saved<int> Id{this, "id"};
    Saved<int> Count{this, "count"};
    Saved<bool> ShowedInMain{this, "showedInMain"};
};

// The aquarium.
struct StorageFishMain : StorageBase {
    static constexpr const char* TypeName = "StorageFishMain";

    StorageDictionary<int, StorageFishPool> PoolDic{this, "poolDic"};    // by pool
    StorageDictionary<int, StorageFish> FishDic{this, "fishDic"};        // by number
    StorageDictionary<int, StorageDeco> DecoDic{this, "decoDic"};        // by number
    Saved<int> UserSelectFishPool{this, "userSelectFishPool"};           // 0: none yet
    Saved<bool> UnlockNextFishPoolMark{this, "unlockNextFishPoolMark"};  // unused
    StorageList<StorageFishPoolPendingItem> PendingItems{this, "pendingItems"};
    StorageDictionary<int, bool> RewardDic{this, "rewardDic"};  // claimed
    Saved<int> ViewedRewardProgress{this, "viewedRewardProgress"};
    StorageDictionary<int, bool> NewItems{this, "newItems"};  // marked as new
};
