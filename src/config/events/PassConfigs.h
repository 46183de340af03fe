#pragma once
#include "config/events/EventTables.h"

// Season passes. They differ in their look and in how levels are won, but not in the form of their tables. Lists of
// items, counts and weights are read side by side, and so are kinds of conditions and their parameters; times are
// seconds.
namespace Tamberlo::Config::BP {

struct BPBase {
    int Id = 0;
    std::string ResPath;  // folder of its windows and cells
    std::string Atlas;
    int BuyLevelPrice = 0;  // diamonds
    int GoldenEnergy = 0;
    std::string Icon;           // of its points, in Atlas
    std::string IconFlyEffect;  // how they fly
    int ExtraRewardAD = 0;      // an advert
    FIELDS(BPBase, Id, ResPath, Atlas, BuyLevelPrice, GoldenEnergy, Icon, IconFlyEffect, ExtraRewardAD)
};

// What is sold to players of the pass.
struct BPBundle {
    int Id = 0;
    int Type = 0;  // 1 in the shop of the pass, 2 offered when TriggerType says so
    std::string Name;
    std::string Desc;
    bool Golden = false;  // opens the golden pass
    int Level = 0;        // levels that it gives
    int Token = 0;        // the currency of the event that it gives
    List<int> Items;
    List<int> ItemsCount;
    int TriggerType = 0;  // 1 between two levels, 2 in the last seconds of the event
    List<int> TriggerParam;
    List<int> ConditionType;  // all must hold; 1 the golden pass is open, 2 at most so many tokens
    List<int> ConditionParam;
    int Duration = 0;              // below 0: for ever
    int RewardRouteId = 0;         // the reward that is shown for the levels
    bool RewardRoutefree = false;  // its free one
    std::string Discount;
    int StratTime = 0;  // how long before the end of the event it comes
    int EndTime = 0;    // and how long before it goes; 0: not at all
    FIELDS(BPBundle, Id, Type, Name, Desc, Golden, Level, Token, Items, ItemsCount, TriggerType, TriggerParam,
           ConditionType, ConditionParam, Duration, RewardRouteId, RewardRoutefree, Discount, StratTime, EndTime)
};

struct BPChest {
    int Id = 0;
    List<int> Item;
    List<int> ItemCount;
    List<int> ItemWeight;
    int ItemTime = 0;   // how many items are drawn; 0: it holds all
    int ChestType = 0;  // its look
    FIELDS(BPChest, Id, Item, ItemCount, ItemWeight, ItemTime, ChestType)
};

// How a reward looks on the way: pictures behind and before it.
struct BPItemPreset {
    int Id = 0;
    std::string Bg;
    std::string Front;
    std::string TextColor;  // such as "ffffff"
    FIELDS(BPItemPreset, Id, Bg, Front, TextColor)
};

// A stop on the way. An item below 0 is a chest: -3 is the chest 3.
struct BPRoute {
    int Id = 0;
    int Type = 0;   // 1 the head, 2 a level, 3 the chest behind the last level
    int Level = 0;  // from 0 without gaps
    int Exp = 0;    // points to the next level
    int ItemFree = 0;
    int ItemCountFree = 0;
    int ItemFreePreset = 0;         // its looks
    bool ItemFreeAdReward = false;  // an advert gives it once more
    int ItemGolden = 0;             // for those who have the golden pass
    int ItemCountGolden = 0;
    int ItemGoldenPreset = 0;
    bool ItemGoldenAdReward = false;
    FIELDS(BPRoute, Id, Type, Level, Exp, ItemFree, ItemCountFree, ItemFreePreset, ItemFreeAdReward, ItemGolden,
           ItemCountGolden, ItemGoldenPreset, ItemGoldenAdReward)
};

// Settings of the tasks.
struct BTBase {
    int Id = 0;
    std::string ResPath;   // folder of their windows and cells
    std::string Atlas;     // with their backgrounds
    int RefreshPrice = 0;  // diamonds
    int RefreshAD = 0;     // an advert
    int UnlockAD = 0;      // an advert
    FIELDS(BTBase, Id, ResPath, Atlas, RefreshPrice, RefreshAD, UnlockAD)
};

struct BTType {
    int Id = 0;          // 1 daily, 2 for the season, 3 special
    List<int> OpenType;  // none: always open
    List<int> OpenTypeParam;
    int SlotCount = 0;    // tasks at the same time
    int BuyGolden = 0;    // 1: shows the golden pass to those who lack it
    int Cd = 0;           // between two special tasks
    std::string Bg;       // none: as the cell is
    std::string Templet;  // the cell; none: BTCellTask
    FIELDS(BTType, Id, OpenType, OpenTypeParam, SlotCount, BuyGolden, Cd, Bg, Templet)
};

// How new tasks are drawn.
struct BTGenerate {
    int Id = 0;
    std::string Type;       // Init, Normal, Diamond or Ad: why there is a new one
    int Times = 0;          // after so many times
    List<int> Group;        // groups of tasks
    List<int> GroupWeight;  // none: by turns
    FIELDS(BTGenerate, Id, Type, Times, Group, GroupWeight)
};

struct BTTask {
    int Id = 0;
    int Type = 0;        // a BTType
    int Exp = 0;         // points that it gives
    int UnlockTime = 0;  // of a task for the season, after the start
    int Duration = 0;    // of a special task; 0: no end
    int GroupId = 0;     // of a daily task
    int TargetId = 0;
    int TargetValue = 0;
    FIELDS(BTTask, Id, Type, Exp, UnlockTime, Duration, GroupId, TargetId, TargetValue)
};

// What tasks count.
struct BTTarget {
    int Id = 0;
    std::string Desc;      // with room for the TargetValue
    List<int> UnlockType;  // when such tasks can be drawn
    List<int> UnlockParam;
    std::string Type1;      // LevelData, UpgradeTimes, CostDiamonds or LevelGift
    std::string Type2;      // which value of the level, or which gift
    std::string Condition;  // on values of the level
    FIELDS(BTTarget, Id, Desc, UnlockType, UnlockParam, Type1, Type2, Condition)
};

// The way of a pass and its tasks. They come with the event alone: without a text that has them all there are none.
struct BPConfigManager {
    Rows<BPBase> BPBaseList;
    Rows<BPBundle> BPBundleList;
    Rows<BPRoute> BPRouteList;
    Rows<BPItemPreset> BPItemPresetList;
    Rows<BPChest> BPChestList;
    Rows<BTBase> BTBaseList;
    Rows<BTType> BTTypeList;
    Rows<BTGenerate> BTGenerateList;
    Rows<BTTask> BTTaskList;
    Rows<BTTarget> BTTargetList;

    void InitConfig(std::string_view configJson);
    ConfigTables Tables();
};

// ---------------------------------------------------------------------------------------------------------------------

// Settings of a pass. The currency of a pass that is won by decorating pays for furniture in its rooms.
struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;  // the first is the level from which it is open
    std::string ResPath;
    std::string Atlas;
    List<int> DecoRoomId;           // in the order in which they open
    int CurrencyTypeId = 0;         // the item
    float CurrencyDiamondRate = 0;  // how much a diamond buys
    int OrderCountMin = 0;          // orders of a level that bring some
    int OrderCountMax = 0;
    int AdDayCount = 0;    // adverts a day
    int AdAwardCount = 0;  // what each brings
    int AdEveryCD = 0;
    FIELDS(Base, Id, OpenType, OpenTypeParam, ResPath, Atlas, DecoRoomId, CurrencyTypeId, CurrencyDiamondRate,
           OrderCountMin, OrderCountMax, AdDayCount, AdAwardCount, AdEveryCD)
};

// A bubble that gives points for an advert.
struct FlyBubble {
    int Id = 0;
    List<int> BpExp;  // at least, and below
    int FlyTime = 0;  // how long it stays
    int Cd = 0;       // between two bubbles
    FIELDS(FlyBubble, Id, BpExp, FlyTime, Cd)
};

// The other players on the board are played by the game.
struct RankCore {
    int FakePlayerCount = 0;
    int FakePlayerUpdateIntervalSec = 0;
    int MaxScore = 0;  // levels above it don't count
    List<int> FakePortrait;
    List<int> FakePortraitFrame;
    FIELDS(RankCore, FakePlayerCount, FakePlayerUpdateIntervalSec, MaxScore, FakePortrait, FakePortraitFrame)
};

// How they score.
struct RankTactics {
    int Order = 0;             // the first one that covers a place is used
    int Type = 0;              // 0 at first, 1 later
    int CoverCount = 0;        // up to which place
    List<int> ScoreAdditions;  // one is drawn by its weight
    List<int> ScoreAdditionWeight;
    FIELDS(RankTactics, Order, Type, CoverCount, ScoreAdditions, ScoreAdditionWeight)
};

struct RankRewards {
    List<int> RankRange;  // from a rank to below another
    int BoxType = 0;      // a look
    List<int> RewardIds;
    List<int> RewardCounts;
    FIELDS(RankRewards, RankRange, BoxType, RewardIds, RewardCounts)
};

struct RankPlsyerRandomNames {
    int Id = 0;
    std::string RandomName;
    FIELDS(RankPlsyerRandomNames, Id, RandomName)
};

// A name for a player on the board: one that nobody there has. When all are taken, it gets a number.
std::string DrawName(const Rows<RankPlsyerRandomNames>& names, const std::vector<std::string>& taken);

// How levels are won: by furnishing the rooms of the event, by tasks, or by tasks and with a board.
enum class PassKind { Home, Simple, Rank };

// Which passes there are: the events add a row for each.
struct KnownPass {
    const char* Name;
    PassKind Kind;
};

// The tables of one pass.   PassConfigManager::Of("BPCamp2022").BPConfig.BPRouteList
class PassConfigManager : public FeatureConfigManager {
public:
    static PassConfigManager& Of(std::string_view pass);
    static std::vector<PassConfigManager*> All();
    PassConfigManager(const std::string& pass, PassKind kind);

    BPConfigManager BPConfig;  // a copy keeps its rows when the event starts again
    Rows<Base> BaseList;
    Rows<Events::BI> BIList;
    Rows<Events::Tutorial> TutorialList;
    Rows<FlyBubble> FlyBubbleList;  // none where rooms are furnished
    Rows<RankCore> RankCoreList;    // this and the next ones for passes with a board
    Rows<RankTactics> RankTacticsList;
    Rows<RankRewards> RankRewardsList;
    Rows<RankPlsyerRandomNames> RankPlsyerRandomNamesList;
    ConfigTables Tables() override;

    const std::string Pass;
    const PassKind Kind;

private:
    void TookTables(std::string_view configJson) override;
};

}  // namespace Tamberlo::Config::BP
