#pragma once
#include "config/features/FeatureConfigManager.h"

// What is there for the player, from when on, and where. OpenType and UnlockType are lists of conditions that must all
// hold, each with the parameter at its place.
namespace Tamberlo::Config {

// Events that the game starts by itself when the server has none.
namespace Activity {

struct Base {
    int FetchCd = 0;      // s for which the list of the server's events holds
    int LevelNovice = 0;  // who is above that level at first is no novice
    int AdvanceDays = 0;  // how early the server tells of an event
    int OpenCd = 0;       // h between an event of the server and one of the game of the same kind
    FIELDS(Base, FetchCd, LevelNovice, AdvanceDays, OpenCd)
};

// A kind of event.
struct Define {
    std::string Id;  // the type that its feature goes by
    std::string Desc;
    int VcAndroid = 0;
    int VcIOS = 0;
    std::string Url;
    List<std::string> ResFilters;
    std::string ValidType;     // Default, Novice or NonNovice: for whom the server's ones are
    List<int> OpenTypeCustom;  // when the game starts it
    List<int> OpenTypeParamCustom;
    List<int> OpenType;  // when the server does
    List<int> OpenTypeParam;
    bool HaveBGM = false;  // its music must be downloaded first
    std::string PathOfBGM;
    FIELDS(Define, Id, Desc, VcAndroid, VcIOS, Url, ResFilters, ValidType, OpenTypeCustom, OpenTypeParamCustom,
           OpenType, OpenTypeParam, HaveBGM, PathOfBGM)
};

// Events that the game starts one after the other.
struct Group {
    int Id = 0;
    int UnlockDays = 0;     // days with a login
    std::string ValidType;  // for whom the first one is
    int NoviceDepend = 0;   // not 0: who has finished all such groups is no novice any more
    FIELDS(Group, Id, UnlockDays, ValidType, NoviceDepend)
};

// An event that the game may start by itself.
struct Entity {
    int Id = 0;  // also that of the running event
    int GroupId = 0;
    std::string ActivityType;
    int Duration = 0;         // s
    int DurationReward = 0;   // s to fetch rewards afterwards
    std::string TriggerMode;  // Immediately, or NextDay: after days
    int TriggerParam = 0;     // how many days
    bool Available = false;
    std::string StartNextActivityState;  // of the one before: None, Open, InReward or Closed
    FIELDS(Entity, Id, GroupId, ActivityType, Duration, DurationReward, TriggerMode, TriggerParam, Available,
           StartNextActivityState)
};

struct ActivityConfigManager : FeatureTables<ActivityConfigManager> {
    static constexpr const char* Path = "Configs/Module/activity";
    Rows<Base> BaseList;
    Rows<Define> DefineList;
    Rows<Group> GroupList;
    Rows<Entity> EntityList;
    ConfigTables Tables() override { return {BaseList, DefineList, GroupList, EntityList}; }
};

}  // namespace Activity

// Which features, buttons and tasks there are. What has no row is never there.
namespace ControlCenter {

// How often a round of tasks at home may run tasks of each group.
struct MainBase {
    int Id = 0;
    List<int> GroupIds;
    List<int> MaxTriggerCounts;
    int TaskMaxGoal = 0;  // a task with a goal runs when a number up to this reaches it
    FIELDS(MainBase, Id, GroupIds, MaxTriggerCounts, TaskMaxGoal)
};

// From when on a feature is there.
struct MainControl {
    std::string Id;  // an eMainControl
    List<int> UnlockType;
    List<int> UnlockParam;
    List<std::string> MapMode;  // none or All: everywhere
    FIELDS(MainControl, Id, UnlockType, UnlockParam, MapMode)
};

// From when on a part of the main screen is there.
struct MainUI {
    std::string Id;  // a ControlCenterMainUIType
    int Show = 0;    // a level; 0: at once
    List<std::string> MapMode;
    FIELDS(MainUI, Id, Show, MapMode)
};

// A button by which a feature is entered.
struct MainUIEntrance {
    std::string Id;
    int Area = 0;          // of the screen, 1 to 4
    int Order = 0;         // larger comes first
    int SpecialOrder = 0;  // while it has a badge
    int CurrentOrder = 0;  // written by the game
    List<std::string> MapMode;
    int IsVisible = 0;  // 0: never there
    std::string Name;   // the key of what it is called; none for a button that holds others
    FIELDS(MainUIEntrance, Id, Area, Order, SpecialOrder, CurrentOrder, MapMode, IsVisible, Name)
};

// How an event is shown before and after a level.
struct Schedule {
    std::string Id;  // an eSchedule
    int Order = 0;   // larger comes first; 0: not at all
    List<std::string> MapMode;
    FIELDS(Schedule, Id, Order, MapMode)
};

// What the game looks after each time the player comes home.
struct MainTaskNode {
    int Id = 0;
    std::string TaskName;
    int Priority = 0;  // smaller comes first
    int Group = 0;
    FIELDS(MainTaskNode, Id, TaskName, Priority, Group)
};

struct OtherConfig {
    int Id = 0;
    List<std::string> FirstEnter;
    List<int> UpgradePopUpLevel;  // from each of these levels on
    List<int> UpgradePopUpCD;     // upgrades are only recommended after so many levels; 9999: never again
    FIELDS(OtherConfig, Id, FirstEnter, UpgradePopUpLevel, UpgradePopUpCD)
};

struct ControlCenterConfigManager : FeatureTables<ControlCenterConfigManager> {
    static constexpr const char* Path = "Configs/Module/controlcenter";
    Rows<MainBase> MainBaseList;
    Rows<MainControl> MainControlList;
    Rows<MainUI> MainUIList;
    Rows<MainUIEntrance> MainUIEntranceList;
    Rows<Schedule> ScheduleList;
    Rows<MainTaskNode> MainTaskNodeList;
    Rows<OtherConfig> OtherConfigList;
    ConfigTables Tables() override {
        return {MainBaseList, MainControlList,  MainUIList,     MainUIEntranceList,
                ScheduleList, MainTaskNodeList, OtherConfigList};
    }
};

}  // namespace ControlCenter

}  // namespace Tamberlo::Config
