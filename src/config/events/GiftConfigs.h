#pragma once
#include "config/events/EventTables.h"
#include "config/hub/OfferModules.h"

// Events that give or sell chests, whose prices stand in the config modules. Lists of items and counts are read side by
// side; looks of chests are 0 green, 1 blue, 2 red and 3 purple.
namespace Tamberlo::Config {

// Three gifts, one after the other.
namespace EventCorsairGift {

using ConfigHub::StageGift::Reward, ConfigHub::StageGift::Base;

struct EventCorsairGiftConfigManager : FeatureTables<EventCorsairGiftConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventCorsairGift/eventeventcorsairgift";
    Rows<Reward> RewardList;
    Rows<Base> BaseList;
    ConfigTables Tables() override { return {RewardList, BaseList}; }
};

}  // namespace EventCorsairGift

// Outfits, portraits and a frame that belong together.
namespace EventFashionGift {

// One set, drawn for each player among those that are new to them. All are items.
struct Group {
    int Id = 0;
    int Fashion1 = 0;
    int Fashion2 = 0;
    int Portrait1 = 0;
    int Portrait2 = 0;
    int Frame = 0;
    FIELDS(Group, Id, Fashion1, Fashion2, Portrait1, Portrait2, Frame)
};

// What is sold of the set.
struct Gift {
    int Id = 0;
    int BundleGroup = 0;  // the GroupId in the config module
    bool Fashion1 = false;
    bool Fashion2 = false;
    bool Portrait1 = false;
    bool Portrait2 = false;
    bool Frame = false;
    List<int> OtherRewards;
    List<int> OtherRewardCounts;
    std::string GiftName;
    FIELDS(Gift, Id, BundleGroup, Fashion1, Fashion2, Portrait1, Portrait2, Frame, OtherRewards, OtherRewardCounts,
           GiftName)
};

struct EventFashionGiftConfigManager : FeatureTables<EventFashionGiftConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventFashionGift/eventeventfashiongift";
    Rows<Group> GroupList;
    Rows<Gift> GiftList;
    ConfigTables Tables() override { return {GroupList, GiftList}; }
};

}  // namespace EventFashionGift

// Gifts in a row, free ones among them.
namespace EventIndependenceDay {

struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    List<int> ValidUserGroup;  // for whom it is
    FIELDS(Base, Id, OpenType, OpenTypeParam, ValidUserGroup)
};

// At most 32 of them.
struct Gift {
    int Id = 0;
    List<int> Items;
    List<int> ItemsCount;
    int ChestLook = 0;
    bool NeedGetPreGift = false;
    int ShopID = 0;  // the product; below 0: free
    FIELDS(Gift, Id, Items, ItemsCount, ChestLook, NeedGetPreGift, ShopID)
};

struct EventIndependenceDayConfigManager : FeatureTables<EventIndependenceDayConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventIndependenceDay/eventeventindependenceday";
    Rows<Base> BaseList;
    Rows<Gift> GiftList;
    ConfigTables Tables() override { return {BaseList, GiftList}; }
};

}  // namespace EventIndependenceDay

// A gift that grows with the levels won.
namespace MagicGift {

struct Base {
    int Id = 0;
    int PassLevelCount = 0;  // from how many levels on
    FIELDS(Base, Id, PassLevelCount)
};

// In the order of the gift's levels.
struct Rewards {
    int Id = 0;
    int RewardGroupId = 0;  // that of the config module
    List<int> ItemId;
    List<int> ItemCount;
    std::string Discount;
    int ChestLook = 0;  // from 1
    FIELDS(Rewards, Id, RewardGroupId, ItemId, ItemCount, Discount, ChestLook)
};

struct MagicGiftConfigManager : FeatureTables<MagicGiftConfigManager> {
    static constexpr const char* Path = "Configs/Events/MagicGift/eventmagicgift";
    Rows<Base> BaseList;
    Rows<Rewards> RewardsList;
    ConfigTables Tables() override { return {BaseList, RewardsList}; }
};

}  // namespace MagicGift

// A reward after so many levels won.
namespace SimplePass {

struct Rewards {
    int Id = 0;
    int WinTimes = 0;
    List<int> ItemId;
    List<int> ItemCount;
    int ChestShow = 0;
    FIELDS(Rewards, Id, WinTimes, ItemId, ItemCount, ChestShow)
};

struct SimplePassConfigManager : FeatureTables<SimplePassConfigManager> {
    static constexpr const char* Path = "Configs/Events/SimplePass/eventsimplepass";
    Rows<Rewards> RewardsList;
    ConfigTables Tables() override { return {RewardsList}; }
};

}  // namespace SimplePass

}  // namespace Tamberlo::Config
