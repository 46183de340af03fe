#pragma once
#include "config/hub/ConfigManagerBase.h"

// What events offer to each group of players. Lists of items and of their counts are read side by side; a product is a
// row of the shop's own table.
namespace Tamberlo::ConfigHub {

namespace ChallengeCupUserGroup {

struct Base {
    int Id = 0;
    List<int> HotelNotIn;  // maps where no cup takes place
    int CurrencyId = 0;    // the item that is the token
    FIELDS(Base, Id, HotelNotIn, CurrencyId)
};

// How a room of the cup is shown.
struct CupShow {
    int Id = 0;
    int RoomId = 0;
    std::string RoomName;
    std::string RoomDesc;
    std::string TabImage;
    std::string RoomImage;
    std::string RoomParticles;
    std::string TitleImage;
    std::string ShareTitle;
    std::string ShareDesc;
    std::string ShareImage;
    std::string UnlockMsg;
    List<int> ShareReward;  // an item and its count
    FIELDS(CupShow, Id, RoomId, RoomName, RoomDesc, TabImage, RoomImage, RoomParticles, TitleImage, ShareTitle,
           ShareDesc, ShareImage, UnlockMsg, ShareReward)
};

struct UserGroupMap {
    int Id = 0;
    int UserGroup = 0;
    int RewardGroup = 0;  // the GroupId of its Reward
    FIELDS(UserGroupMap, Id, UserGroup, RewardGroup)
};

// What tokens are multiplied by.
struct Reward {
    int Id = 0;
    int GroupId = 0;
    int UserGroup = 0;
    float DecoTokenFactor = 0;
    float DecoTokenAdFactor = 0;
    FIELDS(Reward, Id, GroupId, UserGroup, DecoTokenFactor, DecoTokenAdFactor)
};

// The levels of a day, in their order: the first row is for the first one.
struct LevelData {
    int Id = 0;
    int CostCoin = 0;
    int DecoToken = 0;
    int DecoTokenAd = 0;  // for watching an advert
    FIELDS(LevelData, Id, CostCoin, DecoToken, DecoTokenAd)
};

struct ChallengeCupUserGroupConfigManager
    : SegmentedModule<ChallengeCupUserGroupConfigManager, Base, CupShow, UserGroupMap, Reward, LevelData> {
    static constexpr ModuleInfo Info{"ChallengeCupUserGroup", 42, 39};
};

}  // namespace ChallengeCupUserGroup

// A welcome for players who come back after a long time.
namespace Recall {

struct RecallBase {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    List<int> OpenArg;  // s between two times, by how often it was; the last holds for all later ones
    int Duration = 0;   // s
    int BuyTimes = 0;
    FIELDS(RecallBase, Id, OpenType, OpenTypeParam, OpenArg, Duration, BuyTimes)
};

struct Bundle {
    int Id = 0;
    int BundleId = 0;
    int UserGroup = 0;
    int ShopItemId = 0;  // the product
    List<int> ItemId;
    List<int> ItemCount;
    int BuyTimes = 0;
    std::string Beizhufenlei;  // a remark
    FIELDS(Bundle, Id, BundleId, UserGroup, ShopItemId, ItemId, ItemCount, BuyTimes, Beizhufenlei)
};

// Tasks and logins of version 1 alone are there for players.
struct RecallTask {
    int Id = 0;
    int Version = 0;
    int Day = 0;
    int ObjectiveType = 0;
    int ObjectiveValue = 0;
    List<int> ItemId;
    List<int> ItemCount;
    FIELDS(RecallTask, Id, Version, Day, ObjectiveType, ObjectiveValue, ItemId, ItemCount)
};

struct RecallLogin {
    int Id = 0;
    int Version = 0;
    int Day = 0;
    List<int> ItemId;
    List<int> ItemCount;
    FIELDS(RecallLogin, Id, Version, Day, ItemId, ItemCount)
};

struct RecallConfigManager : SegmentedModule<RecallConfigManager, RecallBase, Bundle, RecallTask, RecallLogin> {
    static constexpr ModuleInfo Info{"Recall", 35, 32};
};

}  // namespace Recall

// From when on guests that players have asked for are there.
namespace CustomGuestAcceptApply {

struct GuestAcceptApply {
    int GuestId = 0;
    int AcceptApplyTimeSec = 0;  // server time
    FIELDS(GuestAcceptApply, GuestId, AcceptApplyTimeSec)
};

struct CustomGuestAcceptApplyConfigManager : SegmentedModule<CustomGuestAcceptApplyConfigManager, GuestAcceptApply> {
    static constexpr ModuleInfo Info{"CustomGuestAcceptApply", 65, 62};
};

}  // namespace CustomGuestAcceptApply

// The egg hunt.
namespace BundleEaster2022 {

struct Bundle {
    int Id = 0;
    int BundleId = 0;  // what it gives, in the tables of the event
    int UserGroup = 0;
    int ShopItemId = 0;  // the product
    FIELDS(Bundle, Id, BundleId, UserGroup, ShopItemId)
};

struct BundleEaster2022ConfigManager : SegmentedModule<BundleEaster2022ConfigManager, Bundle> {
    static constexpr ModuleInfo Info{"BundleEaster2022", 52, 49};
};

}  // namespace BundleEaster2022

// The haunted hotel.
namespace BundleHalloween2022 {

struct Bundle {
    int Id = 0;
    int GroupId = 0;  // the PurchaseBundleId of the event
    int UserGroup = 0;
    int ShopItemId = 0;  // the product
    FIELDS(Bundle, Id, GroupId, UserGroup, ShopItemId)
};

struct BundleHalloween2022ConfigManager : SegmentedModule<BundleHalloween2022ConfigManager, Bundle> {
    static constexpr ModuleInfo Info{"BundleHalloween2022", 65, 62};
};

}  // namespace BundleHalloween2022

}  // namespace Tamberlo::ConfigHub
