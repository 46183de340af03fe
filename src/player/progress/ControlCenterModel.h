#pragma once
#include <map>
#include <string>
#include <vector>

#include "config/features/ScheduleConfigs.h"
#include "engine/core/Delegate.h"

class Node;
class UIEntranceArea;
enum class eMapMode;

// The features that a player comes to in time. The table names them.
enum class eMainControl {
    Upgrade,
    World,
    Fashion,
    Pet,
    Extreme,
    LevelLike,
    LevelSmile,
    LevelMatchRoom,
    LevelCancelMove,
    ReviveStone,
    ReviveAd,
    FBInviteReward,
    FBLogin,
    RateUs,
    LikeUs,
    DailyBonus,
    FreeGiftTip,
    DiamondPack,
    AdsGift,
    DailyBonusShow,
    FailBundle,
    Exhibition,
    RvShop,
    SaveDog,
};

// Parts of the home screen that have a rule of their own.
enum class ControlCenterMainUIType {
    Upgrade,
    Event,
    World,
    Fashion,
    Pet,
    Extreme,
    DailyBonusShow,
    Exhibition,
    SaveDog
};

// The live events that show their progress before and after a level.
enum class eSchedule {
    Easter,
    Sakura,
    WinStreak,
    WinStreakLocal,
    LevelRush,
    LevelRushLocal,
    RecallTask,
    SpeedRace,
    Summer,
    Thanksgiving,
    BPXmas2021,
    EventXmas2022,
    BPValentine2022,
    EventColor,
    WinStreak2,
    BPMarch2022,
    BPEaster2022,
    BPMayParty2022,
    Easter2022,
    WinStreakPlus,
    Ambassador,
    EventGarden,
    Halloween2022,
    EventCollectFish,
};
enum class UIScheduleSource { LevelStart, LevelResult };

// A condition of a rule, and what its parameter is.
enum class UnlockType {
    ArriveLevel = 1,      // a level; below 1: none
    PassLevel,            // the same
    PlayerType,           // 1: has paid, 2: has never paid, else anybody
    RegisterTimeGreater,  // seconds since the game was installed
    RegisterTimeLess,
    LastLoginTimeGreater,  // seconds that the player has been away, by the server
    LastLoginTimeLess,
};

// The switchboard that a server can set anew: from when on each feature is there, which entrances stand around the
// home and in which order, and which events show themselves around a level. What has no row is never there.
class ControlCenterModel : public Singleton<ControlCenterModel> {
public:
    using MainBase = Tamberlo::Config::ControlCenter::MainBase;
    using MainControl = Tamberlo::Config::ControlCenter::MainControl;
    using MainUI = Tamberlo::Config::ControlCenter::MainUI;
    using MainUIEntrance = Tamberlo::Config::ControlCenter::MainUIEntrance;
    using Schedule = Tamberlo::Config::ControlCenter::Schedule;

    ControlCenterModel();
    ~ControlCenterModel();
    static void Init();  // takes the tables anew; entrances that are registered stay as they are
    static Row<MainBase> Base();
    static const Rows<Tamberlo::Config::ControlCenter::OtherConfig>& OtherConfigs();

    // --- Features ---------------------------------------------------------------------------------------------------
    static Row<MainControl> GetConfig(eMainControl feature);
    static bool IsUnlock(eMainControl feature);
    static bool IsUnlockInMap(eMainControl feature, int mapId);  // and that map isn't before the one that brings it
    static bool IsActiveInMapMode(eMainControl feature);
    static bool IsPreviousUnlock(eMainControl feature);     // it comes within the next three levels
    static int PreviousUnlockOffset(eMainControl feature);  // within how many
    static int GetUnlockParam(eMainControl feature, UnlockType type);

    // The same for rules of other tables. One that can't be read throws std::out_of_range.
    static bool CheckUnlockType(const List<int>& types, const List<int>& params, bool showLog = false);
    static bool IsArrivePreviousShowCondition(const List<int>& types, const List<int>& params);
    static int ArrivePreviousShowLevelOffset(const List<int>& types, const List<int>& params);
    static bool ContainMapMode(const List<std::string>& modes);  // "Chapter" stands for the world's map

    static Row<MainUI> GetConfigMainUI(ControlCenterMainUIType part);
    static bool MainUIIsShow(ControlCenterMainUIType part);

    // --- Entrances --------------------------------------------------------------------------------------------------
    using EntranceFuncIsShow = Delegate<bool()>;
    using EntranceFuncCreate = Delegate<Ref<Node>(Node& parent)>;  // answers the node that carries the button, or none
    struct EntranceInfo {
        std::string t;
        int uid = 0;
        EntranceFuncIsShow funcIsShow;
        EntranceFuncCreate funcCreate;
        Row<MainUIEntrance> cfg;
    };
    using EntranceInfos = std::vector<EntranceInfo>;

    // Answers the registration's number; 0, with an error, for an id without a row.
    static int RegisterEntrance(const std::string& id, EntranceFuncIsShow isShow, EntranceFuncCreate create,
                                bool isMultiple = false);
    // A button that is on the screen stays until its area takes it away.
    static void LogoutEntrance(const std::string& id, int uid);
    static void LogoutEntrance(const std::string& id);
    static EntranceInfos GetEntranceInfo(const std::string& id);  // the oldest first
    static EntranceInfos GetEntranceInfosByArea(int area);        // the highest order first; in area 3 last
    static bool IsEntranceTypeMultiple(const std::string& id);
    static int GetUID() { return ++Instance()._uid; }

    Row<MainUIEntrance> GetConfigEntrance(const std::string& id) const;
    bool CanCreateButton(const std::string& id) const;
    using Areas = std::map<int, Ref<UIEntranceArea>>;
    void InitArea(Areas areas) { _areas = std::move(areas); }
    Ref<UIEntranceArea> GetEntranceAreaByID(int area) const;

    // --- Events around a level --------------------------------------------------------------------------------------
    // Builds the event's widget below the point; false when it has none now.
    using OnCreateFun = Delegate<bool(Node& point, UIScheduleSource source, eMapMode mode, int levelId)>;
    struct UIScheduleInfo {
        eSchedule Type;
        OnCreateFun OnCreate;
        Row<Schedule> Cfg;
    };
    static Row<Schedule> GetConfigSchedule(eSchedule kind);
    void RegisterSchedule(eSchedule kind, OnCreateFun create);
    void UnRegisterSchedule(eSchedule kind);
    std::vector<UIScheduleInfo> GetSchedules() const;  // those that show in this mode, the highest order first

private:
    static ControlCenterModel& Loaded();  // a feature may ask before the game has loaded
    void ReadTables();
    void RegisterBuiltInEntrances();

    Row<MainBase> _base;
    std::map<eMainControl, Row<MainControl>> _rules;
    std::map<ControlCenterMainUIType, Row<MainUI>> _mainUIRules;
    std::map<eSchedule, Row<Schedule>> _scheduleRows;
    std::map<std::string, Row<MainUIEntrance>> _entranceRows;
    EntranceInfos _entrances;  // the oldest first
    std::map<std::string, bool> _isMultiple;
    Areas _areas;
    std::map<eSchedule, UIScheduleInfo> _schedules;
    int _uid = 0;
    bool _hasTables = false;
};

// An entrance that is registered for as long as the game runs:
//   static const Registered<BuiltInEntrance> NAMELESS{{"PiggyBank", &PiggyButton::IsShow, &PiggyButton::Create}};
struct BuiltInEntrance {
    std::string_view Name;
    bool (*IsShow)();
    Ref<Node> (*Create)(Node& parent);
};
