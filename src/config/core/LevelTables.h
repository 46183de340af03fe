#pragma once
#include "engine/data/Fields.h"

// The levels of a map. Lists of two values are a least and a most, times are seconds, and a list of weights belongs to
// the list before it.

enum class LevelType { Normal, Challenge, TopSpeed, Endless };

struct HotelLevelConfig {
    int LevelId = 0;  // map * 1000 + LevelNumber
    int LevelNumber = 0;
    int GuestCount = 0;
    int GuestGroupFirst = 0;  // how many guests come before the queue may grow
    int GuestGroupFinal = 0;
    int TimeOut = 0;
    ::LevelType LevelType = ::LevelType::Normal;
    int ObjectiveType = 0;  // 0 coins, 1 likes, 2 satisfied guests, 3 rooms that match
    int ObjectiveValue = 0;
    float ObjectiveValueAdjust = 0;
    List<int> FailType;  // 1 a dropped item, 2 a missed order, 3 a lost guest, 4 a wrong room, 5 a cancelled move
    List<int> OverridePatience;
    List<float> GuestTimeline;  // how long after the one before each guest comes
    List<int> RoomType;
    List<int> RoomTypeWeight;
    List<int> RoomServiceItems;
    List<int> RoomServiceWeight;
    List<float> RoomStayTime;
    List<int> RoomOrderCount;  // room-service orders of each guest, dealt at random
    int RoomServiceTotal = 0;
    int RoomServiceLimit = 0;       // orders at the same time
    float SpecialServiceRatio = 0;  // share of the guests
    List<int> SpecialServiceArea;   // facilities
    List<int> SpecialServiceWeight;
    List<int> GuestTypeGroup;  // groups of guests
    List<int> GuestTypeGroupWeight;
    List<int> SlotCount;
    int GuestDriveLimit = 0;
    List<float> GuestDriveInterval;
    bool DynaimcFill = false;
    int GoldOrderCount = 0;
    int Chapter = 0;
    std::string Reward;  // "item,count;item,count"
    List<int> GeneratorCount;
    List<int> GeneratorCondition;
    List<float> GeneratorTimeLimit;
    List<int> LoveProcessValue;
    List<int> LoveProcessReward;
    float VendingRatio = 0;
    int VendingTools = 0;  // a facility
    List<int> PetTypeGroup;
    List<int> PetTypeGroupWeight;
    int GuestWithPet = 0;  // how many guests
    int PetOrderNum = 0;
    List<int> PetOrderIDArr;
    List<int> PetOrderWeightArr;
    List<float> FirstPetOrderTime;
    List<float> PetOrderIntervalTime;
    List<int> SpaceVisitGuestTags;  // for each guest; 1: wants no room
    List<int> BreakPathIds;
    int PandaOrderNum = 0;
    List<int> PandaOrderIDArr;
    List<int> PandaOrderWeightArr;
    List<float> FirstPandaOrderTime;
    List<float> PandaOrderIntervalTime;
    float PandaMinInterval = 0;
    List<int> PandaOrderPlace;
    List<float> BathGuestTimeline;
    List<float> SkiingGuestTimeline;
    List<int> WashingGuestTag;  // for each guest
    List<int> LuggageGuestTag;  // for each guest
    int LuggageGuestGroup = 0;
    int PetGuestGroup = 0;
    List<float> SpecialOrderFirstTime;
    List<float> SpecialOrderInterval;
    List<float> GhostEnterTime;
    List<int> GhostType;
    float SpecialServiceTwoRatio = 0;
    int SpecialServiceTwoArea = 0;  // a facility
    int StageOrderNum = 0;
    List<float> FirstStageOrderTime;
    List<float> StageOrderIntervalTime;
    float StageMinInterval = 0;
    FIELDS(HotelLevelConfig, LevelId, LevelNumber, GuestCount, GuestGroupFirst, GuestGroupFinal, TimeOut, LevelType,
           ObjectiveType, ObjectiveValue, ObjectiveValueAdjust, FailType, OverridePatience, GuestTimeline, RoomType,
           RoomTypeWeight, RoomServiceItems, RoomServiceWeight, RoomStayTime, RoomOrderCount, RoomServiceTotal,
           RoomServiceLimit, SpecialServiceRatio, SpecialServiceArea, SpecialServiceWeight, GuestTypeGroup,
           GuestTypeGroupWeight, SlotCount, GuestDriveLimit, GuestDriveInterval, DynaimcFill, GoldOrderCount, Chapter,
           Reward, GeneratorCount, GeneratorCondition, GeneratorTimeLimit, LoveProcessValue, LoveProcessReward,
           VendingRatio, VendingTools, PetTypeGroup, PetTypeGroupWeight, GuestWithPet, PetOrderNum, PetOrderIDArr,
           PetOrderWeightArr, FirstPetOrderTime, PetOrderIntervalTime, SpaceVisitGuestTags, BreakPathIds, PandaOrderNum,
           PandaOrderIDArr, PandaOrderWeightArr, FirstPandaOrderTime, PandaOrderIntervalTime, PandaMinInterval,
           PandaOrderPlace, BathGuestTimeline, SkiingGuestTimeline, WashingGuestTag, LuggageGuestTag, LuggageGuestGroup,
           PetGuestGroup, SpecialOrderFirstTime, SpecialOrderInterval, GhostEnterTime, GhostType,
           SpecialServiceTwoRatio, SpecialServiceTwoArea, StageOrderNum, FirstStageOrderTime, StageOrderIntervalTime,
           StageMinInterval)
};

// What is added to a regular level each time it comes round again after the last one.
struct HotelLoopLevelConfig {
    int Id = 0;  // 1 for the first round; the last row serves all later ones
    int GuestCount = 0;
    int Timeout = 0;
    int ObjectiveValue0 = 0;  // by the level's ObjectiveType
    int ObjectiveValue1 = 0;
    int ObjectiveValue2 = 0;
    int ObjectiveValue3 = 0;
    int RoomServiceTotal = 0;
    List<float> RoomStayTime;
    List<int> RoomOrderCount;
    int RoomServiceLimit = 0;
    List<int> Chapter;  // places within the round that have a reward, in the order of the rewards
    std::string Reward1;
    std::string Reward2;
    std::string Reward3;
    FIELDS(HotelLoopLevelConfig, Id, GuestCount, Timeout, ObjectiveValue0, ObjectiveValue1, ObjectiveValue2,
           ObjectiveValue3, RoomServiceTotal, RoomStayTime, RoomOrderCount, RoomServiceLimit, Chapter, Reward1, Reward2,
           Reward3)
};
