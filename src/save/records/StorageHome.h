#pragma once
#include "save/StorageContainers.h"

// One choice for a decoration node.
struct StorageItem : StorageBase {
    Saved<std::string> Id{this, "id"};
    Saved<int> Status{this, "status", SaveNow};  // -1 locked, 0 not bought, 1 pending, 2 received, 3 with a red dot
    Saved<bool> Locked{this, "locked", SaveNow};
    Saved<bool> NewStatus{this, "newStatus", SaveNow};
    Saved<uint64_t> PendingTime{this, "pendingTime", NoMoment, SaveNow};
};

// One decoration node of a room.
struct StorageNode : StorageBase {
    Saved<int64_t> Id{this, "id", NoMoment};
    Saved<int> Status{this, "status",
                      SaveNow};  // 0 locked, 1 unlocked, 2 owned, 3 an item purchased, 4 all items purchased
    Saved<std::string> SelectedItemId{this, "selectedItemId", SaveNow};
    StorageList<StorageItem> Items{this, "items", SaveNow};
    Saved<int> PurchasedOrder{this, "purchasedOrder", SaveNow};  // 0 for the first one bought
    Saved<int> EarnedExp{this, "earnedExp", SaveNow};
};

// One decoration room.
struct StorageRoom : StorageBase {
    Saved<int> Id{this, "id"};
    Saved<bool> Unlocked{this, "unlocked", SaveNow};
    Saved<int> Level{this, "level", SaveNow};                               // unused
    Saved<int> Xp{this, "xp", SaveNow};                                     // unused
    Saved<bool> AllInstalled{this, "allInstalled"};                         // unused
    StorageDictionary<int64_t, StorageNode> Nodes{this, "nodes", SaveNow};  // by node
    Saved<bool> AlreadyClean{this, "alreadyClean", SaveNow};
    Saved<uint32_t> EnterTime{this, "enterTime"};  // how many times
    Saved<bool> AlreadyUnlockDialogue{this, "alreadyUnlockDialogue"};
    Saved<int> PurchasedNodeCount{this, "purchasedNodeCount"};
    Saved<bool> AlreadyShare{this, "alreadyShare", SaveNow};
    Saved<bool> AlreadyComplete{this, "alreadyComplete"};
};

// The decorated home: where the player is, and all rooms.
struct StorageHome : StorageBase {
    static constexpr const char* TypeName = "StorageHome";

    Saved<int> CurrentChapter{this, "currentChapter"};
    Saved<int> CurrentRoom{this, "currentRoom"};
    Saved<int> CurrentMaxUnlockRoom{this, "currentMaxUnlockRoom", SaveNow};
    StorageDictionary<int, StorageRoom> Rooms{this, "rooms"};        // by room
    Saved<int> CurrentDayTaskId{this, "currentDayTaskId", SaveNow};  // unused
    Saved<int> VkCurrentChapter{this, "vkCurrentChapter", SaveNow};  // unused
    Saved<int> VkCurrentRoom{this, "vkCurrentRoom", SaveNow};        // unused
    Saved<std::string> VkOwnedRooms{this, "vkOwnedRooms", SaveNow};  // unused
    StorageList<int> ActivityRooms{this, "activityRooms"};           // unused
    Saved<int> CurrentChallengeCupRoom{this, "currentChallengeCupRoom"};
    Saved<int> CurrentMaxChallengeCupUnlockRoom{this, "currentMaxChallengeCupUnlockRoom", SaveNow};
};

// Part of the format, though no record holds it.
struct StorageHomeFreeData : StorageBase {
    Saved<int> CurrentStage{this, "currentStage", SaveNow};
    Saved<int> IsGetFreeEnergy{this, "isGetFreeEnergy", SaveNow};
};
