/*
 * Gives names to the path strings under which windows and templates are opened. UIManager uses
 * such a path twice: to create the window, and as the key of its map, compared letter by letter.
 * So one path means at most one window, and two constants with the same path share it. A mistake
 * in a path still compiles; it shows when Open logs that it can't create the window and returns
 * null. GetWorldMapName builds its path from a number instead.
 */
#pragma once
#include <string>

// The paths of windows and templates that several features open. Others stand in the features that own them.
namespace UINameConst {
// Inline gives the whole program one pointer for each constant, and constexpr has it ready before
// any code runs at start-up. The text is a literal and lives as long as the program. Compare it
// with other text as a std::string or string_view, since == between two const char* compares
// addresses.
inline constexpr const char* AdGiftUI = "HotelUI/AdsGift";
inline constexpr const char* AdGiftUINew = "HotelUI/AdsGiftNew";
inline constexpr const char* SpeedRaceLoginUI = "EventLevelRace/EventRaceLogin";
inline constexpr const char* SpeedRaceRewardUI = "EventLevelRace/EventRaceRank";
inline constexpr const char* SpeedRaceMainUI = "EventLevelRace/EventRaceMain";
inline constexpr const char* WorldLoadingUI = "TarvikMaps/WorldCommon/Plane_Loading";
inline constexpr const char* Day30UIOp = "TarvikUI/Daily30BounsOp/Tarvik0Bouns";
inline constexpr const char* NewEventUI = "TarvikUI/Common/NewEvent";
inline constexpr const char* PurchaseLifeUI = "TarvikUI/PurchaseLife/PurchaseLife";
inline constexpr const char* StarterOfferUI = "TarvikUI/SpecialOffers/HotelStarterPack";
// This path and the next differ only in the final 1, yet they are two keys: both windows can exist
// at once, and CloseWindow with one path doesn't find the other.
inline constexpr const char* SpecialOfferUI = "TarvikUI/SpecialOffers/HotelSpecialOffer";
inline constexpr const char* OtherSpecialOfferUI = "TarvikUI/SpecialOffers/HotelSpecialOffer1";
inline constexpr const char* UpgradeAcceleratePackUI = "TarvikUI/SpecialOffers/HotelUpgradeAcceleratePack";
inline constexpr const char* HotelGameUI = "TarvikUI/GameUI/HotelGameUI";
inline constexpr const char* ChooseProgressUI = "TarvikUI/ChooseProgress/ChooseProgress";
inline constexpr const char* InviteBackroundUI = "TarvikUI/Invite/InviteBackground";
inline constexpr const char* MapFinishUI = "TarvikUI/MapFinished/MapFinished";
inline constexpr const char* PurchaseItemUI = "TarvikUI/PurchaseItem/PurchaseItem";
inline constexpr const char* JournalUpgradeUI = "TarvikUI/JournalUI/JournalUIUpgrade";
inline constexpr const char* JournalUI = "TarvikUI/JournalUI/HotelJournalUI";
inline constexpr const char* LevelChanceUI = "TarvikUI/Level/LevelChance";
inline constexpr const char* LevelChanceVideoUI = "TarvikUI/Level/LevelChanceVideo";
inline constexpr const char* LevelDeliveryUI = "TarvikUI/MainUI/DeliveryArrive";
inline constexpr const char* LevelProgressRewardUI = "TarvikUI/MainUI/LevelProgressMask";
inline constexpr const char* DialogueUI = "TarvikUI/Dialogues/Dialogues";
inline constexpr const char* DialogueUIOp = "TarvikUI/Dialogues/DialoguesOp";
// Ends in Pause just as UICookingPause does, but in another folder. The folder is part of the key,
// so code that must know of either has to ask for both.
inline constexpr const char* GamePause = "TarvikUI/PauseUI/Pause";
inline constexpr const char* LevelResult = "TarvikUI/Level/LevelResult";
inline constexpr const char* LevelFail = "TarvikUI/Level/LevelFailed";
inline constexpr const char* UpgradeUI = "TarvikUI/UpgradeUp/HotelUpgrade";
inline constexpr const char* LevelObjUI = "TarvikUI/UpgradeUp/LevelObjective";
inline constexpr const char* WatchVideoUI = "TarvikUI/WatchVideoUI/WatchVideoUI";
inline constexpr const char* LevelObjShort = "TarvikUI/Level/LevelObjectiveShort";
// A constant needn't be named like its template: this one opens ClaimReward. When a window class
// goes by the template's name, changing the path also changes which class is looked for.
inline constexpr const char* GiftBagWindow = "TarvikUI/ClaimReward/ClaimReward";
inline constexpr const char* ListGiftBagWindow = "TarvikUI/ClaimReward/ListGiftBag";
inline constexpr const char* DeliveryUI = "TarvikUI/MainUI/Delivery";
// The only path here that begins with UI/. UIManager neither adds nor strips a prefix, so the
// string is the key just as it stands.
inline constexpr const char* BubbleClose = "UI/TarvikUI/Common/BubbleCloseButton";
inline constexpr const char* UIFinishedRoomSaveShare = "UIFinishedRoomSaveShare";
inline constexpr const char* UIDecorationMain = "Home/UIDecorationMain";
inline constexpr const char* UIRoomCaptureController = "TarvikUI/Postcards/UIPostcardsShare";
inline constexpr const char* UIRoomSelect = "TarvikMaps/WorldCommon/RoomSelect";
inline constexpr const char* UIMainGroup = "TarvikUI/MainUI/UIMainGroup";
inline constexpr const char* UIMsgBox = "Home/UIMsgBox";
inline constexpr const char* UIMsgBoxWithTexture = "Home/UIMsgBoxWithTexture";
inline constexpr const char* UICurrencyGroup = "TarvikUI/Common/UICurrencyGroup";
inline constexpr const char* UIGuidePortrait = "Home/UIGuidePortrait";
inline constexpr const char* UIPublicReward = "Home/UIPublicReward";
inline constexpr const char* UICameraDebug = "UICameraDebug";
inline constexpr const char* GameShopPanel = "GameShopPanelController.AssetPath";
inline constexpr const char* UIGallerySpin = "Home/UIGallerySpin";
inline constexpr const char* UIDecorationExpBar = "TarvikUI/MainUI/UIDecorationExpBar";
inline constexpr const char* UIUnlockPanel = "Home/UIUnlockPanel";
inline constexpr const char* UIHomeComplete = "TarvikUI/Common/Home_complete_UI";
inline constexpr const char* UITipBox = "Home/UITipBox";
inline constexpr const char* UIFashion = "TarvikUI/Fashion/HotelFashion";
inline constexpr const char* UIPurchaseFashion = "TarvikUI/Fashion/UIPurchaseFashion";
inline constexpr const char* UILevelProperty = "Common/LevelProperty";
inline constexpr const char* UIDailyTask = "Common/UIDailyTask";
inline constexpr const char* Notice4 = "Common/Notice4";
inline constexpr const char* UICookingPause = "Common/Pause";
inline constexpr const char* UIDeliveryPanel = "Home/UIDeliveryPanel";
inline constexpr const char* UIWaiting = "Common/Waiting";
inline constexpr const char* PiggyBankMainUI = "PiggyBank/PiggyBankMainUI";
inline constexpr const char* UITransition = "Home/UITransition";
inline constexpr const char* UIContactUs = "Common/UIContactUs";
inline constexpr const char* FBMailBox = "TarvikUI/Mail/FBMailBox";
inline constexpr const char* Settings = "TarvikUI/Setting/Setting";
// One fixed path, unlike those of GetWorldMapName, which depend on the chapter.
inline constexpr const char* WorldMap = "TarvikMaps/WorldCommon/WorldMap";
inline constexpr const char* UILackOfStar = "TarvikUI/LackOfStar/LackOfStar";
inline constexpr const char* UILackOfStarHelp = "TarvikUI/LackOfStar/LackOfStarHelp";
inline constexpr const char* UIShopBaseBundleItem = "Home/UIShopBaseBundleItem";
inline constexpr const char* UIShopBaseCommodityItem = "Home/UIShopBaseCommodityItem";
inline constexpr const char* UIShopBaseCommodityAbbreviationItem = "Home/UIShopBaseCommodityAbbreviationItem";
inline constexpr const char* UIShopBaseBundleCommodityItem1 = "Home/UIShopBaseBundleCommodityItem1";
inline constexpr const char* UIShopTimeLimitedActivityBundleItem1 = "Home/UIShopTimeLimitedActivityBundleItem1";
inline constexpr const char* UIShopTimeLimitedActivityBundleItem2 = "Home/UIShopTimeLimitedActivityBundleItem2";
inline constexpr const char* PostCardMainUI = "TarvikUI/Postcards/UIPostcardsRoomUI";
inline constexpr const char* AmbassadorLoginUI = "EventAmbassador/UINotice";
// The same path as AmbassadorMainUI, hence one window under two names. Opening it by the second
// name while it exists reuses it with the class it was created with, and closing it by either name
// closes it for both.
inline constexpr const char* AmbassadorRewardUI = "EventAmbassador/UIMain";
inline constexpr const char* AmbassadorMainUI = "EventAmbassador/UIMain";

// The world's number is the id less 1000: 1003 gives World3/WorldMap3. No range is checked, so
// 1000 gives World0/WorldMap0 and 999 gives World-1/WorldMap-1. The result is a new string, which
// must be kept as long as a pointer from its c_str() is in use.
inline std::string GetWorldMapName(int chapterId) {
    std::string world = std::to_string(chapterId - 1000);
    return "World" + world + "/WorldMap" + world;
}
}  // namespace UINameConst
