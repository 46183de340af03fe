#pragma once
#include "engine/data/Fields.h"

// The facilities of a map, what they make, and what they become when upgraded. Times are seconds.

// A kind of facility.
struct ToolsAreaConfig {
    int Id = 0;
    int Image = 0;
    bool LevelDependImage = false;
    List<int> Output = EmptyList;  // items that it makes
    bool ShowOutput = false;
    List<int> RelateID = EmptyList;
    bool AutoWork = false;
    bool TimeCost = false;
    bool ShowTimeCost = false;
    bool ShowTimeLast = false;
    bool ShowLove = false;
    List<int> ItemNeed = EmptyList;  // what it takes for each of them; 0: nothing
    std::string Audio;
    int Worker = 0;  // kind of staff
    int Type = 0;    // an eHotelComponentType
    int SpecialServiceType = 0;
    std::string ServiceIcon;     // a sprite
    int SpecialTriggerType = 0;  // when a guest asks: 1 before check-in, 2 after it, 3 before check-out, 4 after it
    List<int> VendingGoods = EmptyList;
    int VendingTriggerType = 0;  // the same
    int StandIn = 0;             // of a room: the type that is given in its place when that is free sooner
    bool ForAnyGuest = false;    // of a room: it is offered whether or not somebody still wishes for it
    bool WaylaysGuests = false;  // of a ghost area: who passes while a red ghost searches is held up there
    FIELDS(ToolsAreaConfig, Id, Image, LevelDependImage, Output, ShowOutput, RelateID, AutoWork, TimeCost, ShowTimeCost,
           ShowTimeLast, ShowLove, ItemNeed, Audio, Worker, Type, SpecialServiceType, ServiceIcon, SpecialTriggerType,
           VendingGoods, VendingTriggerType, StandIn, ForAnyGuest, WaylaysGuests)
};

// A place of the map with a facility.
struct ResponseAreaConfig {
    int Id = 0;
    std::string HungNode;  // the node of the map that shows it
    int PathNode = 0;      // where one stands to use it
    int ToolID = 0;        // the kind of facility
    int AreaSource = 0;
    int DependOnArea = 0;
    int WorkDependOnArea = 0;
    int ShadowNodeId = 0;  // where one waits for it; 0: at PathNode
    List<int> AreaNodeIds = EmptyList;
    List<std::string> PetPointAction = EmptyList;
    int NeedRobotForm = 0;
    FIELDS(ResponseAreaConfig, Id, HungNode, PathNode, ToolID, AreaSource, DependOnArea, WorkDependOnArea, ShadowNodeId,
           AreaNodeIds, PetPointAction, NeedRobotForm)
};

// What staff carry and guests ask for.
struct ItemsConfig {
    int Id = 0;
    std::string Name;
    int Type = 0;
    int FormulaId = 0;
    float ScaleInHand = 0;
    List<float> OffsetLeft = EmptyList;  // in the left hand
    List<float> OffsetRight = EmptyList;
    std::string GuestAvatar;
    bool HorizontalFlip = false;
    FIELDS(ItemsConfig, Id, Name, Type, FormulaId, ScaleInHand, OffsetLeft, OffsetRight, GuestAvatar, HorizontalFlip)
};

// The numbers of an upgrade, which differ between groups of players.
struct HotelUpgradeDataConfig {
    int Id = 0;
    int Patience = 0;
    List<int> Cost = EmptyList;   // what guests pay, by how patient they still are
    List<int> Cost1 = EmptyList;  // at check-in
    List<int> Cost2 = EmptyList;  // at check-out
    float TimeCost = 0;
    float TimeClean = 0;
    float TimeLast = 0;
    int Slots = 0;
    int ToolCount = 0;
    int Coins = 0;  // the price
    int Diamond = 0;
    float DeliveryTime = 0;
    FIELDS(HotelUpgradeDataConfig, Id, Patience, Cost, Cost1, Cost2, TimeCost, TimeClean, TimeLast, Slots, ToolCount,
           Coins, Diamond, DeliveryTime)
};

// A facility at one of its levels; a room goes by its type. Its numbers come from the data row at the same place.
struct HotelUpgradeConfig {
    int Id = 0;
    int ItemId = 0;  // the facility
    int Level = 0;
    std::string Name;
    std::string Desc;
    bool IsCombine = false;
    List<std::string> CombineImage = EmptyList;
    std::string Image;
    List<std::string> CombineImageUI = EmptyList;
    std::string ImageUI;
    std::string ImageVirtual;
    int SlotsUpgradeShow = 0;
    int Patience = 0;
    List<int> Cost = EmptyList;
    List<int> Cost1 = EmptyList;
    List<int> Cost2 = EmptyList;
    float TimeCost = 0;
    float TimeClean = 0;
    float TimeLast = 0;
    int Slots = 0;
    int ToolCount = 0;
    int LoveBonus = 0;
    int Coins = 0;
    int Diamond = 0;
    float DeliveryTime = 0;
    int UnlockLevelId = 0;       // the level with which it comes
    int AutoUpgradeLevelId = 0;  // the level with which it upgrades by itself
    int RecommendPriority = 0;
    int ShowPriority = 0;
    std::string Demonstration;
    List<float> PetPatience = EmptyList;
    List<int> PetPointCat = EmptyList;
    List<int> PetPointDog = EmptyList;
    List<int> PetPointCommon = EmptyList;
    float RobotEnergy = 0;
    bool IsFlyingBroom = false;
    float WaterVolume = 0;
    float HotWaterTime = 0;
    float BlueGhostSobTime = 0;
    float FeedPortVolume = 0;
    float MoveSpeed = 0;

    void CopyFrom(const HotelUpgradeDataConfig& data);
    FIELDS(HotelUpgradeConfig, Id, ItemId, Level, Name, Desc, IsCombine, CombineImage, Image, CombineImageUI, ImageUI,
           ImageVirtual, SlotsUpgradeShow, Patience, Cost, Cost1, Cost2, TimeCost, TimeClean, TimeLast, Slots,
           ToolCount, LoveBonus, Coins, Diamond, DeliveryTime, UnlockLevelId, AutoUpgradeLevelId, RecommendPriority,
           ShowPriority, Demonstration, PetPatience, PetPointCat, PetPointDog, PetPointCommon, RobotEnergy,
           IsFlyingBroom, WaterVolume, HotWaterTime, BlueGhostSobTime, FeedPortVolume, MoveSpeed)
};
