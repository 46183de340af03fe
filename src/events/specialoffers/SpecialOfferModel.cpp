/*
 * Offers bundles for sale when game events suit them, and pays for what is bought. Init reads the
 * tables, builds one item for each saved offer type and then subscribes to events. Finished levels
 * and trigger events become a Condition that CheckSpecialOfferState hands to the items, while Tick
 * updates them. What is on sale is read back from the chains those items hold, for the pop-up at
 * home and for lookups. A purchase is paid first against the live chains, and against the bundle
 * table if none of them sells the product.
 */
#include "events/specialoffers/SpecialOfferModel.h"

#include <algorithm>
#include <set>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/buses/SdkEventBus.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "level/ClientMgr.h"
#include "meta/present/Rewards.h"
#include "net/account/ProfileSync.h"
#include "player/analytics/ZovuzAD.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "save/Save.h"
#include "services/store/GrantBag.h"
#include "services/store/StoreModel.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/window/UINameConst.h"

namespace SpecialOffer {

using Ferrunkit::DebugUtil;
using Tamberlo::ConfigHub::SpecialOffer::BundleGroup;
using Tamberlo::ConfigHub::SpecialOffer::SpecialOfferConfigManager;

static void GrantOffer(const HotelShopConfig& product, ItemChangeReason) {
    Model::Instance().OnPurchaseSuccess(product);
}

static bool PopUpAtHome() { return Model::Instance().PopUI(); }

static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};
static const Registered<TaskSystem::TaskEntity> NAMELESS{{CheckSpecialPack, &PopUpAtHome, &TaskSystem::AlreadyShown}};
// Both product types share one grant; OnPurchaseSuccess tells them apart again by ProductType.
static const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::StaterPack, &GrantOffer}};
static const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::SpecialOffer, &GrantOffer}};

void Model::Init() {
    // exchange sets the flag and returns its old value, so a second Init leaves before it could
    // subscribe every handler twice.
    if (std::exchange(_init, true)) return;
    InitConfig();
    // Needs InitConfig first, since it counts the rows of _types, and comes before the
    // subscriptions so that the first event already finds the items.
    BuildTypeItems();
    _listening.Add(OnTriggerSpecialOfferBundle, {this, &Model::OnTriggerOfferBundleCall});
    _listening.Add(EventEnum::HotelLevelStart, {this, &Model::OnLevelStart});
    _listening.Add(EventEnum::HotelLevelEnd, {this, &Model::OnLevelEnd});
    _listening.Add(EventEnum::OnConfigHubUpdated, {this, &Model::OnUserGroupInited});
    _listening.Add(OnSpecialOfferBundleChange, {this, &Model::OnSpecialOfferBundleChangeCall});
    Ferrunkit::EventManager::Instance().Subscribe<Ferrunkit::SDKEvents::ProfileReplacedEvent>(
        {this, &Model::OnProfileReplaced});
    ClientMgr::Instance().AddTick({this, &Model::Tick});
}

void Model::InitConfig() {
    auto& tables = SpecialOfferConfigManager::Instance();
    _types = tables.GetConfig<BundleType>();
    _chains = tables.GetConfig<BundleChain>();
    _bundles = tables.GetConfig<BundleRow>();
    std::set<int> ids;
    for (const auto& bundle : _bundles) {
        // insert reports false for an id that is already in the set. The duplicate is logged and
        // stays in _bundles.
        if (!ids.insert(bundle->Id).second) DebugUtil::LogError("offer {0} has two rows: the first holds", bundle->Id);
    }
}

void Model::BuildTypeItems() {
    auto& saved = Save::Hotel().SpecialOfferData;
    // Types are numbered from 1 by the count of rows, not by a column: five rows give records 1 to
    // 5. A record that is already saved keeps its group and its chains.
    for (int type = 1; type <= int(_types.size()); ++type) {
        if (saved.Has(type)) continue;
        auto record = saved.GetOrAdd(type);
        record->Type = type;
        record->GroupId = GetCurrentGroup();
    }
    // The items come from the save, not from the table, so a saved type beyond the number of rows
    // gets an item too.
    for (auto [type, record] : saved) _bundleTypeItems.emplace_back(record);
}

// The offers of the save that has gone go with it.
void Model::OnProfileReplaced() {
    // The entrances must go before the list is cleared, because the old chains can be reached only
    // through it.
    for (const SharedChain& chain : GetLiveChains()) {
        if (chain->CurrentBundle()) chain->CurrentBundle()->RemoveEntrance();
    }
    CommonEvent::DispatchEvent(EventEnum::HOTEL_SPECIALOFFER_CLOSEALL);
    _bundleTypeItems.clear();
    // The defeats belong to the profile that has gone. BuildTypeItems then reads Save::Hotel()
    // afresh.
    _mapFailedList.clear();
    BuildTypeItems();
}

int Model::GetCurrentGroup() {
    // The first row decides, and group 1 stands in when there are no rows.
    auto groups = SpecialOfferConfigManager::Instance().GetConfig<BundleGroup>();
    return groups.empty() ? 1 : groups[0]->SpecialOfferGroup;
}

const SpecialOfferButtonConfig* Model::GetUIConfig(SpecialOfferType type) {
    // The templates are static, so the returned pointer stays valid after the call.
    static constexpr SpecialOfferButtonConfig starter{UINameConst::StarterOfferUI,
                                                      "UI/TarvikUI/SpecialOffers/HotelStarterPackButton"};
    static constexpr SpecialOfferButtonConfig level{UINameConst::SpecialOfferUI,
                                                    "UI/TarvikUI/SpecialOffers/HotelSpecialOfferButton"};
    static constexpr SpecialOfferButtonConfig other{UINameConst::OtherSpecialOfferUI,
                                                    "UI/TarvikUI/SpecialOffers/HotelSpecialOfferButton1"};
    switch (type) {
        case SpecialOfferType::NewPlayer: return &starter;
        case SpecialOfferType::Level: return &level;
        case SpecialOfferType::NormalLevelFailed:
        case SpecialOfferType::SpecialLevelFailed:
        case SpecialOfferType::NewCreatePlayer: return &other;
        // A type without a button gives null, which callers have to expect.
        default: return nullptr;
    }
}

// --- What happens ---------------------------------------------------------------------------------------------------

void Model::Tick(float) {
    for (auto& type : _bundleTypeItems) type.OnUpdate();
}

void Model::CheckSpecialOfferState(const Condition& condition) {
    for (auto& type : _bundleTypeItems) type.CheckCondition(condition);
}

void Model::OnLevelEnd(const BaseEvent& event) {
    // The flag is used up here, so an end without a noted start is ignored and a second end for
    // the same start counts for nothing.
    if (!std::exchange(_isStartLevel, false)) return;
    int levelId = event.Get<int>(0), mapId = levelId / 1000;
    bool isWin = event.Get<bool>(1);
    if (isWin) _mapFailedList.clear();
    // A win has emptied the counts of all maps, so the next defeat counts as 1 again. Two defeats
    // on map 3 without a win between them give 2, which FitsDefeat compares with TriggerParam.
    int defeats = isWin ? 0 : ++_mapFailedList[mapId];
    DebugUtil::Log("levelid:{0}---mapid:{1}", levelId, mapId);
    // Id is the level after the one that ended. Winning level 3012 gives map 3 and Id 3013, so a
    // NewPlayer rule fires here if its TriggerType is 3013.
    CheckSpecialOfferState({.isWin = isWin, .Id = levelId + 1, .args = defeats});
}

void Model::OnTriggerOfferBundleCall(const BaseEvent& event) { CheckSpecialOfferState(event.Get<Condition>()); }

void Model::OnUserGroupInited(const BaseEvent&) {
    // New configuration may put the player in another group, so every item is told.
    for (auto& type : _bundleTypeItems) type.SetCurrentGroup(GetCurrentGroup());
}

void Model::OnSpecialOfferBundleChangeCall(const BaseEvent&) {
    CommonEvent::DispatchEvent(EventEnum::OnControlCenterUpdate);
}

int Model::GetFailedReason() {
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    if (!upgrades) return 0;
    // The bool becomes 1 or 0, and the search stops at the first upgrade that is too dear.
    return std::ranges::any_of(upgrades->GetAllCanUgradItems(), [](auto& item) { return !item->IsCoinEnough(); });
}

// --- What is on sale ------------------------------------------------------------------------------------------------

SpecialOfferBundleTypeItem* Model::FindTypeItem(SpecialOfferType type) {
    // The pointer leads into a std::list, so adding items leaves it valid, but OnProfileReplaced
    // clears the list and ends it.
    auto item = std::ranges::find(_bundleTypeItems, type, &SpecialOfferBundleTypeItem::Type);
    return item == _bundleTypeItems.end() ? nullptr : &*item;
}

std::vector<SharedChain> Model::GetLiveChains() const {
    std::vector<SharedChain> chains;
    // Shared pointers are copied out, so a caller can loop over the result while the items change
    // their own chains.
    for (auto& type : _bundleTypeItems) std::ranges::copy(type.BundleChainItems(), std::back_inserter(chains));
    return chains;
}

std::vector<SharedBundle> Model::GetExistBundles() const {
    std::vector<SharedBundle> bundles;
    for (const SharedChain& chain : GetLiveChains()) {
        // A chain can be live without a bundle on sale, so this test comes before its current
        // bundle is taken.
        if (chain->IsBundleAlive()) bundles.push_back(chain->CurrentBundle());
    }
    return bundles;
}

SharedBundle Model::GetSpecialOfferBundleTypeItem(int bundleId) const {
    for (const SharedBundle& bundle : GetExistBundles()) {
        if (bundle->Bundle->Id == bundleId) return bundle;
    }
    return nullptr;
}

bool Model::PopUI() {
    for (auto& type : _bundleTypeItems) {
        if (type.IsFrozen()) continue;
        for (const SharedChain& chain : type.BundleChainItems()) {
            // Bundles that are not on sale or are already marked as opened are passed over. The
            // first one left is shown and ends the search, so a call opens one window at most.
            if (!chain->IsBundleAlive() || chain->CurrentBundle()->IsAutoOpen()) continue;
            // Every type other than NewPlayer is reported as a winner pack.
            bool isStarter = type.Type() == SpecialOfferType::NewPlayer;
            ZovuzAD::SendGameEvent(isStarter ? "GAME_EVENT_STARTER_PACK_POP" : "GAME_EVENT_WINNER_PACK_POP", "", "", "",
                                   "", true);
            chain->CurrentBundle()->ShowUI();
            CommonEvent::DispatchEvent(EventEnum::OnControlCenterUpdate);
            return true;
        }
    }
    return false;
}

// --- Buying ---------------------------------------------------------------------------------------------------------

std::string Model::GetCurrentPrice(const Row<BundleRow>& bundle) {
    if (!bundle) {
        DebugUtil::LogError("SpecialOffer GetCurrentPrice Error, cfg null");
        return "";
    }
    // Without a row or a shop entry there is nothing to price, so the answer is an empty string.
    // Missing product information below is merely logged, and the store is still asked for its
    // price text.
    if (!StoreModel::GetShopConfigById(bundle->ShopItemId)) {
        DebugUtil::LogError("SpecialOffer GetCurrentPrice Error, ShopCfg not fount {0}", bundle->ShopItemId);
        return "";
    }
    const StoreModel& store = StoreModel::Instance();
    if (!store.GetProductInfo(bundle->ShopItemId) && !PaymentService::OfDevice().GetAllProductInfo().empty()) {
        DebugUtil::Log("SpecialOffer GetCurrentPrice Error, product null");
    }
    return store.GetPriceString(bundle->ShopItemId);
}

void Model::Purchase(const SharedBundle& specialOffer) {
    // Refuses a missing offer and one whose time is up. This just starts the payment; the reward
    // waits for OnPurchaseSuccess.
    if (!specialOffer || specialOffer->RemainingTime() == 0) return;
    StoreModel::Instance().Purchase(specialOffer->Bundle->ShopItemId);
}

// An answer that comes after the offer has ended is paid by the table.
void Model::OnPurchaseSuccess(const HotelShopConfig& product) {
    bool isPaid = PayLiveBundles(product.Id);
    if (product.ProductType == int(StoreModel::eProductType::StaterPack)) {
        ZovuzAD::SendGameEvent("GAME_EVENT_STARTER_PACK_SUCCESS");
        // Set whether or not a live offer was paid, so a late answer for the starter pack counts
        // as well.
        Save::Hotel().HasGotStarterPack = true;
    }
    if (isPaid) return;
    DebugUtil::Log("意料之外的补单");
    CommonEvent::DispatchEvent(EventEnum::HOTEL_SPECIALOFFER_CLOSEALL);
    // No live chain sells the product, so the table is searched by shop item. Without a row it
    // throws before any reward is given.
    auto bundle = _bundles.First(&BundleRow::ShopItemId, product.Id);
    if (!bundle) throw std::runtime_error(Format("no offer sells product {0}", product.Id));
    ClaimRewardByCfg(*bundle);
}

bool Model::PayLiveBundles(int shopItemId) {
    bool isPaid = false;
    for (const SharedChain& chain : GetLiveChains()) {
        // This copy of the pointer keeps the bundle alive while BuyBundle changes the chain.
        SharedBundle offer = chain->CurrentBundle();
        if (!offer || offer->Bundle->ShopItemId != shopItemId) continue;
        ClaimRewardByCfg(*offer->Bundle);
        CommonEvent::DispatchEvent(EventEnum::HOTEL_SPECIALOFFER_PAY, offer->Bundle->Id);
        chain->BuyBundle();
        // A purchase starts the count of defeats anew on all maps.
        _mapFailedList.clear();
        isPaid = true;
    }
    return isPaid;
}

void Model::ClaimRewardByCfg(const BundleRow& bundle) {
    DebugUtil::Log("领取礼包奖励");
    // Live and late payments both end here, so they grant the same lists for the same row.
    GrantBag(bundle.Id, Rewards::Of(bundle.RewardItemList, bundle.RewardItemCountList));
}

}  // namespace SpecialOffer
