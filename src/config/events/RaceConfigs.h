#pragma once
#include "config/features/FeatureConfigManager.h"

// The tables of the two races. A score is levels won, or likes. Chances and changes of an interval are in 10,000ths.
namespace Tamberlo::Config {

// What the player has done that may slow the opponents down, or spur them on.
enum class RaceAIBuffType { USEITEM, BUFF, RLIFE, COMBOWIN, COUNT };

namespace Race {

struct SpeedRaceBase {
    int Id = 0;
    List<int> OpenType;  // 1: OpenTypeParam names the level that opens the race
    List<int> OpenTypeParam;
    List<int> LimitedMap;  // these four aren't read
    int QualifierTime = 0, AdvancedTime = 0;
    List<int> GoldConfig;
    std::string IconBronze, IconSilver, IconGold;
    FIELDS(SpeedRaceBase, Id, OpenType, OpenTypeParam, LimitedMap, QualifierTime, AdvancedTime, GoldConfig, IconBronze,
           IconSilver, IconGold)
};

// A chest that a type of race pays.
struct RaceChest {
    int ID = 0;
    int RaceType = 0;
    List<int> RewardIds, RewardNums;
    std::string BoxIcon;
    int RewardBoxType = 0;
};

struct RaceRewardConfig : RaceChest {
    int Rank = 0;
    std::string OssaAnimation;  // what staff does who holds this rank
    FIELDS(RaceRewardConfig, ID, Rank, RaceType, RewardIds, RewardNums, BoxIcon, RewardBoxType, OssaAnimation)
};

struct HalfRewardConfig : RaceChest {
    int Level = 0;  // the score that earns it
    FIELDS(HalfRewardConfig, ID, Level, RaceType, RewardIds, RewardNums, BoxIcon, RewardBoxType)
};

struct RaceAIGlobal {
    int ID = 0;
    int TotalCount = 0;                                         // the score that ends the race
    int CompletionBuff = 0, CompletionBuffTime = 0;             // added until the player scores; the time isn't read
    int FirstRacebuff = 0, FirstRacebuffTime = 0;               // added in the player's first race; nor is this one
    int FirstRankBuff = 0;                                      // taken off while the player leads
    int SubRank = 0, SubRankBuff = 0;                           // taken off for who is so many places behind the player
    int ItemBuffRate = 0, ItemBuffValue = 0, ItemBuffTime = 0;  // seconds; 0: for the rest of the race
    int StartBuffRate = 0, StartBuffValue = 0, StartBuffTime = 0;
    int RelifeBuffRate = 0, RelifeBuffValue = 0, RelifeBuffTime = 0;
    int ComboBuffRate = 0, ComboBuffValue = 0, ComboBuffTime = 0;
    FIELDS(RaceAIGlobal, ID, TotalCount, CompletionBuff, CompletionBuffTime, FirstRacebuff, FirstRacebuffTime,
           FirstRankBuff, SubRank, SubRankBuff, ItemBuffRate, ItemBuffValue, ItemBuffTime, StartBuffRate,
           StartBuffValue, StartBuffTime, RelifeBuffRate, RelifeBuffValue, RelifeBuffTime, ComboBuffRate,
           ComboBuffValue, ComboBuffTime)
};

// The pace of an opponent.
struct RaceAIData {
    int ID = 0;
    int Interval = 0;  // seconds between attempts
    int CompleteRate = 0;
    int CompleteInterval = 0;  // every so-manieth attempt succeeds for sure; 0: none does
    int SingleNumber = 0;      // the likes of a success
    FIELDS(RaceAIData, ID, Interval, CompleteRate, CompleteInterval, SingleNumber)
};

// A line-up. Each type of race has five ids, one for each situation of the player.
struct RaceAIPut {
    int ID = 0;
    int RaceType = 0;
    List<int> InputID;
    FIELDS(RaceAIPut, ID, RaceType, InputID)
};

struct AIRandomName {
    int ID = 0;
    std::string RandomName;
    std::string Face;  // of one who stands on a stage: skins of Figures/person
    FIELDS(AIRandomName, ID, RandomName, Face)
};

struct RaceTables : FeatureConfigManager {
    using FeatureConfigManager::FeatureConfigManager;
    ConfigTables Tables() override;

    Rows<SpeedRaceBase> SpeedRaceBaseList;
    Rows<RaceRewardConfig> RaceRewardConfigList;
    Rows<HalfRewardConfig> HalfRewardConfigList;
    Rows<RaceAIGlobal> RaceAIGlobalList;
    Rows<RaceAIData> RaceAIDataList;
    Rows<RaceAIPut> RaceAIPutList;
    Rows<AIRandomName> AIRandomNameList;
};

}  // namespace Race

namespace SpeedRace {
struct SpeedRaceConfigManager : Race::RaceTables, Singleton<SpeedRaceConfigManager> {
    SpeedRaceConfigManager() : RaceTables("Configs/Events/SpeedRace/eventspeedrace") {}
};
}  // namespace SpeedRace

namespace EventAmbassador {
struct EventAmbassadorConfigManager : Race::RaceTables, Singleton<EventAmbassadorConfigManager> {
    EventAmbassadorConfigManager() : RaceTables("Configs/Events/EventAmbassador/eventeventambassador") {}
};
}  // namespace EventAmbassador

}  // namespace Tamberlo::Config
