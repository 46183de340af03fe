#pragma once
#include "engine/data/Fields.h"

// The tables that describe the worlds and their maps.
namespace Tamberlo::ConfigHub::World {

// A hotel.
struct Maps {
    int MapId = 0;
    int WorldId = 0;
    bool IsActivityMap = false;  // an event's, outside of the main line
    int ActivityMapType = 0;
    std::string MapTheme;  // the ThemeKey of its theme
    std::string MapName;
    std::string MapMusic;
    std::string HomeMusic;
    std::string MapFilePath;  // the scene's template
    std::string MapImage;
    int OpenMap = 0;        // the one opened by finishing this; 0: none
    bool IsInGame = false;  // can be played in the main line
    std::string FinishDesc;
    std::string NextDestination;
    std::string NextSeat;
    std::string UnlockMapDesc;
    int UnlockBgNode = 0;      // the decoration that changes the background
    std::string ChangeBgPath;  // the old background in the scene
    List<int> CommentIdList;
    int MapReward = 0;
    int MapRewardNum = 0;
    int StarLevel = 0;       // stars needed to go on here while the next map is locked
    int LevelCount = 0;      // levels with rows of their own; those above are loop levels
    int LoopLevelCount = 0;  // how many levels one run of loop levels has
    int LevelLimit = 0;      // the last level number
    int VIPCheckbouns = 0;
    int LikeMultiplier = 0;
    int VIPMultiplier = 0;  // the multipliers are coins for each at the end of a level
    int SmileMultiplier = 0;
    int RoomMultiplier = 0;
    int OrderMultiplier = 0;
    int GuestMultiplier = 0;
    int ItemMultiplier = 0;
    int RoomTypePlus = 0;
    int IdleUnlockLevel = 0;
    int IdleItem = 0;
    int IdleItemNum = 0;
    int IdleDuration = 0;
    float MoveSpeedFactor = 0;
    float CustomerSpeedFactor = 0;
    float RoleScale = 0;          // of all figures
    List<int> InViewOffset;       // x, y of the camera
    List<int> InViewOffset_Ipad;  // the same for screens of 16:10 and squarer
    List<int> OutViewOffset;
    List<int> OutViewOffset_Ipad;
    float InViewScale = 0;
    float InViewScale_Ipad = 0;
    float OutViewScale = 0;
    float OutViewScale_Ipad = 0;
    float CanvasScalerMatch = 0;
    int PathMethod = 0;          // 2: straight ahead
    int DefaultExitMapWay = 0;   // how guests leave: 2, 5, 8 and 9 are special vehicles
    int SpecialProcessType = 0;  // 1: there is a lift
    bool IsGiveUpLevelChance = false;
    bool EnableSpecialOrderHandler = false;
    float EmployeeSpeedRate = 0;
    float GuestSpeedRate = 0;
    float ComponentDtRate = 0;
    float GuestPatienceDtRate = 0;
    float TimelineDtRate = 0;
    int SpeedupPopUpLevel = 0;    // from which the speed-up pack is offered
    int SpeedupTims = 0;          // upgrades before it is
    int SpeedupCD = 0;            // seconds of rest after a round of offers
    int SpeedupBoxTimes = 0;      // offers in a round
    int DownloadUnlockLevel = 0;  // from which the next map is downloaded
    List<int> LevelChanceCost;    // of going on after a failure
    FIELDS(Maps, MapId, WorldId, IsActivityMap, ActivityMapType, MapTheme, MapName, MapMusic, HomeMusic, MapFilePath,
           MapImage, OpenMap, IsInGame, FinishDesc, NextDestination, NextSeat, UnlockMapDesc, UnlockBgNode,
           ChangeBgPath, CommentIdList, MapReward, MapRewardNum, StarLevel, LevelCount, LoopLevelCount, LevelLimit,
           VIPCheckbouns, LikeMultiplier, VIPMultiplier, SmileMultiplier, RoomMultiplier, OrderMultiplier,
           GuestMultiplier, ItemMultiplier, RoomTypePlus, IdleUnlockLevel, IdleItem, IdleItemNum, IdleDuration,
           MoveSpeedFactor, CustomerSpeedFactor, RoleScale, InViewOffset, InViewOffset_Ipad, OutViewOffset,
           OutViewOffset_Ipad, InViewScale, InViewScale_Ipad, OutViewScale, OutViewScale_Ipad, CanvasScalerMatch,
           PathMethod, DefaultExitMapWay, SpecialProcessType, IsGiveUpLevelChance, EnableSpecialOrderHandler,
           EmployeeSpeedRate, GuestSpeedRate, ComponentDtRate, GuestPatienceDtRate, TimelineDtRate, SpeedupPopUpLevel,
           SpeedupTims, SpeedupCD, SpeedupBoxTimes, DownloadUnlockLevel, LevelChanceCost)
};

// A world of hotels with a coin of its own.
struct Worlds {
    int WorldId = 0;
    std::string WorldName;
    int InitiallyUnlocked = 0;
    std::string LockTip;
    bool IsActivityWorld = false;  // an event's
    int MapsNum = 0;
    int CoinId = 0;         // the item that is its coin
    int CurrencyRatio = 0;  // coins for a diamond
    std::string LevelWinCoinImage;
    std::string LevelTopCoinImage;
    std::string UpgradeCoinIconImage;
    std::string UpgradeCoinIconImage1;
    std::string UpgradeCoinIconImage2;
    std::string UpgradePatienceImage;
    std::string UpgradeTimeCostImage;
    std::string UpgradeTimeCleanImage;
    std::string UpgradeSlotImage;
    std::string UpgradeCountImage;
    std::string UpgradeLoveImage;
    std::string UpgradeEnergyImage;
    std::string WorldBGM;
    std::string NewWorldEntranceBg;
    std::string NewWorldEntranceBarCode;
    std::string PayEffect;
    std::string FlyCoinEffect;
    int Pre_id = 0;
    int PrePagePos = 0;
    int Post_id = 0;
    int PostPagePos = 0;
    int UnlockChapterKey = 0;
    List<int> ScrollPagePos;
    std::string CheckoutCoin;
    std::string GameCoin;
    std::string GameCoinDouble;
    std::string LevelVectoryCoin;
    std::string LevelVectoryCoinDouble;
    std::string DailyBonusCoin;
    FIELDS(Worlds, WorldId, WorldName, InitiallyUnlocked, LockTip, IsActivityWorld, MapsNum, CoinId, CurrencyRatio,
           LevelWinCoinImage, LevelTopCoinImage, UpgradeCoinIconImage, UpgradeCoinIconImage1, UpgradeCoinIconImage2,
           UpgradePatienceImage, UpgradeTimeCostImage, UpgradeTimeCleanImage, UpgradeSlotImage, UpgradeCountImage,
           UpgradeLoveImage, UpgradeEnergyImage, WorldBGM, NewWorldEntranceBg, NewWorldEntranceBarCode, PayEffect,
           FlyCoinEffect, Pre_id, PrePagePos, Post_id, PostPagePos, UnlockChapterKey, ScrollPagePos, CheckoutCoin,
           GameCoin, GameCoinDouble, LevelVectoryCoin, LevelVectoryCoinDouble, DailyBonusCoin)
};

// What is different on some maps.
struct MapThemes {
    int ThemeId = 0;
    std::string ThemeKey;
    bool UseEnergy = false;
    bool UseUiVariant = false;
    std::string UiVariantKey;  // ends the names of the windows that are different
    List<std::string> UseNodes;
    List<std::string> HideNodes;
    bool UseSpecifiedCharacter = false;
    std::string SpecifiedCharacter;
    List<std::string> AllowedActivities;
    List<std::string> NotAllowedActivities;
    FIELDS(MapThemes, ThemeId, ThemeKey, UseEnergy, UseUiVariant, UiVariantKey, UseNodes, HideNodes,
           UseSpecifiedCharacter, SpecifiedCharacter, AllowedActivities, NotAllowedActivities)
};

// How a map is balanced for a group of players.
struct MapsUserGroup {
    int Id = 0;
    int MapId = 0;
    int UserGroup = 0;
    std::string Level;  // the names of the tables, in the map's own text, that this group plays with
    std::string LevelLoop;
    std::string UpgradeData;
    std::string SpecialGuest;
    FIELDS(MapsUserGroup, Id, MapId, UserGroup, Level, LevelLoop, UpgradeData, SpecialGuest)
};

// The same for a second split of the players.
struct MapsUserGroupB : MapsUserGroup {
    FIELDS(MapsUserGroupB, Id, MapId, UserGroup, Level, LevelLoop, UpgradeData, SpecialGuest)
};

}  // namespace Tamberlo::ConfigHub::World
