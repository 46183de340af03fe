#pragma once
#include "config/hub/ConfigManagerBase.h"

// What is offered at the right moment, for each group of players. Lists of items and of their counts are read side by
// side; a product is a row of the shop's own table.
namespace Tamberlo::ConfigHub {

// Bundles that are offered for a while when something has happened.
namespace SpecialOffer {

struct BundleGroup {
    int Id = 0;
    int UserGroup = 0;
    int SpecialOfferGroup = 0;
    FIELDS(BundleGroup, Id, UserGroup, SpecialOfferGroup)
};

// What holds for all offers of an occasion.
struct BundleType {
    int Id = 0;  // 1 new player, 2 level, 3 lost level, 4 lost special level, 5 just installed
    int UserGroup = 0;
    int MaxCount = 0;         // at the same time
    bool BundleCoin = false;  // after a defeat the chains offer their BundleCoin
    int TimeFrozen = 0;       // s without offers after one was turned down; below 0: for ever
    FIELDS(BundleType, Id, UserGroup, MaxCount, BundleCoin, TimeFrozen)
};

// Bundles that are offered one after the other. Times are seconds.
struct BundleChain {
    int Id = 0;
    int SpecialOfferGroup = 0;
    int OfferType = 0;           // the Id of its BundleType
    int TriggerType = 0;         // a level, a kind of map, or for 5 the least age of the installation
    int TriggerLevel = 0;        // number of the level, or for 5 the greatest age; 0: any
    int TriggerParam = 0;        // why the level was lost; 0: any
    int TriggerBundleType = 0;   // the next comes after 0, 1 a won level, 2 defeats
    int TriggerBundleParam = 0;  // how many defeats
    int TimeDuration = 0;        // of each bundle
    int TimeAlive = 0;           // of the chain; 0: no end
    int TimeTrigger = 0;         // between a purchase and the next bundle
    List<int> Bundle;
    List<int> BundleCoin;
    FIELDS(BundleChain, Id, SpecialOfferGroup, OfferType, TriggerType, TriggerLevel, TriggerParam, TriggerBundleType,
           TriggerBundleParam, TimeDuration, TimeAlive, TimeTrigger, Bundle, BundleCoin)
};

struct Bundle {
    int Id = 0;
    int ShopItemId = 0;  // the product
    std::string Title;
    std::string Desc;
    std::string Discount;
    std::string OriginPrice;
    std::string CurPrice;
    List<int> RewardItemList;
    List<int> RewardItemCountList;
    std::string Icon;
    FIELDS(Bundle, Id, ShopItemId, Title, Desc, Discount, OriginPrice, CurPrice, RewardItemList, RewardItemCountList,
           Icon)
};

// Must be there, though nobody reads it.
struct SpecialOfferGroupConfig {
    int Id = 0;
    int SpecialOfferGroup = 0;
    int OfferType = 0;
    int Param1 = 0;
    int Param2 = 0;
    List<int> BundleIds;
    List<int> BundleIds2;
    int Duration = 0;
    int ResetTime = 0;
    std::string Group;
    FIELDS(SpecialOfferGroupConfig, Id, SpecialOfferGroup, OfferType, Param1, Param2, BundleIds, BundleIds2, Duration,
           ResetTime, Group)
};

struct SpecialOfferConfigManager : SegmentedModule<SpecialOfferConfigManager, BundleGroup, BundleType, BundleChain,
                                                   Bundle, SpecialOfferGroupConfig> {
    static constexpr ModuleInfo Info{"SpecialOffer", 68, 66};
};

}  // namespace SpecialOffer

// A row of gifts, bought one after the other.
namespace StageGift {

// The gifts of a group of players, each unlocked by the one before.
struct Control {
    int Id = 0;  // rises; the Id of its Reward
    int GiftGroupId = 0;
    int UserGroup = 0;
    int PreGiftGroupId = 0;  // the GiftGroupId of the one before; -1: none
    int ShopItemId = 0;      // the product; -1: free
    FIELDS(Control, Id, GiftGroupId, UserGroup, PreGiftGroupId, ShopItemId)
};

struct Reward {
    int Id = 0;
    List<int> Items;
    List<int> ItemsCount;
    std::string Discount;
    int ChestLook = 0;
    FIELDS(Reward, Id, Items, ItemsCount, Discount, ChestLook)
};

// When it opens.
struct Base {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    FIELDS(Base, Id, OpenType, OpenTypeParam)
};

struct StageGiftConfigManager : SegmentedModule<StageGiftConfigManager, Control, Reward, Base> {
    static constexpr ModuleInfo Info{"StageGift", 1, 1};
};

}  // namespace StageGift

// Another such row. What is in its gifts stands in the tables of the event.
namespace CorsairGift {

using Control = StageGift::Control;  // its GiftGroupId is its place in the window, from 1

struct CorsairGiftConfigManager : SegmentedModule<CorsairGiftConfigManager, Control> {
    static constexpr ModuleInfo Info{"CorsairGift", 62, 59};
};

}  // namespace CorsairGift

// A pack for players who wait for many deliveries.
namespace UpgradeSpeedUp {

struct SpeedUpBundle {
    int Id = 0;
    int UserGroup = 0;
    int ShopItemId = 0;  // the product
    std::string Discount;
    List<int> RewardItemList;
    List<int> RewardItemCountList;
    FIELDS(SpeedUpBundle, Id, UserGroup, ShopItemId, Discount, RewardItemList, RewardItemCountList)
};

struct UpgradeSpeedUpConfigManager : SegmentedModule<UpgradeSpeedUpConfigManager, SpeedUpBundle> {
    static constexpr ModuleInfo Info{"UpgradeSpeedUp", 52, 49};
};

}  // namespace UpgradeSpeedUp

namespace BundleMagicGift {

struct Bundle {
    int Id = 0;
    int BundleId = 0;
    int UserGroup = 0;
    int ShopId = 0;       // the product
    int RewardGroup = 0;  // what it gives, in the tables of the event
    FIELDS(Bundle, Id, BundleId, UserGroup, ShopId, RewardGroup)
};

struct BundleMagicGiftConfigManager : SegmentedModule<BundleMagicGiftConfigManager, Bundle> {
    static constexpr ModuleInfo Info{"BundleMagicGift", 1, 1};
};

}  // namespace BundleMagicGift

// Gifts with an outfit.
namespace BundleFashionGift {

struct Bundle {
    int Id = 0;
    int GroupId = 0;  // the BundleGroup of gifts, in the tables of the event
    int UserGroup = 0;
    int ShopItemId = 0;  // the product
    std::string Discount;
    FIELDS(Bundle, Id, GroupId, UserGroup, ShopItemId, Discount)
};

struct BundleFashionGiftConfigManager : SegmentedModule<BundleFashionGiftConfigManager, Bundle> {
    static constexpr ModuleInfo Info{"BundleFashionGift", 70, 68};
};

}  // namespace BundleFashionGift

// Which gifts are offered together.
namespace BundleIndependenceDay {

struct Bundle {
    int Id = 0;
    int UserGroup = 0;
    List<int> GiftList;  // exactly four gifts, in the tables of the event
    FIELDS(Bundle, Id, UserGroup, GiftList)
};

struct BundleIndependenceDayConfigManager : SegmentedModule<BundleIndependenceDayConfigManager, Bundle> {
    static constexpr ModuleInfo Info{"BundleIndependenceDay", 58, 55};
};

}  // namespace BundleIndependenceDay

// Packs for diamonds.
namespace DiamondGift {

// When the offer begins.
struct DiamondGiftBase {
    int UnlockMap = 0;  // counted from 1
    int TriggerLevel = 0;
    FIELDS(DiamondGiftBase, UnlockMap, TriggerLevel)
};

struct DiamondGiftControl {
    int Id = 0;
    int UserGroup = 0;
    List<int> Condition;  // from and below how many diamonds the player has
    int BundleID = 0;     // the DiamondGiftReward
    FIELDS(DiamondGiftControl, Id, UserGroup, Condition, BundleID)
};

struct DiamondGiftReward {
    int Id = 0;
    List<int> Items;
    List<int> ItemsCount;
    int OriginalPrice = 0;
    std::string Discount;
    int DiscountPrice = 0;  // diamonds
    int Duration = 0;       // s
    int Cd = 0;
    FIELDS(DiamondGiftReward, Id, Items, ItemsCount, OriginalPrice, Discount, DiscountPrice, Duration, Cd)
};

struct DiamondGiftConfigManager
    : SegmentedModule<DiamondGiftConfigManager, DiamondGiftBase, DiamondGiftControl, DiamondGiftReward> {
    static constexpr ModuleInfo Info{"DiamondGift", 35, 32};
};

}  // namespace DiamondGift

}  // namespace Tamberlo::ConfigHub
