#pragma once
#include "config/events/EventTables.h"

// Events with a game of their own. Lists of things, counts and weights are read side by side.
namespace Tamberlo::Config {

// A board on which the player competes with others who are played by the game. Shares are in 1/10000.
namespace Rank {

struct RankBase {
    int Id = 0;
    std::string ResPath;
    std::string Atlas;
    int RefreshTime = 0;  // minutes
    int RewardGroupId = 0;
    int StartTime = 0;
    int AliveTime = 0;
    int ActivityMode = 0;
    FIELDS(RankBase, Id, ResPath, Atlas, RefreshTime, RewardGroupId, StartTime, AliveTime, ActivityMode)
};

struct RankReward {
    int Id = 0;
    int Group = 0;
    int RewardType = 0;     // 1 for the rank at the end, 2 for points
    List<int> RewardRange;  // the best and the worst rank, or the points
    std::string BoxType;    // a number: the look
    List<int> RewardIds;
    List<int> RewardCounts;
    FIELDS(RankReward, Id, Group, RewardType, RewardRange, BoxType, RewardIds, RewardCounts)
};

// How a player scores.
struct AIData {
    int Id = 0;
    int Interval = 0;       // s between two attempts
    int CompleteRate = 0;   // how often they succeed
    List<int> ScoreRangle;  // one of these points is drawn
    List<int> ScoreWeight;
    int CompleteInterval = 0;  // one in so many succeeds for sure; 0: none
    int GlobalId = 0;
    FIELDS(AIData, Id, Interval, CompleteRate, ScoreRangle, ScoreWeight, CompleteInterval, GlobalId)
};

// How players keep close to the real one.
struct AIGlobal {
    int Id = 0;
    int PlayNoScore = 0;  // slower, while that one has no points
    int PlayFirst = 0;    // and while that one plays for the first time
    int ScoreHigher = 0;  // a lead from which on
    int HigherRate = 0;   // fewer attempts succeed
    int HigherTime = 0;   // and come so many s later
    int ScoreLower = 0;   // the same for who lies behind
    int LowerRate = 0;
    int LowerTime = 0;
    FIELDS(AIGlobal, Id, PlayNoScore, PlayFirst, ScoreHigher, HigherRate, HigherTime, ScoreLower, LowerRate, LowerTime)
};

// Who plays.
struct AIPut {
    int Id = 0;
    int Type = 0;  // 1 at the first time, 2 after first places, 3 after ranks within Parameter, 4 else
    List<int> Parameter;
    List<int> AiType;
    List<int> AiCount;
    int ActivityMode = 0;
    FIELDS(AIPut, Id, Type, Parameter, AiType, AiCount, ActivityMode)
};

struct AIRandomName {
    int Id = 0;
    std::string RandomName;
    FIELDS(AIRandomName, Id, RandomName)
};

// It comes with the event alone: without a text that has it all there is none.
struct RankConfigManager {
    Rows<RankBase> RankBaseList;
    Rows<RankReward> RankRewardList;
    Rows<AIData> AIDataList;
    Rows<AIGlobal> AIGlobalList;
    Rows<AIPut> AIPutList;
    Rows<AIRandomName> AIRandomNameList;

    void InitConfig(std::string_view configJson);
    ConfigTables Tables();
};

}  // namespace Rank

// Levels bring bags of food, and what is cooked with it brings points.
namespace MarchCooking2022 {

struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    std::string ResPath;
    std::string Atlas;
    int AliveTime = 0;            // h for each player
    List<std::string> LevelIcon;  // the tabs of the book
    List<int> UpgradeGoals;       // points for each level
    int LastRewardGoals = 0;
    int FoodOutPut = 0;     // things in a bag
    int FoodBagOutput = 0;  // bags for a level
    FIELDS(Base, Id, OpenType, OpenTypeParam, ResPath, Atlas, AliveTime, LevelIcon, UpgradeGoals, LastRewardGoals,
           FoodOutPut, FoodBagOutput)
};

// A dish.
struct CookBook {
    int Id = 0;
    int Group = 0;  // a tab of the book
    std::string Note;
    std::string Name;
    int Points = 0;       // for cooking it
    int UnlockLevel = 0;  // 1: open from the start
    std::string Icon;
    std::string LockTip;  // with room for the points that are missing
    List<int> FoodMaterialIds;
    List<int> FoodMaterialCount;
    FIELDS(CookBook, Id, Group, Note, Name, Points, UnlockLevel, Icon, LockTip, FoodMaterialIds, FoodMaterialCount)
};

struct FoodMaterial {
    int Id = 0;
    std::string Name;
    std::string Icon;
    int Rate = 0;  // how often it is found in a bag
    std::string Describe;
    FIELDS(FoodMaterial, Id, Name, Icon, Rate, Describe)
};

using Events::BI;
using Events::Tutorial;

struct MarchCooking2022ConfigManager : FeatureTables<MarchCooking2022ConfigManager> {
    static constexpr const char* Path = "Configs/Events/MarchCooking2022/eventmarchcooking2022";
    Rank::RankConfigManager RankConfig;  // a copy keeps its rows when the event starts again
    Rows<Base> BaseList;
    Rows<BI> BIList;
    Rows<Tutorial> TutorialList;
    Rows<CookBook> CookBookList;
    Rows<FoodMaterial> FoodMaterialList;
    ConfigTables Tables() override { return {BaseList, BIList, TutorialList, CookBookList, FoodMaterialList}; }

private:
    void TookTables(std::string_view configJson) override;
};

}  // namespace MarchCooking2022

// Pictures to colour, with paint that levels bring.
namespace EventColor {

struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    std::string ResPath;
    std::string Atlas;
    int CurrencyCost = 0;     // paint for one area
    int DefaultPigments = 0;  // there is at least so much when the guide asks for it
    int CurrencyTypeId = 0;   // the item that is the paint
    int AdDayCount = 0;
    int AdEveryCD = 0;
    int AdAwardCount = 0;  // paint for CurrencyDiamondRate diamonds
    int CurrencyDiamondRate = 0;
    int CanSavePaint = 0;  // 0: paint of an earlier event is gone
    List<int> HintCost;    // coins for one hint after the other
    int ExtraRewardAD = 0;
    List<int> ShareReward;  // an item and its count
    FIELDS(Base, Id, OpenType, OpenTypeParam, ResPath, Atlas, CurrencyCost, DefaultPigments, CurrencyTypeId, AdDayCount,
           AdEveryCD, AdAwardCount, CurrencyDiamondRate, CanSavePaint, HintCost, ExtraRewardAD, ShareReward)
};

// Pictures that are there for a while, with levels that bring some paint.
struct Group {
    int Id = 0;
    int GroupId = 0;  // from 1; they come one after the other
    int NextGroupId = 0;
    int StartTime = 0;
    int AliveTime = 0;  // hours
    int OrderCountMin = 0;
    int OrderCountMax = 0;
    FIELDS(Group, Id, GroupId, NextGroupId, StartTime, AliveTime, OrderCountMin, OrderCountMax)
};

// A picture.
struct Level {
    int Id = 0;
    int Id_old = 0;  // in an earlier event, whose paintings go on
    int GroupId = 0;
    std::string LevelName;  // of its files
    int BoxType = 0;        // the look of its chest
    List<int> RewardIds;
    List<int> RewardCounts;
    List<int> PropGroup;
    std::string TitleImage;
    std::string ShareTitle;
    std::string ShareDesc;
    std::string ShareImage;
    FIELDS(Level, Id, Id_old, GroupId, LevelName, BoxType, RewardIds, RewardCounts, PropGroup, TitleImage, ShareTitle,
           ShareDesc, ShareImage)
};

using Events::BI;
using Events::Tutorial;

struct EventColorConfigManager : FeatureTables<EventColorConfigManager> {
    static constexpr const char* Path = "Configs/Events/EventColor/eventeventcolor";
    Rows<Base> BaseList;
    Rows<BI> BIList;
    Rows<Tutorial> TutorialList;
    Rows<Group> GroupList;
    Rows<Level> LevelList;
    ConfigTables Tables() override { return {BaseList, BIList, TutorialList, GroupList, LevelList}; }
};

}  // namespace EventColor

}  // namespace Tamberlo::Config
