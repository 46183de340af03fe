#pragma once
#include "config/Tables.h"

// The level rush: a day, a kind of flower to collect. Its tables come with the event alone.
namespace Tamberlo::Config {

struct LevelRushConfig {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    List<int> LimitedMap;
    FIELDS(LevelRushConfig, Id, OpenType, OpenTypeParam, LimitedMap)
};

// One is drawn for each day.
struct LevelRushTaskConfig {
    int Id = 0;
    std::string MaterialIcon;  // what orders bring
    std::string Flower;        // in UI/EventLevelRush
    std::string FlowerName;
    int TaskCollectionValue = 0;
    List<int> TaskBonus;  // items, and beside it their counts
    List<int> BonusNum;
    List<int> CollectionValueInLevel;  // by turns
    int TaskDuration = 0;              // s from when it is seen
    FIELDS(LevelRushTaskConfig, Id, MaterialIcon, Flower, FlowerName, TaskCollectionValue, TaskBonus, BonusNum,
           CollectionValueInLevel, TaskDuration)
};

struct LevelRushConfigData {
    explicit LevelRushConfigData(std::string_view configJson);
    ConfigTables Tables();
    bool IsDataOK() const { return !Cfgs.empty() && !TaskCfgs.empty(); }  // else the event doesn't open

    Rows<LevelRushConfig> Cfgs;
    Rows<LevelRushTaskConfig> TaskCfgs;
};

}  // namespace Tamberlo::Config
