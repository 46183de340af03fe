#pragma once
#include "config/hub/ConfigManagerBase.h"

// What the shop sells and gives away, for each group of players. Lists of items and of their counts are read side by
// side; a product is a row of the shop's own table.
namespace Tamberlo::ConfigHub {

// The shop.
namespace Store {

// A kind of wares.
struct StoreItemType {
    std::string Id;       // names the code that shows and sells it
    int Style = 0;        // at home: 1 small, 2 big
    List<int> HomeOrder;  // in each row of that style; larger comes first
    int MainOrder = 0;    // on the main page
    FIELDS(StoreItemType, Id, Style, HomeOrder, MainOrder)
};

struct StoreItem {
    int Id = 0;
    std::string ItemType;
    List<int> Area;  // pages that show it: 1 home, 2 main
    int Order = 0;
    int Tag = 0;          // 1 liked, 2 hot
    std::string Templet;  // in UI/Store
    std::string Name;
    std::string Icon;
    int BuyCount = 0;  // a day; 0: any
    int IapId = 0;     // the product
    List<int> Items;
    List<int> ItemsCount;
    int CoolTime = 0;  // s until the daily gift comes again; 0: the next day
    FIELDS(StoreItem, Id, ItemType, Area, Order, Tag, Templet, Name, Icon, BuyCount, IapId, Items, ItemsCount, CoolTime)
};

// The daily gifts come one after the other, then from the start again.
struct DailyGift {
    int Id = 0;
    List<int> ItemID;
    List<int> ItemNum;
    FIELDS(DailyGift, Id, ItemID, ItemNum)
};

struct StoreConfigManager : SegmentedModule<StoreConfigManager, StoreItemType, StoreItem, DailyGift> {
    static constexpr ModuleInfo Info{"Store", 36, 33};
};

}  // namespace Store

// What is in the bundles of the shop.
namespace BundleStore {

// Which bundles a group of players is offered.
struct UserGroupMap {
    int Id = 0;
    int UserGroup = 0;
    int BundleGroup = 0;  // the GroupId of these bundles
    FIELDS(UserGroupMap, Id, UserGroup, BundleGroup)
};

struct Bundle {
    int Id = 0;
    int GroupId = 0;
    int StoreId = 0;  // the StoreItem that shows it
    int IapId = 0;    // the product
    List<int> Items;
    List<int> ItemsCount;
    int Discount = 0;
    FIELDS(Bundle, Id, GroupId, StoreId, IapId, Items, ItemsCount, Discount)
};

struct BundleStoreConfigManager : SegmentedModule<BundleStoreConfigManager, UserGroupMap, Bundle> {
    static constexpr ModuleInfo Info{"BundleStore", 55, 52};
};

}  // namespace BundleStore

// The shop of the thanksgiving event.
namespace BundleThanksGiving {

using UserGroupMap = BundleStore::UserGroupMap;
using Bundle = BundleStore::Bundle;

struct BundleThanksGivingConfigManager : SegmentedModule<BundleThanksGivingConfigManager, UserGroupMap, Bundle> {
    static constexpr ModuleInfo Info{"BundleThanksGiving", 66, 63};
};

}  // namespace BundleThanksGiving

// The bundles of the gift-drop carnival.
namespace BundleChristmasCarnival {

using UserGroupMap = BundleStore::UserGroupMap;

struct Bundle {
    int Id = 0;
    int GroupId = 0;
    int IapId = 0;  // the product; 0: free
    List<int> Items;
    List<int> ItemsCount;
    int Discount = 0;
    FIELDS(Bundle, Id, GroupId, IapId, Items, ItemsCount, Discount)
};

struct BundleChristmasCarnivalConfigManager
    : SegmentedModule<BundleChristmasCarnivalConfigManager, UserGroupMap, Bundle> {
    static constexpr ModuleInfo Info{"BundleChristmasCarnival", 68, 66};
};

}  // namespace BundleChristmasCarnival

// Cards that give something each day.
namespace PrivilegeCard {

// What the cards give, by place: the monthly and the permanent card, the weekly card, the free gift.
struct PrivilegeCardBase {
    int Id = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    int MonthlyCardDuration = 0;  // days
    List<int> ItemIdMonthly;
    List<int> ItemCountMonthly;
    List<int> ItemIdDailyMonthly;  // of the free gift: one at a time
    List<int> ItemCountDailyMonthly;
    List<int> ItemIdPermanent;
    List<int> ItemCountPermanent;
    List<int> ItemIdDailyPermanent;
    List<int> ItemCountDailyPermanent;
    int RewardCdTime = 0;  // s between two free gifts
    FIELDS(PrivilegeCardBase, Id, OpenType, OpenTypeParam, MonthlyCardDuration, ItemIdMonthly, ItemCountMonthly,
           ItemIdDailyMonthly, ItemCountDailyMonthly, ItemIdPermanent, ItemCountPermanent, ItemIdDailyPermanent,
           ItemCountDailyPermanent, RewardCdTime)
};

// The products that are these cards.
struct PrivilegeCardBundle {
    int Id = 0;
    int BundleId = 0;
    int UserGroup = 0;
    int ShopIdMonthly = 0;
    int ShopIdPermanent = 0;
    int ShopIdWeekly = 0;
    FIELDS(PrivilegeCardBundle, Id, BundleId, UserGroup, ShopIdMonthly, ShopIdPermanent, ShopIdWeekly)
};

struct PrivilegeCardConfigManager
    : SegmentedModule<PrivilegeCardConfigManager, PrivilegeCardBase, PrivilegeCardBundle> {
    static constexpr ModuleInfo Info{"PrivilegeCard", 49, 46};
};

}  // namespace PrivilegeCard

// The shop where one pays by watching adverts.
namespace RvShop {

struct Mapping {
    int Id = 0;
    int UserGroup = 0;
    int MappingId = 0;     // which slots the group has
    int UnlockModule = 0;  // 1: has the shop at all
    FIELDS(Mapping, Id, UserGroup, MappingId, UnlockModule)
};

struct Core {
    int VipAliveDayCount = 0;
    int AdPlaceId = 0;  // where adverts are told to be seen
    int VIPShopId = 0;  // the product
    FIELDS(Core, VipAliveDayCount, AdPlaceId, VIPShopId)
};

struct ShopSlot {
    int Id = 0;
    int Slot = 0;
    int MappingId = 0;  // 600 serves all that lack the slot
    int RewardId = 0;
    int RewardCount = 0;
    int RandomRewardCfgId = 0;  // what may come on top; 0: nothing
    int MaxGotCount = 0;
    FIELDS(ShopSlot, Id, Slot, MappingId, RewardId, RewardCount, RandomRewardCfgId, MaxGotCount)
};

struct RandomReward {
    int Id = 0;
    int RandomRewardCfgId = 0;
    List<int> GotCountRange;  // from and to which claim
    List<int> RewardIds;
    List<int> RewardCounts;
    List<int> Weight;
    FIELDS(RandomReward, Id, RandomRewardCfgId, GotCountRange, RewardIds, RewardCounts, Weight)
};

struct RvShopConfigManager : SegmentedModule<RvShopConfigManager, Mapping, Core, ShopSlot, RandomReward> {
    static constexpr ModuleInfo Info{"RvShop", 60, 57};
};

}  // namespace RvShop

// Of some players' diamond rewards a part is held back as a debt, up to a limit.
namespace Debts {

struct Base {
    int Id = 0;
    int CleanlyDiamond = 0;    // who can owe no more than that gets all
    int BrokeDiamondFree = 0;  // who has so few diamonds gets all: players who never paid,
    int BrokeDiamondRich = 0;  // and those who did
    float Rate = 0;            // the share that the player gets
    int V2ResetCount = 0;      // who can owe that much is pardoned once it is owed
    FIELDS(Base, Id, CleanlyDiamond, BrokeDiamondFree, BrokeDiamondRich, Rate, V2ResetCount)
};

struct DebtConfig {
    int UserId = 0;
    int Debt = 0;   // the limit
    int Repay = 0;  // what is still owed after a pardon
    FIELDS(DebtConfig, UserId, Debt, Repay)
};

struct DebtsConfigManager : SegmentedModule<DebtsConfigManager, Base, DebtConfig> {
    static constexpr ModuleInfo Info{"Debts", 39, 36};
};

}  // namespace Debts

}  // namespace Tamberlo::ConfigHub
