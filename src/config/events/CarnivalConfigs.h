#pragma once
#include "config/events/EventTables.h"

// The winter carnival: someone in red drops gifts in the hotels, and a tree grows with what they hold. Two values are a
// least and a most; shares are percent.
namespace Tamberlo::Config::ChristmasCarnival {

struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;              // levels won after the first count
    int OpenExchangeTreeLevel = 0;        // from which gifts can be exchanged
    int GetCharacterTreeLevel = 0;        // which brings the guest of the event
    int GuideLeftTimes = 0;               // visits that are sure to come at first
    int LevelBounusTimePercentage = 0;    // of visits that bring more
    int LevelContinuousNoBounusTime = 0;  // after so many without, one brings more for sure
    int LevelBounusTimeMust = 0;          // and so does this one of all visits
    List<int> GiftList;                   // dropped by turns
    FIELDS(Base, Id, OpenType, OpenTypeParam, OpenExchangeTreeLevel, GetCharacterTreeLevel, GuideLeftTimes,
           LevelBounusTimePercentage, LevelContinuousNoBounusTime, LevelBounusTimeMust, GiftList)
};

// By place: the first row is level 1.
struct TreeLevel {
    int Id = 0;
    int UnlockCostItem = 0;
    int UnlockCostCount = 0;
    List<int> RewardItems;  // and RewardCounts, for reaching the level
    List<int> RewardCounts;
    FIELDS(TreeLevel, Id, UnlockCostItem, UnlockCostCount, RewardItems, RewardCounts)
};

// How often a bundle of the config module can be bought.
struct BundleConfig {
    int Id = 0;           // of the bundle
    int Bundle = 0;       // the same
    int LimitType = 0;    // 1 once a day, 2 once
    bool Magnet = false;  // draws gifts to the player
    FIELDS(BundleConfig, Id, Bundle, LimitType, Magnet)
};

struct ExchangeData {
    int Id = 0;
    List<int> ItemsFrom;
    List<int> CountsFrom;
    int ItemsTo = 0;
    int CountsTo = 0;
    int ExchangeTimes = 0;  // during one event
    FIELDS(ExchangeData, Id, ItemsFrom, CountsFrom, ItemsTo, CountsTo, ExchangeTimes)
};

// When there is a visit, by how many levels were won today. The last row that fits holds.
struct SantaClausShow {
    int Id = 0;
    List<int> LevelTimes;  // how many
    int ShowPercentage = 0;
    List<int> GiftNumber;
    List<int> GiftNumberBonus;       // in visits that bring more
    int LevelContinuousNoSanta = 0;  // after so many levels without, one is sure
    int LevelContinuousSanta = 0;    // levels in a row with a visit
    FIELDS(SantaClausShow, Id, LevelTimes, ShowPercentage, GiftNumber, GiftNumberBonus, LevelContinuousNoSanta,
           LevelContinuousSanta)
};

struct GiftData {
    int Id = 0;
    int ItemId = 0;
    int LastTime = 0;  // how long it lies there
    FIELDS(GiftData, Id, ItemId, LastTime)
};

// Where gifts come down on a map; on others there is no visit.
struct LevelData {
    int Id = 0;
    int MapId = 0;
    List<int> Path;           // places where gifts fall
    List<int> EnterPathLeft;  // places to come and go by
    List<int> EnterPathRight;
    List<int> EnterTimeRange;  // s: at least, and below
    float SantaSpeed = 0;
    float SantaScale = 0;
    float GiftScale = 0;
    int MagnetRadius = 0;
    FIELDS(LevelData, Id, MapId, Path, EnterPathLeft, EnterPathRight, EnterTimeRange, SantaSpeed, SantaScale, GiftScale,
           MagnetRadius)
};

// A bubble that holds something for an advert; one is drawn.
struct AD {
    int Id = 0;
    int ItemId = 0;
    List<int> ItemNumber;  // at least, and below
    int FlyTime = 0;       // s
    int Cd = 0;            // s between two bubbles
    FIELDS(AD, Id, ItemId, ItemNumber, FlyTime, Cd)
};

struct ChristmasCarnivalConfigManager : FeatureTables<ChristmasCarnivalConfigManager> {
    static constexpr const char* Path = "Configs/Events/ChristmasCarnival/eventchristmascarnival";
    Rows<Base> BaseList;
    Rows<TreeLevel> TreeLevelList;
    Rows<BundleConfig> BundleConfigList;
    Rows<ExchangeData> ExchangeDataList;
    Rows<SantaClausShow> SantaClausShowList;
    Rows<GiftData> GiftDataList;
    Rows<LevelData> LevelDataList;
    Rows<AD> ADList;
    ConfigTables Tables() override {
        return {BaseList,           TreeLevelList, BundleConfigList, ExchangeDataList,
                SantaClausShowList, GiftDataList,  LevelDataList,    ADList};
    }
};

}  // namespace Tamberlo::Config::ChristmasCarnival
