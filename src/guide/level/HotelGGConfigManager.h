#pragma once
#include <string>

#include "engine/core/Singleton.h"
#include "engine/data/Fields.h"
#include "level/run/HotelGuideGameEvent.h"

// What a step does to the level when it begins.
enum class HotelGGStepActionTypeEnum {
    None,
    PauseGame,
    ResumeGame,
    WaitForSeconds,
    PauseTime,
    ResumeTime,
    PickTwoItems,
    RoomDirty,
    CallRoomService,
    FreeItem,
    GuestLeaveRoom,
    ShowRepeatLike,
    HideRepeatLike,
    DropItem,
    VendingMachineFullSupply,
    CallPetFeedingOrder,
    WhichRoomDirty,
    SetCleanerRobotEnergy,
    SetMagicPotInService,
    CallPandaParkOrder,
    CreatHotelGhost,
    SetWorkTime,
};

// What a step points at.
enum class HotelGGHoleBindTypeEnum {
    None,
    Area,
    Hand,
    Item,
    Npc,
    Objective,
    GuestCount,
    Guest,
    GuestInGold,
    GuestInSlot,
    LoveProgressBar,
    CancelMove,
    GuestInLevelRush,
    PetSkillIcon,
    FeedingPet,
    RobotChargingBar,
    GuestInThanksgiving,
    SantaClaus,
    Cupid,
    SpecialGuest,
    MoreCoinOrderGuest = 101,
    VIPGuest,
};

// One guide inside of levels, and the event that begins it.
struct HotelGGGroup {
    int Id = 0;  // under which the save knows it as done
    std::string Desc;
    HotelGGEventTypeEnum TriggerType = HotelGGEventTypeEnum::None;
    std::string TriggerValue1;                             // the event's number; empty: any
    List<int> AreaList = EmptyList, FoodList = EmptyList;  // while it runs, each of these areas takes that item alone
    List<int> BlackAreaList = EmptyList;                   // and these take no taps
    // For the designers.
    std::string TriggerValue2;
    int StoryId = 0, MapID = 0, Level = 0, FailedType = 0, PassType = 0;
    bool IsNeedResetTime = false;
    FIELDS(HotelGGGroup, Id, Desc, TriggerType, TriggerValue1, AreaList, FoodList, BlackAreaList, TriggerValue2,
           StoryId, MapID, Level, FailedType, PassType, IsNeedResetTime)
};

// One step of such a guide. Times are seconds, places and sizes units of the canvas.
struct HotelGGStep {
    int StepId = 0, GroupId = 0;
    std::string Desc;
    HotelGGStepActionTypeEnum ActionType1{}, ActionType2{};
    std::string ActionParm1, ActionParm2;

    HotelGGEventTypeEnum FinishType = HotelGGEventTypeEnum::None;
    std::string FinishParm1;  // the event's number is one of these; empty: any
    float DelayEndTime = 0;   // above 0: it ends after this at the latest
    float FixedDuration = 0;  // touches don't end it before this
    bool FreeClick = false, AllowDoubleClick = false;

    bool HasMask = false, IsTransparentMask = false, HasCircle = false;
    HotelGGHoleBindTypeEnum HoleBindType{};
    int HoleBindValue = 0;
    float HoleRadius = 0, HoleGradient = 0;
    List<int> HoleMarginPos = EmptyList;
    bool HasArrow = false;  // only then a tap in the hole reaches what lies there
    int ArrowType = 0;

    std::string DialogKey, Voice, AnimaName;
    List<int> DialogPos = EmptyList;
    int Character = 0, LeftOrRight = 0;
    FIELDS(HotelGGStep, StepId, GroupId, Desc, ActionType1, ActionType2, ActionParm1, ActionParm2, FinishType,
           FinishParm1, DelayEndTime, FixedDuration, FreeClick, AllowDoubleClick, HasMask, IsTransparentMask, HasCircle,
           HoleBindType, HoleBindValue, HoleRadius, HoleGradient, HoleMarginPos, HasArrow, ArrowType, DialogKey, Voice,
           AnimaName, DialogPos, Character, LeftOrRight)
};

// The tables of the guides inside of levels.
class HotelGGConfigManager : public Singleton<HotelGGConfigManager> {
public:
    void ReadData();
    std::vector<Row<HotelGGStep>> StepsOf(int groupId) const;  // in their order
    Row<HotelGGGroup> OpeningGuide(int levelId) const;         // that its start begins; none when there is none

    Rows<HotelGGGroup> GuideGroups;
    Rows<HotelGGStep> GuideSteps;
};
