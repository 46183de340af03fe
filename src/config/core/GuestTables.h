#pragma once
#include "engine/data/Fields.h"

// The guests of a map's levels. Lists of two values are a least and a most, times are seconds.

// One guest of a level, with all that the guest will want.
struct HotelTimelineConfig {
    int Id = 0;
    int LevelId = 0;
    float SpawnInterval = 0;               // after the guest before
    int RoomType = 0;                      // 0: wants none
    List<int> SpecialService = EmptyList;  // facilities
    List<float> RoomServiceInterval = EmptyList;
    List<int> RoomService = EmptyList;
    float RoomStayTime = 0;
    int PatiencePhase = 0;  // which the guest starts with
    int GroupId = 0;        // of guests
    int BornType = 0;       // only guests of 0 count for the level
    bool IsDriving = false;
    bool IsVip = false;
    int SlotCount = 0;
    int VendingTools = 0;  // a facility; 0: none
    int PetGroupId = 0;    // 0: no pet
    bool IsSpaceVisitGuest = false;
    bool IsBathGuest = false;
    bool IsTheGuestNeedsWashing = false;
    bool IsTheGuestWithLuggage = false;
    bool IsSkiingGuest = false;
    FIELDS(HotelTimelineConfig, Id, LevelId, SpawnInterval, RoomType, SpecialService, RoomServiceInterval, RoomService,
           RoomStayTime, PatiencePhase, GroupId, BornType, IsDriving, IsVip, SlotCount, VendingTools, PetGroupId,
           IsSpaceVisitGuest, IsBathGuest, IsTheGuestNeedsWashing, IsTheGuestWithLuggage, IsSkiingGuest)
};

// A guest outside of the timeline.
struct SpecialGuestConfig {
    int LevelId = 0;
    float Spawn = 0;  // when the guest comes
    int Destination = 0;
    List<float> WaitTime = EmptyList;
    List<float> OrderInterval = EmptyList;
    int OrderCount = 0;  // how many are drawn
    List<int> OrderItems = EmptyList;
    List<int> OrderService = EmptyList;
    List<int> ItemsWeight = EmptyList;  // of OrderItems, then of OrderService
    int OrderRule = 0;                  // 0 mixed, 2 services first, else items first
    int GuestGroup = 0;
    std::string GuestAction;
    int GuestType = 0;
    FIELDS(SpecialGuestConfig, LevelId, Spawn, Destination, WaitTime, OrderInterval, OrderCount, OrderItems,
           OrderService, ItemsWeight, OrderRule, GuestGroup, GuestAction, GuestType)
};

// The same, as drawn for a running level.
struct SpecialTimelineConfig {
    int Id = 0;
    int LevelId = 0;
    float Spawn = 0;
    int Destination = 0;
    float WaitTime = 0;
    int OrderCount = 0;
    List<float> OrderInterval = EmptyList;
    List<int> OrderList = EmptyList;
    int GroupId = 0;
    std::string GuestAction;
    int GuestType = 0;
    FIELDS(SpecialTimelineConfig, Id, LevelId, Spawn, Destination, WaitTime, OrderCount, OrderInterval, OrderList,
           GroupId, GuestAction, GuestType)
};

// What guests of a kind have in common.
struct GuestGroupConfig {
    int Id = 0;
    float MoveSpeed = 0;
    float HotDuration = 0;  // above 0: comes in to cool down
    List<float> WatchDuration = EmptyList;
    List<float> Patience = EmptyList;  // one value a phase
    List<std::string> AvatarGroup = EmptyList;
    List<std::string> Viechles = EmptyList;  // what they may come in
    FIELDS(GuestGroupConfig, Id, MoveSpeed, HotDuration, WatchDuration, Patience, AvatarGroup, Viechles)
};

// Pets of which a guest brings one.
struct PetGroupConfig {
    int Id = 0;
    List<int> PetIdGroup = EmptyList;
    FIELDS(PetGroupConfig, Id, PetIdGroup)
};

// A colouring for skiing guests of that name.
struct SkiGuestColor {
    int Id = 0;
    std::string NpcName;
    std::string SkinName;
    List<std::string> SlotPrefix = EmptyList;  // parts of the figure, by how their names begin
    List<std::string> SlotColor = EmptyList;   // one each, such as "FFCC00"
    FIELDS(SkiGuestColor, Id, NpcName, SkinName, SlotPrefix, SlotColor)
};

// A level of a streak; rows of a group follow each other.
struct KeepWinConfig {
    int Id = 0;
    int GroupId = 0;
    int LevelId = 0;
    bool KeyLevel = false;
    std::string LevelImage;
    int GoldOrderCount = 0;
    List<int> Reward = EmptyList;
    List<int> RewardCount = EmptyList;
    FIELDS(KeepWinConfig, Id, GroupId, LevelId, KeyLevel, LevelImage, GoldOrderCount, Reward, RewardCount)
};

// How a level is eased after failures.
struct DynamicDifficultyConfig {
    int Id = 0;
    List<int> FailRange = EmptyList;  // from and to how many
    float TimelineAdjust = 0;         // adjustments are factors
    int CheckInLimit = 0;             // guests in the queue
    int RoomServiceLimit = 0;
    float GeneratorTimeLimitAdjust = 0;
    float PatienceAdjust = 0;
    float TimeCostAdjust = 0;
    float TimeCleanAdjust = 0;
    List<float> TimeRestAdjust = EmptyList;
    FIELDS(DynamicDifficultyConfig, Id, FailRange, TimelineAdjust, CheckInLimit, RoomServiceLimit,
           GeneratorTimeLimitAdjust, PatienceAdjust, TimeCostAdjust, TimeCleanAdjust, TimeRestAdjust)
};
