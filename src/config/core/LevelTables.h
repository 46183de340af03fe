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
    List<int> FailType =
        EmptyList;  // 1 a dropped item, 2 a missed order, 3 a lost guest, 4 a wrong room, 5 a cancelled move
    List<int> OverridePatience = EmptyList;
    List<float> GuestTimeline = EmptyList;  // how long after the one before each guest comes
    List<int> RoomType = EmptyList;
    List<int> RoomTypeWeight = EmptyList;
    List<int> RoomServiceItems = EmptyList;
    List<int> RoomServiceWeight = EmptyList;
    List<float> RoomStayTime = EmptyList;
    List<int> RoomOrderCount = EmptyList;  // room-service orders of each guest, dealt at random
    int RoomServiceTotal = 0;
    int RoomServiceLimit = 0;                  // orders at the same time
    float SpecialServiceRatio = 0;             // share of the guests
    List<int> SpecialServiceArea = EmptyList;  // facilities
    List<int> SpecialServiceWeight = EmptyList;
    List<int> GuestTypeGroup = EmptyList;  // groups of guests
    List<int> GuestTypeGroupWeight = EmptyList;
    List<int> SlotCount = EmptyList;
    int GuestDriveLimit = 0;
    List<float> GuestDriveInterval = EmptyList;
    bool DynaimcFill = false;
    int GoldOrderCount = 0;
    int Chapter = 0;
    std::string Reward;  // "item,count;item,count"
    List<int> GeneratorCount = EmptyList;
    List<int> GeneratorCondition = EmptyList;
    List<float> GeneratorTimeLimit = EmptyList;
    List<int> LoveProcessValue = EmptyList;
    List<int> LoveProcessReward = EmptyList;
    float VendingRatio = 0;
    int VendingTools = 0;  // a facility
    List<int> PetTypeGroup = EmptyList;
    List<int> PetTypeGroupWeight = EmptyList;
    int GuestWithPet = 0;  // how many guests
    int PetOrderNum = 0;
    List<int> PetOrderIDArr = EmptyList;
    List<int> PetOrderWeightArr = EmptyList;
    List<float> FirstPetOrderTime = EmptyList;
    List<float> PetOrderIntervalTime = EmptyList;
    List<int> SpaceVisitGuestTags = EmptyList;  // for each guest; 1: wants no room
    List<int> BreakPathIds = EmptyList;
    int PandaOrderNum = 0;
    List<int> PandaOrderIDArr = EmptyList;
    List<int> PandaOrderWeightArr = EmptyList;
    List<float> FirstPandaOrderTime = EmptyList;
    List<float> PandaOrderIntervalTime = EmptyList;
    float PandaMinInterval = 0;
    List<int> PandaOrderPlace = EmptyList;
    List<float> BathGuestTimeline = EmptyList;
    List<float> SkiingGuestTimeline = EmptyList;
    List<int> WashingGuestTag = EmptyList;  // for each guest
    List<int> LuggageGuestTag = EmptyList;  // for each guest
    int LuggageGuestGroup = 0;
    int PetGuestGroup = 0;
    List<float> SpecialOrderFirstTime = EmptyList;
    List<float> SpecialOrderInterval = EmptyList;
    List<float> GhostEnterTime = EmptyList;
    List<int> GhostType = EmptyList;
    float SpecialServiceTwoRatio = 0;
    int SpecialServiceTwoArea = 0;  // a facility
    int StageOrderNum = 0;
    List<float> FirstStageOrderTime = EmptyList;
    List<float> StageOrderIntervalTime = EmptyList;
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
    List<float> RoomStayTime = EmptyList;
    List<int> RoomOrderCount = EmptyList;
    int RoomServiceLimit = 0;
    List<int> Chapter = EmptyList;  // places within the round that have a reward, in the order of the rewards
    std::string Reward1;
    std::string Reward2;
    std::string Reward3;
    FIELDS(HotelLoopLevelConfig, Id, GuestCount, Timeout, ObjectiveValue0, ObjectiveValue1, ObjectiveValue2,
           ObjectiveValue3, RoomServiceTotal, RoomStayTime, RoomOrderCount, RoomServiceLimit, Chapter, Reward1, Reward2,
           Reward3)
};
