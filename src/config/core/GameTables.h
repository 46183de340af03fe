#pragma once
#include "engine/data/Fields.h"

// Tables that hold for the whole game. Texts that players read are named by their keys.

// Fields named Lock, Open or Unlock are the ids of the levels from which something is there.
struct HotelGlobalConfig {
    int MaxUserEnergy = 0;
    int EnergyRefillTime = 0;  // seconds
    int EnergyRefillAmount = 0;
    int CoinInitialAmount = 0;
    int GemInitialAmount = 0;
    int EnergyGemPrice = 0;
    float WaiterMoveSpeed = 0;
    float ReceptionistMoveSpeed = 0;
    int LockLike = 0;
    int LockSmile = 0;
    int LockRoomType = 0;
    int LockVip = 0;
    int DailyBonusUnlockLevel = 0;
    int LikeUsUnlockLevel = 0;
    int AchievementUnlockLevel = 0;
    int DailyTaskUnlockLevel = 0;
    int RateUsUnlockLevel = 0;
    int FacebookLoginUnlockLevel = 0;
    int SmallMagicFoodMaxCount = 0;
    int FBFriendEnergyDailyClaimLimitation = 0;
    int GameVersion = 0;
    int InviteRewardDiamond = 0;
    int InviteRewardLevel = 0;
    int ShareGuideTime = 0;  // minutes
    List<int> ShareGuideDays = EmptyList;
    int AnouncementUnlockLevel = 0;
    int SeverActivityDataFetchCD = 0;
    int FailBoostRecommendationUnlockLevel = 0;
    int RemoveAdPopUpUnlockLevel = 0;
    int RemoveAdPopUpDailyLimit = 0;
    int RemoveAdPopUpShowAdCount = 0;
    int GoldOrderRatio = 0;
    int DeliveryPrice = 0;  // seconds of a delivery that a diamond saves
    int KeepWinTime = 0;    // seconds
    int OpenUpgradeButton = 0;
    int OpenMapButton = 0;
    int OpenFashionButton = 0;
    bool EnableOrderGenerator = false;
    bool EnableDynamicDifficulty = false;
    List<std::string> Language = EmptyList;
    List<int> LevelChanceCost = EmptyList;
    List<int> HideUpgradeLevel = EmptyList;
    List<int> ResetWaiterLevel = EmptyList;
    int OpenEventButton = 0;
    int LevelProgressTips = 0;
    std::string GroupDescription;
    int CancelMoveUnlockLevel = 0;
    int PostcardUnlockLevel = 0;
    int SaleUnlockLevel = 0;
    List<std::string> HotelStarRatingDescription;
    int PortraitUnlockLevel = 0;
    int MapAlwaysPetGroup = 0;  // the pets that live in a foster zone
    List<int> BoosterTipInfo1 = EmptyList;
    List<int> BoosterTipInfo2 = EmptyList;
    int ForbidADRevenueUSDCents = 0;
    int PushNotifyGuidePassLevel = 0;
    int PushNoifiyPlayTimeLimit = 0;
    List<int> PushNotifyRegisterDays;
    int LevelAdReviveCount = 0;
    int AdGiftUnlockLevel = 0;
    float CreateGuestDelayTime = 0;
    float LevelResultContinueBtnTime = 0;
    int MoveSpeedItemId = 0;     // the facility that makes staff faster
    int LevelRedHint = 0;        // the last level with hints
    float LevelRedHintTime = 0;  // seconds without a tap
    float CyberRobotSpeed = 0;
    uint64_t SaveDogUnlock = 0;  // not for players who installed the game earlier
    int SaveDogFirstLevel = 0;
    FIELDS(HotelGlobalConfig, MaxUserEnergy, EnergyRefillTime, EnergyRefillAmount, CoinInitialAmount, GemInitialAmount,
           EnergyGemPrice, WaiterMoveSpeed, ReceptionistMoveSpeed, LockLike, LockSmile, LockRoomType, LockVip,
           DailyBonusUnlockLevel, LikeUsUnlockLevel, AchievementUnlockLevel, DailyTaskUnlockLevel, RateUsUnlockLevel,
           FacebookLoginUnlockLevel, SmallMagicFoodMaxCount, FBFriendEnergyDailyClaimLimitation, GameVersion,
           InviteRewardDiamond, InviteRewardLevel, ShareGuideTime, ShareGuideDays, AnouncementUnlockLevel,
           SeverActivityDataFetchCD, FailBoostRecommendationUnlockLevel, RemoveAdPopUpUnlockLevel,
           RemoveAdPopUpDailyLimit, RemoveAdPopUpShowAdCount, GoldOrderRatio, DeliveryPrice, KeepWinTime,
           OpenUpgradeButton, OpenMapButton, OpenFashionButton, EnableOrderGenerator, EnableDynamicDifficulty, Language,
           LevelChanceCost, HideUpgradeLevel, ResetWaiterLevel, OpenEventButton, LevelProgressTips, GroupDescription,
           CancelMoveUnlockLevel, PostcardUnlockLevel, SaleUnlockLevel, HotelStarRatingDescription, PortraitUnlockLevel,
           MapAlwaysPetGroup, BoosterTipInfo1, BoosterTipInfo2, ForbidADRevenueUSDCents, PushNotifyGuidePassLevel,
           PushNoifiyPlayTimeLimit, PushNotifyRegisterDays, LevelAdReviveCount, AdGiftUnlockLevel, CreateGuestDelayTime,
           LevelResultContinueBtnTime, MoveSpeedItemId, LevelRedHint, LevelRedHintTime, CyberRobotSpeed, SaveDogUnlock,
           SaveDogFirstLevel)
};

// What a player can own.
struct HotelItemConfig {
    int Id = 0;
    std::string Name;
    int Type = 0;
    int SubId = 0;
    int Duration = 0;  // of its effect
    int UnlockLevel = 0;
    int InitAmount = 0;       // a new player's
    int CompositeAmount = 0;  // how many fragments make one
    float EffectRatio = 0;
    int CostDiamond = 0;
    int PurchaseCount = 0;
    std::string Image;
    std::string ImageSmall;
    std::string Desc;
    std::string FlyImage;
    std::string AtlasPath;
    std::string Effect;
    int HoldingLimit = 0;  // what is above is exchanged
    List<int> ExchangeItemIds;
    List<int> ExchangeItemCounts;
    FIELDS(HotelItemConfig, Id, Name, Type, SubId, Duration, UnlockLevel, InitAmount, CompositeAmount, EffectRatio,
           CostDiamond, PurchaseCount, Image, ImageSmall, Desc, FlyImage, AtlasPath, Effect, HoldingLimit,
           ExchangeItemIds, ExchangeItemCounts)
};

// What is sold for money.
struct HotelShopConfig {
    int Id = 0;
    float Price = 0;
    int ProductType = 0;  // decides what a purchase grants
    int PurchaseType = 0;
    std::string Product_Id;
    std::string Product_Id_IOS;
    float ShowDiscount = 0;
    FIELDS(HotelShopConfig, Id, Price, ProductType, PurchaseType, Product_Id, Product_Id_IOS, ShowDiscount)
};

// A tip of a guide outside of levels.
struct HotelTutorialConfig {
    int Id = 0;
    std::string Tips;
    List<int> Pos = EmptyList;
    int Character = 0;
    int LeftOrRight = 0;
    int ArrowType = 0;
    std::string Voice;
    std::string AnimaName;
    FIELDS(HotelTutorialConfig, Id, Tips, Pos, Character, LeftOrRight, ArrowType, Voice, AnimaName)
};

// A message while the game is closed.
struct NotificationConfig {
    int Id = 0;  // 1 upgrade delivered, 2 daily bonus, 3 reminder, 4 energy full
    std::string Text;
    int TimeInSecond = 0;
    List<int> RegisterDayLimit;  // days since the first start
    FIELDS(NotificationConfig, Id, Text, TimeInSecond, RegisterDayLimit)
};

struct NewVersionRewardConfig {
    int Id = 0;
    List<int> BundleItemList;
    List<int> BundleItemCountList;
    FIELDS(NewVersionRewardConfig, Id, BundleItemList, BundleItemCountList)
};

struct ShopDailyGiftConfig {
    int Id = 0;
    List<int> ItemID;
    List<int> ItemNum;
    FIELDS(ShopDailyGiftConfig, Id, ItemID, ItemNum)
};

struct CharacterSoundConfig {
    int Id = 0;
    std::string Character;  // the name of a guest's figure
    std::string HappySound;
    std::string AngrySound;
    FIELDS(CharacterSoundConfig, Id, Character, HappySound, AngrySound)
};

struct InviteChest {
    int Id = 0;
    int InviteChestFriendRequire = 0;
    int ChestType = 0;
    List<int> InviteChestGift;
    List<int> InviteChestNum;
    FIELDS(InviteChest, Id, InviteChestFriendRequire, ChestType, InviteChestGift, InviteChestNum)
};

// A picture that a player can choose.
struct UserPortrait {
    int Id = 0;
    int ItemId = 0;  // the item whose sprite it is
    std::string UnlockTip;
    int UnlockType = 0;
    int UnlockBehaviourType = 0;
    int UnlockParam = 0;
    int SortOrder = 0;
    FIELDS(UserPortrait, Id, ItemId, UnlockTip, UnlockType, UnlockBehaviourType, UnlockParam, SortOrder)
};

using UserPortraitFrame = UserPortrait;  // and the frame around it
