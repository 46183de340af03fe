#pragma once
#include "config/events/EventTables.h"

// Events that count what players do in the hotels. Lists of items, counts and weights are read side by side.
namespace Tamberlo::Config {

// Boosters and currencies that players use up. Each item is a task in stages.
namespace EventConsume {

struct Base {
    std::string ResPath;
    std::string Atlas;
    int TaskCount = 0;  // tasks at the same time
    FIELDS(Base, ResPath, Atlas, TaskCount)
};

struct Reward {
    int Id = 0;
    int ItemID = 0;
    int Stage = 0;
    int Count = 0;  // used in all
    std::string Desc;
    List<int> RewardIds;
    List<int> RewardCounts;
    FIELDS(Reward, Id, ItemID, Stage, Count, Desc, RewardIds, RewardCounts)
};

template <class Self>
struct ConsumeTables : FeatureTables<Self> {
    Rows<Base> BaseList;
    Rows<Reward> RewardList;
    ConfigTables Tables() override { return {BaseList, RewardList}; }
};

}  // namespace EventConsume

namespace EventConsumeBooster {

struct EventConsumeBoosterConfigManager : EventConsume::ConsumeTables<EventConsumeBoosterConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventConsumeBooster/eventeventconsumebooster";
};

}  // namespace EventConsumeBooster

namespace EventConsumeCurrency {

struct EventConsumeCurrencyConfigManager : EventConsume::ConsumeTables<EventConsumeCurrencyConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventConsumeCurrency/eventeventconsumecurrency";
};

}  // namespace EventConsumeCurrency

// Levels won in a row, with golden orders on the way.
namespace WinStreak2 {

struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    int MaxWinLevelAmout = 0;  // more in a row don't count
    FIELDS(Base, Id, OpenType, OpenTypeParam, MaxWinLevelAmout)
};

// After so many levels. Without items it only brings golden orders.
struct Config {
    int Id = 0;
    int WinTimes = 0;
    List<int> Item;
    List<int> Count;
    int GoldOrder = 0;  // in the next level
    int ChestShow = 0;  // a look
    FIELDS(Config, Id, WinTimes, Item, Count, GoldOrder, ChestShow)
};

struct WinStreak2ConfigManager : FeatureTables<WinStreak2ConfigManager> {
    static constexpr const char* Path = "Configs/Events/WinStreak2/eventwinstreak2";
    Rows<Base> BaseList;
    Rows<Config> ConfigList;
    ConfigTables Tables() override { return {BaseList, ConfigList}; }
};

}  // namespace WinStreak2

// The same in rounds.
namespace WinStreakPlus {

struct Rewards {
    int Id = 0;
    int Round = 0;
    int WinTimes = 0;
    List<int> ItemId;  // none: a step without a reward
    List<int> ItemCount;
    List<int> ItemId2;  // what the reward is
    List<int> ItemCount2;
    int ChestShow = 0;
    int GoldOrder = 0;
    FIELDS(Rewards, Id, Round, WinTimes, ItemId, ItemCount, ItemId2, ItemCount2, ChestShow, GoldOrder)
};

struct WinStreakPlusConfigManager : FeatureTables<WinStreakPlusConfigManager> {
    static constexpr const char* Path = "Configs/Events/WinStreakPlus/eventwinstreakplus";
    Rows<Rewards> RewardsList;
    ConfigTables Tables() override { return {RewardsList}; }
};

}  // namespace WinStreakPlus

// Tiles to turn over for tokens.
namespace Thanksgiving {

struct Base {
    int Id = 0;
    int OpenDuration = 0;  // h from when the player first saw it
    std::string TokenName;
    int TokenID = 0;
    int TokenCost = 0;           // of a tile
    int MaxAdTimesIncrease = 0;  // adverts for each day until now
    int MaxTokenFromLevel = 0;   // in all
    int TokenFromAdOnce = 0;
    List<int> TokenFromLevel;  // by turns
    int PurchaseBundleLimit = 0;
    FIELDS(Base, Id, OpenDuration, TokenName, TokenID, TokenCost, MaxAdTimesIncrease, MaxTokenFromLevel,
           TokenFromAdOnce, TokenFromLevel, PurchaseBundleLimit)
};

struct Reward {
    int Id = 0;
    int Items = 0;
    int ItemsCount = 0;
    int Order = 0;      // of the tile that is turned over
    int ShowOrder = 0;  // its place in the list of all
    int IsBigReward = 0;
    FIELDS(Reward, Id, Items, ItemsCount, Order, ShowOrder, IsBigReward)
};

struct ThanksgivingConfigManager : FeatureTables<ThanksgivingConfigManager> {
    static constexpr const char* Path = "Configs/Events/Thanksgiving/eventthanksgiving";
    Rows<Base> BaseList;
    Rows<Reward> RewardList;
    ConfigTables Tables() override { return {BaseList, RewardList}; }
};

}  // namespace Thanksgiving

// A row of boxes with fish, for shells that levels bring.
namespace EventCollectFish {

struct Base {
    List<int> OpenTypeParam;
    std::string ResPath;
    std::string Atlas;
    int CurrencyTypeId = 0;  // the item that opens boxes
    int OrderCountMin = 0;   // orders of a level that bring some
    int OrderCountMax = 0;
    FIELDS(Base, OpenTypeParam, ResPath, Atlas, CurrencyTypeId, OrderCountMin, OrderCountMax)
};

struct Rewards {
    int Id = 0;
    int BoxIndex = 0;  // from 1
    int Round = 0;     // what it costs
    int BoxId = 0;
    FIELDS(Rewards, Id, BoxIndex, Round, BoxId)
};

// One of these is drawn.
struct Box {
    int BoxId = 0;
    List<int> Items;
    List<int> ItemsCount;
    List<int> ItemsRate;
    FIELDS(Box, BoxId, Items, ItemsCount, ItemsRate)
};

struct EventCollectFishConfigManager : FeatureTables<EventCollectFishConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventCollectFish/eventeventcollectfish";
    Rows<Base> BaseList;
    Rows<Rewards> RewardsList;
    Rows<Box> BoxList;
    ConfigTables Tables() override { return {BaseList, RewardsList, BoxList}; }
};

}  // namespace EventCollectFish

}  // namespace Tamberlo::Config
