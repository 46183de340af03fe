#pragma once
#include "config/features/FeatureConfigManager.h"
#include "config/hub/StoreModules.h"

// What is given for playing and for coming back. Lists of items and of their counts are read side by side.
namespace Tamberlo::Config {

// Missions of a day, whose tokens fill a large one.
namespace ActiveMission {

struct AMBase {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    int Energy = 0;  // tokens for all missions of a day
    std::string EnergyName;
    FIELDS(AMBase, Id, OpenType, OpenTypeParam, Energy, EnergyName)
};

struct AMMain {
    int Id = 0;
    int BoxType = 0;
    int RewardID = 0;
    int RewardCount = 0;
    std::string RewardDesc;
    int CompleteEnergy = 0;   // how many tokens it takes
    List<int> SubMissionIds;  // some of these are drawn each day
    int SubMissionCount = 0;
    int LastDay = 0;  // with so many tokens, some of the last ones are drawn
    List<int> LastSubMissionIds;
    int LastSubMissionCount = 0;
    FIELDS(AMMain, Id, BoxType, RewardID, RewardCount, RewardDesc, CompleteEnergy, SubMissionIds, SubMissionCount,
           LastDay, LastSubMissionIds, LastSubMissionCount)
};

struct AMSub {
    int Id = 0;
    int BoxType = 0;
    int MissionType = 0;   // an AMTarget
    int MissionParam = 0;  // how many
    FIELDS(AMSub, Id, BoxType, MissionType, MissionParam)
};

// Each mission gives one of these.
struct AMReward {
    int Id = 0;
    int RewardId = 0;
    int RewardCount = 0;
    int Weght = 0;
    FIELDS(AMReward, Id, RewardId, RewardCount, Weght)
};

// What is counted.
struct AMTarget {
    int Id = 0;
    std::string Desc;
    std::string MonitorType;
    std::string MonitorTarget;
    std::string MonitorCondition;
    FIELDS(AMTarget, Id, Desc, MonitorType, MonitorTarget, MonitorCondition)
};

struct ActiveMissionConfigManager : FeatureTables<ActiveMissionConfigManager> {
    static constexpr const char* Path = "Configs/Module/activemission";
    Rows<AMBase> AMBaseList;
    Rows<AMMain> AMMainList;
    Rows<AMSub> AMSubList;
    Rows<AMReward> AMRewardList;
    Rows<AMTarget> AMTargetList;
    ConfigTables Tables() override { return {AMBaseList, AMMainList, AMSubList, AMRewardList, AMTargetList}; }
};

}  // namespace ActiveMission

// A gift for each day that the player comes back.
namespace DailyBonus {

// By place: seven days for the first time, then seven for all later times.
struct DailyBonus {
    int Id = 0;
    List<int> DailyReward;
    List<std::string> RewardImage;
    List<int> RewardNum;
    FIELDS(DailyBonus, Id, DailyReward, RewardImage, RewardNum)
};

// A box after so many days.
struct SignBonus {
    int Id = 0;
    int BonusOrder = 0;
    List<int> Bonus;
    List<int> BonusNum;
    int BoxType = 0;
    FIELDS(SignBonus, Id, BonusOrder, Bonus, BonusNum, BoxType)
};

// The same, for players who are after an outfit.
struct SignFashion {
    int Id = 0;
    int BonusOrder = 0;
    List<int> Bonus;
    List<int> BonusNum;
    FIELDS(SignFashion, Id, BonusOrder, Bonus, BonusNum)
};

struct DailyBonusConfigManager : FeatureTables<DailyBonusConfigManager> {
    static constexpr const char* Path = "Configs/Module/dailybonus";
    Rows<DailyBonus> DailyBonusList;
    Rows<SignBonus> SignBonusList;
    Rows<SignFashion> SignFashionList;
    ConfigTables Tables() override { return {DailyBonusList, SignBonusList, SignFashionList}; }
};

}  // namespace DailyBonus

// A fund that pays out as the player gets on.
namespace Growth {

struct Base {
    int Id = 0;
    int ShopID = 0;         // the product
    int OpenCondition = 0;  // who saw it first above that level isn't offered it
    List<int> OpenType;
    List<int> OpenTypeParam;
    int AliveTime = 0;  // s
    FIELDS(Base, Id, ShopID, OpenCondition, OpenType, OpenTypeParam, AliveTime)
};

// By rising levels.
struct Reward {
    int Id = 0;
    int LevelID = 0;
    int OpenType = 0;  // 2: for those who bought it
    int RewardItem = 0;
    int RewardItemCount = 0;
    FIELDS(Reward, Id, LevelID, OpenType, RewardItem, RewardItemCount)
};

struct GrowthConfigManager : FeatureTables<GrowthConfigManager> {
    static constexpr const char* Path = "Configs/Module/growth";
    Rows<Base> BaseList;
    Rows<Reward> RewardList;
    ConfigTables Tables() override { return {BaseList, RewardList}; }
};

}  // namespace Growth

// A carnival for new players, with missions for seven days.
namespace SevenDaysCarnival {

// Times are seconds.
struct Core {
    int Ttl = 0;               // how long it lasts
    int UnlockTimeOffset = 0;  // after the installation
    int UnlockLevel = 0;
    int StageFashionId = 0;  // the item that is the outfit on show
    List<std::string> StageTips;
    FIELDS(Core, Ttl, UnlockTimeOffset, UnlockLevel, StageFashionId, StageTips)
};

struct GameMission {
    int Id = 0;
    int Score = 0;
    int UnlockTime = 0;  // s after the start
    std::string Desc;
    std::string JumpFlag;  // where its button leads
    int MaxProgress = 0;
    std::string MonitorType;
    std::string MonitorTarget;
    std::string MonitorCondition;
    FIELDS(GameMission, Id, Score, UnlockTime, Desc, JumpFlag, MaxProgress, MonitorType, MonitorTarget,
           MonitorCondition)
};

// The building that stands for a mission.
struct BuildingInfos {
    int Id = 0;
    std::string BuildingNodeName;  // in the window
    int MissionId = 0;
    std::string Desc;
    std::string Icon;
    FIELDS(BuildingInfos, Id, BuildingNodeName, MissionId, Desc, Icon)
};

// A stop on the way, in the order of the way.
struct RoteNodeInfos {
    int Id = 0;
    std::string RouteNodeName;
    int Score = 0;        // of all missions together
    std::string BoxName;  // none: nothing is given here
    List<int> RewardIds;
    List<int> RewardCounts;
    FIELDS(RoteNodeInfos, Id, RouteNodeName, Score, BoxName, RewardIds, RewardCounts)
};

struct SevenDaysCarnivalConfigManager : FeatureTables<SevenDaysCarnivalConfigManager> {
    static constexpr const char* Path = "Configs/Module/sevendayscarnival";
    Rows<Core> CoreList;
    Rows<GameMission> GameMissionList;
    Rows<BuildingInfos> BuildingInfosList;
    Rows<RoteNodeInfos> RoteNodeInfosList;
    ConfigTables Tables() override { return {CoreList, GameMissionList, BuildingInfosList, RoteNodeInfosList}; }
};

}  // namespace SevenDaysCarnival

// Players who owe diamonds. The rows of the config module of that name go before these.
namespace Debts {

using ConfigHub::Debts::DebtConfig;

struct DebtsConfigManager : FeatureTables<DebtsConfigManager> {
    static constexpr const char* Path = "Configs/Module/debts";
    Rows<DebtConfig> DebtConfigList;
    ConfigTables Tables() override { return {DebtConfigList}; }
};

}  // namespace Debts

}  // namespace Tamberlo::Config
