#pragma once
#include "save/StorageContainers.h"

// Times are in milliseconds unless a field says otherwise.

// The egg hunt.
struct StorageEaster2022 : StorageBase {
    Saved<int> ProgressViewed{this, "progressViewed"};
    Saved<int> Progress{this, "progress"};
    StorageDictionary<int, int> CumulativeRewards{this, "cumulativeRewards"};  // not claimed yet, by item
    StorageList<int> NormalRewards{this, "normalRewards"};
    StorageList<int> GoldRewards{this, "goldRewards"};
    Saved<int> FaildCount{this, "faildCount"};  // a streak: failures above 0, wins below
    Saved<int> Tickets1Times{this, "tickets1Times"};
    Saved<int> Tickets2Times{this, "tickets2Times"};
    Saved<int> DiamondTimes{this, "diamondTimes"};
    Saved<bool> IsFaildView{this, "isFaildView"};
    Saved<bool> IsFaild{this, "isFaild"};
    Saved<bool> IsBreakOff{this, "isBreakOff"};
    Saved<int> BundleId{this, "bundleId"};  // place in the chain, from 1
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
};

// Nodes on a map, and tickets to play for them.
struct StorageEventHalloween2022 : StorageBase {
    Saved<int> Status{this, "status"};  // 0 free, 1 golden
    Saved<int> StatusViewed{this, "statusViewed"};
    Saved<int> Level{this, "level"};
    Saved<int> LevelViewed{this, "levelViewed"};
    StorageDictionary<int, int64_t> ClaimedNormal{this, "claimedNormal", ServerSince};  // when, by node
    StorageDictionary<int, int64_t> ClaimedGolden{this, "claimedGolden", ServerSince};  // when, by node
    Saved<int> TicketCount{this, "ticketCount"};
    Saved<int> TicketProgress{this, "ticketProgress"};
    Saved<int> BuyTicketTime{this, "buyTicketTime"};
    StorageList<int64_t> AdStatus{this, "adStatus", ServerSince};  // when today's boxes were claimed
    Saved<int> RewardedAds{this, "rewardedAds"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<int64_t> LastPassLevelPopTime{this, "lastPassLevelPopTime", ServerSince};
    Saved<int64_t> LastPurchasePopTime{this, "lastPurchasePopTime", ServerSince};
};

// Colouring pictures.
struct StorageEventColor : StorageBase {
    StorageDictionary<int, std::string> ColorLevelData{
        this, "colorLevelData"};                    // the regions painted, by picture, as a JSON array
    StorageList<int> GetReward{this, "getReward"};  // pictures
    Saved<int> DayWatchADcount{this, "dayWatchADcount"};
    StorageList<int> UnLockLevel{this, "unLockLevel"};                     // pictures
    Saved<int64_t> LastWatchADTime{this, "lastWatchADTime", ServerSince};  // s
    Saved<int> CurrentLevel{this, "currentLevel"};
    Saved<int> CurrentGroup{this, "currentGroup"};  // 0 not chosen yet, -1 over for good
    Saved<int> CoinCost{this, "coinCost"};          // place in the list of prices
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<int64_t> CurrentActivityStartTime{this, "currentActivityStartTime", ServerSince};
    Saved<int64_t> CurrentActivityEndTime{this, "currentActivityEndTime", ServerUntil};  // 0: the group runs
    Saved<bool> HasGetShareReward{this, "hasGetShareReward"};
};

// A path through a garden. A new one is set to 1 at its first node.
struct StorageEventGarden : StorageBase {
    Saved<int> CurRound{this, "curRound"};
    Saved<int> NodeViewed{this, "nodeViewed"};
    Saved<int> CurNode{this, "curNode"};  // from 1, over all rounds
    Saved<int> MaxNode{this, "maxNode"};
    Saved<int> LastGetRewardNode{this, "lastGetRewardNode"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<int64_t> LastHideEntranceRedPoint{this, "lastHideEntranceRedPoint", ServerSince};
};

// Boxes that fill with fish: one record for all runs of the event.
struct StorageEventCollectFish : StorageBase {
    Saved<int> CurBoxIndex{this, "curBoxIndex"};  // from 1
    Saved<int> LastGetBoxIndex{this, "lastGetBoxIndex"};
    Saved<int> ConutNodeViewed{this, "conutNodeViewed"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
};
