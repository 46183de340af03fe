#pragma once
#include "save/StorageContainers.h"

// A chain of bundles that are offered one after the other.
struct StorageSpecialOfferChainData : StorageBase {
    Saved<int> Index{this, "index"};
    Saved<bool> IsBuy{this, "isBuy"};
    Saved<int64_t> StartTime{this, "startTime", DeviceSince};  // ms
    Saved<int64_t> BuyTime{this, "buyTime", DeviceSince};      // ms
    Saved<int> ChainId{this, "chainId"};
    Saved<int> CurrentBundleId{this, "currentBundleId"};                   // 0: none on offer
    Saved<int64_t> BundleStartTime{this, "bundleStartTime", DeviceSince};  // ms
    Saved<int> FailedReason{this, "failedReason"};                         // of the level that brought the bundle
};

// The offers of one type.
struct StorageSpecialOfferTypeData : StorageBase {
    Saved<int> GroupId{this, "groupId"};
    Saved<int> Type{this, "type"};
    Saved<bool> IsFrozen{this, "isFrozen"};
    Saved<int64_t> StartFrozenTime{this, "startFrozenTime", DeviceSince};  // ms; 0: not frozen
    StorageList<StorageSpecialOfferChainData> Chains{this, "chains"};
    StorageDictionary<int, StorageSpecialOfferChainData> ChainLogs{this,
                                                                   "chainLogs"};  // all that ever started, by chain
};

// Unused.
struct StorageSpecialOffer : StorageBase {
    Saved<int> Level{this, "level"};
    Saved<int64_t> BeginTime{this, "beginTime", DeviceSince};
    StorageDictionary<int, int> MapOpenRecord{this, "mapOpenRecord"};
};

// What was bought today of one shop item.
struct StorageStoreItem : StorageBase {
    Saved<int64_t> BuyTime{this, "buyTime", DeviceSince};  // ms
    Saved<int> BuyCount{this, "buyCount"};
};

// One sale of a shop item.
struct StorageStoreSaleItem : StorageBase {
    Saved<int> BuyCount{this, "buyCount"};
    Saved<bool> IsClaimCard{this, "isClaimCard"};
    Saved<int> Needed{this, "needed"};                       // so many purchases earn
    Saved<int> FreeCount{this, "freeCount"};                 // so many more
    Saved<uint64_t> EndTime{this, "endTime", DeviceUntil};   // ms
    Saved<bool> IsIgnoreOpenType{this, "isIgnoreOpenType"};  // unused
    Saved<int> SpinRewardId{this, "spinRewardId"};           // unused
};

// The sales of one shop item.
struct StorageStoreSale : StorageBase {
    StorageDictionary<std::string, StorageStoreSaleItem> BuyInfo{this, "buyInfo"};  // by sale
};

// The diamond gift that is offered after a level.
struct StorageDiamondPack : StorageBase {
    Saved<uint64_t> LastTriggerTime{this, "lastTriggerTime", ServerSince};  // ms
    Saved<bool> BuyFlag{this, "buyFlag"};
    Saved<int> ControlID{this, "controlID"};          // 0 or less: none
    StorageList<int> TriggerMap{this, "triggerMap"};  // maps on which it was shown
};

// The weekly, monthly and permanent cards, and the free gift. Times are ms.
struct StorageEventPrivilegeCard : StorageBase {
    Saved<uint64_t> TaskPopTime{this, "taskPopTime", ServerSince};
    Saved<uint64_t> MonthlyCardBuyTime{this, "monthlyCardBuyTime", ServerSince};
    Saved<uint64_t> MonthlyCardRewardTime{this, "monthlyCardRewardTime", ServerSince};
    Saved<uint64_t> PermanentCardBuyTime{this, "permanentCardBuyTime", ServerSince};
    Saved<uint64_t> PermanentCardRewardTime{this, "permanentCardRewardTime", ServerSince};
    Saved<uint64_t> WeeklyCardBuyTime{this, "weeklyCardBuyTime", ServerSince};
    Saved<uint64_t> WeeklyCardRewardTime{this, "weeklyCardRewardTime", ServerSince};
    Saved<uint64_t> FreeGiftCardRewardTime{this, "freeGiftCardRewardTime", ServerSince};
    Saved<int> FreeGiftRewadIndex{this, "freeGiftRewadIndex"};
};

// The growth fund.
struct StorageGrowthFound : StorageBase {
    StorageDictionary<int, bool> GiftGetMap{this, "giftGetMap"};  // by reward
    Saved<bool> IsBuy{this, "isBuy"};
    Saved<int> ShowLevel{this, "showLevel"};                // the level when it was last shown
    Saved<uint64_t> BuyTime{this, "buyTime", ServerSince};  // ms
    Saved<int> OpenLevel{this, "openLevel"};                // the level when it was first considered
    Saved<bool> FirstShow{this, "firstShow"};
    Saved<bool> FirstOpen{this, "firstOpen"};
    Saved<uint64_t> OpenTime{this, "openTime", ServerSince};  // s
    Saved<bool> IsClosed{this, "isClosed"};  // its time is over, and what was reached has been sent home
};
