#pragma once
#include "save/StorageContainers.h"

// Times are in milliseconds unless a field says otherwise.

// One bank.
struct StorageActivityPiggyBankOneData : StorageBase {
    Saved<bool> CliamRewardData{this, "cliamRewardData"};  // unused
    Saved<int> DiamondData{this, "diamondData"};
    Saved<int> LastDiamondData{this, "lastDiamondData"};  // as last shown
    Saved<bool> OldManOpenState{this, "oldManOpenState"};
    Saved<int64_t> EndTimestamp{this, "endTimestamp", ServerUntil};
    Saved<bool> CallOldMan{this, "callOldMan"};  // unused
};

// A row of piggy banks; they are named by their configuration.
struct StorageActivityPiggyBank : StorageBase {
    Saved<std::string> NowDataId{this, "nowDataId"};  // the current one
    Saved<bool> IsOpenFirstOldMan{this, "isOpenFirstOldMan"};
    StorageDictionary<std::string, bool> OpenState{this, "openState"};
    StorageDictionary<std::string, StorageActivityPiggyBankOneData> AllPiggyBankData{this, "allPiggyBankData"};
    Saved<bool> IsFinishAll{this, "isFinishAll"};
};

// A gift that grows with each level passed.
struct StorageMagicGift : StorageBase {
    Saved<int> ProgressViewed{this, "progressViewed"};
    Saved<int> Progress{this, "progress"};
    Saved<bool> IsFinished{this, "isFinished"};
    Saved<bool> IsShown{this, "isShown"};
};

// A chain of gifts, in three events of which each reads it in its own way.
struct StorageStageGift : StorageBase {
    Saved<int> BoughtGiftIdMax{this, "boughtGiftIdMax"};
    Saved<bool> HasOpened{this, "hasOpened"};                                // unused
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", DeviceSince};  // ms; s in the bundle of four
    Saved<bool> IsAllBought{this, "isAllBought"};
    Saved<int> ReceivedGiftIdMax{this, "receivedGiftIdMax"};  // in the bundle of four: a bit for each gift received
};

// An outfit on offer.
struct StorageEventFashionGift : StorageBase {
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<int> GroupId{this, "groupId"};  // 0 not chosen yet, -1 none for this player
    Saved<bool> IsBuyed{this, "isBuyed"};
};
