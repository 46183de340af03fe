#pragma once
#include "config/events/EventTables.h"

// Events that lead along a track of steps.
namespace Tamberlo::Config {

// The egg hunt: a ticket opens an egg, and unless it is a dud, it leads a step on.
namespace Easter2022 {

// When an egg is a dud.
struct Base {
    int Id = 0;
    int FaildWeight = 0;     // percent
    int FaildCount = 0;      // never more in a row
    int WinCount = 0;        // never more others in a row
    int NoviceWinCount = 0;  // none among the first ones
    FIELDS(Base, Id, FaildWeight, FaildCount, WinCount, NoviceWinCount)
};

struct Tickets {
    int Id = 0;
    int Type = 0;         // 1 for an egg, 2 for another try
    int Price = 0;        // diamonds
    int BuyQuantity = 0;  // for that price
    int Cost = 0;         // of an egg
    int ItemId = 0;
    FIELDS(Tickets, Id, Type, Price, BuyQuantity, Cost, ItemId)
};

// A step, from 0 on. Those with items are chests, and what was found until there is safe.
struct Levels {
    int Id = 0;
    int Level = 0;
    int IdNormal = 0;  // pools of rewards
    int IdGold = 0;
    List<int> ItemId;
    List<int> ItemCount;
    int LevelBG = 0;
    int ChestShow = 0;  // a look
    FIELDS(Levels, Id, Level, IdNormal, IdGold, ItemId, ItemCount, LevelBG, ChestShow)
};

struct RewardPool {
    int Id = 0;
    int PoolId = 0;
    int ItemId = 0;
    int ItemCount = 0;
    int Weight = 0;
    FIELDS(RewardPool, Id, PoolId, ItemId, ItemCount, Weight)
};

struct EasterBundle {
    int Id = 0;
    int BundleId = 0;  // in the config module; they are sold in its order
    List<int> ItemId;
    List<int> ItemCount;
    std::string Discountstr;
    int Type = 0;  // 2: free
    FIELDS(EasterBundle, Id, BundleId, ItemId, ItemCount, Discountstr, Type)
};

using Events::Tutorial;

struct Easter2022ConfigManager : FeatureTables<Easter2022ConfigManager> {
    static constexpr const char* Path = "Configs/Events/Easter2022/eventeaster2022";
    Rows<Base> BaseList;
    Rows<Tickets> TicketsList;
    Rows<Levels> LevelsList;
    Rows<RewardPool> RewardPoolList;
    Rows<EasterBundle> EasterBundleList;
    Rows<Tutorial> TutorialList;
    ConfigTables Tables() override {
        return {BaseList, TicketsList, LevelsList, RewardPoolList, EasterBundleList, TutorialList};
    }
};

}  // namespace Easter2022

// A haunted hotel with a map of its own, where each node is a level.
namespace EventHalloween2022 {

struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    std::string ResPath;
    std::string Atlas;
    int MapId = 0;
    int TicketInterval = 0;  // progress that gives a ticket
    int AdBoxRefreshTime = 0;
    int MaxAdBoxCount = 0;       // boxes for adverts until there are new ones
    int PurchaseBundleId = 0;    // the GroupId in the config module
    int AutoPopLevelCount = 0;   // after so many levels of a day the map opens by itself
    int BuyTicketTimeLimit = 0;  // hours before the end; below 0: at any time
    FIELDS(Base, Id, OpenType, OpenTypeParam, ResPath, Atlas, MapId, TicketInterval, AdBoxRefreshTime, MaxAdBoxCount,
           PurchaseBundleId, AutoPopLevelCount, BuyTicketTimeLimit)
};

// What is in a box, by how many there were before. The last row that fits holds.
struct AdReward {
    int Id = 0;
    List<int> RewardTime;  // from which box on
    List<int> Item;
    List<int> ItemCount;
    List<int> ItemWeight;
    int ItemTime = 0;  // how many are drawn; 0: it holds all
    FIELDS(AdReward, Id, RewardTime, Item, ItemCount, ItemWeight, ItemTime)
};

// The price of a ticket, by how many were bought before. The last row that fits holds.
struct BuyTicket {
    int Id = 0;
    List<int> BuyTime;  // from which one on
    int Item = 0;
    int ItemCount = 0;
    FIELDS(BuyTicket, Id, BuyTime, Item, ItemCount)
};

struct Node {
    int Id = 0;
    int Index = 0;
    int LevelId = 0;
    int PortraiDirection = 0;
    int ItemFree = 0;
    int ItemCountFree = 0;
    int ItemGolden = 0;  // for those who bought the bundle
    int ItemCountGolden = 0;
    std::string SpecifiedIconGolden;  // none: that of the item
    std::string NotPayTip;
    std::string NotReachTip;
    FIELDS(Node, Id, Index, LevelId, PortraiDirection, ItemFree, ItemCountFree, ItemGolden, ItemCountGolden,
           SpecifiedIconGolden, NotPayTip, NotReachTip)
};

using Events::Tutorial;

struct EventHalloween2022ConfigManager : FeatureTables<EventHalloween2022ConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventHalloween2022/eventeventhalloween2022";
    Rows<Base> BaseList;
    Rows<Tutorial> TutorialList;
    Rows<AdReward> AdRewardList;
    Rows<BuyTicket> BuyTicketList;
    Rows<Node> NodeList;
    ConfigTables Tables() override { return {BaseList, TutorialList, AdRewardList, BuyTicketList, NodeList}; }
};

}  // namespace EventHalloween2022

// A path through a garden: a level won leads to the next node, one lost back to the first of the round.
namespace EventGarden {

struct Rewards {
    int Id = 0;
    int Round = 0;
    int NodeIndex = 0;
    int Chest = 0;      // 1: there is one, on the last node of the round
    int ChestShow = 0;  // its look
    List<int> ItemId;
    List<int> ItemCount;
    FIELDS(Rewards, Id, Round, NodeIndex, Chest, ChestShow, ItemId, ItemCount)
};

struct EventGardenConfigManager : FeatureTables<EventGardenConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventGarden/eventeventgarden";
    Rows<Rewards> RewardsList;
    ConfigTables Tables() override { return {RewardsList}; }
};

}  // namespace EventGarden

}  // namespace Tamberlo::Config
