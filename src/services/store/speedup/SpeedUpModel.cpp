/*
 * Sells the speed-up pack and grants it once it is paid. A purchase notes the current map in the
 * preferences and hands the product to StoreModel; the grant registered for that product type
 * comes later, reads the note back and unlocks the pack on that map. It then gives the items and
 * dispatches two events, so listeners find the map already unlocked. Init has to load the rows
 * first, as without a row there is neither a price nor a grant.
 */
#include "services/store/speedup/SpeedUpModel.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "engine/data/Preferences.h"
#include "level/ClientMgr.h"
#include "meta/present/Rewards.h"
#include "player/progress/HotelMapModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "services/store/GrantBag.h"
#include "services/store/StoreModel.h"

namespace UpgradeSpeedUp {

using Ferrunkit::DebugUtil;

// The map for which the pack was ordered: the player may be elsewhere by the time that it is paid.
constexpr const char* OrderedMapKey = "SPEEDUP_PACK_MAP";

static const Registered<StartStep> NAMELESS{{"UpgradeSpeedUp.Model", [] { Model::Instance().Init(); }}};
// Neither argument of the grant is used: the pack comes from GetBundle, and the map from the
// preferences.
static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::UpgradeSpeedUp,
     [](const HotelShopConfig&, ItemChangeReason) { Model::Instance().OnPurchaseSuccess(); }}};

void Model::Init() {
    // The exchange returns the former value, so a second call leaves before the rows are loaded
    // again.
    if (std::exchange(_init, true)) return;
    _bundles = Tamberlo::ConfigHub::UpgradeSpeedUp::UpgradeSpeedUpConfigManager::Instance().GetConfig<SpeedUpBundle>();
}

std::string Model::GetCurrentPrice(const Row<SpeedUpBundle>& bundle) {
    // A missing row or shop config yields an empty price, on which the offer window hides its buy
    // button.
    if (!bundle) {
        DebugUtil::Log("UpgradeSpeedUp GetCurrentPrice Error, cfg null");
    } else if (!StoreModel::GetShopConfigById(bundle->ShopItemId)) {
        DebugUtil::Log("UpgradeSpeedUp GetCurrentPrice Error, ShopCfg not fount {0}", bundle->ShopItemId);
    } else {
        const StoreModel& store = StoreModel::Instance();
        // An empty product list says nothing about this one product, so its absence is logged only
        // when others are there. The price string is asked for in both cases.
        if (!store.GetProductInfo(bundle->ShopItemId) && !PaymentService::OfDevice().GetAllProductInfo().empty()) {
            DebugUtil::Log("UpgradeSpeedUp GetCurrentPrice Error, product null");
        }
        return store.GetPriceString(bundle->ShopItemId);
    }
    return "";
}

void Model::Purchase(const Row<SpeedUpBundle>& bundle) {
    if (!bundle) return;
    // Noted before the order goes out, so that the grant finds it however soon it comes. There is
    // one key, so a later order replaces the map of an earlier one.
    Preferences::Instance().SetInt(OrderedMapKey, ClientMgr::Instance().CurMapId());
    StoreModel::Instance().PurchaseOffer(bundle->ShopItemId);
}

static int TakeOrderedMap() {
    // The note is used up by reading it. An id of 0, or one without storage, gives way to the
    // current map.
    int mapId = Preferences::Instance().GetInt(OrderedMapKey);
    Preferences::Instance().Delete(OrderedMapKey);
    return mapId != 0 && HotelMapModel::Instance().GetStorageByMapID(mapId) ? mapId : ClientMgr::Instance().CurMapId();
}

static void UnlockPackOn(int mapId) {
    auto map = HotelMapModel::Instance().GetStorageByMapID(mapId);
    // A map that has the pack already isn't told again, but the caller still gives the items.
    if (!map || map->UnLockUpgradeAcceleratePack) return;
    map->UnLockUpgradeAcceleratePack = true;
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    // The running upgrade model belongs to the current map; any other map goes through the static
    // call with its id.
    if (upgrades && mapId == ClientMgr::Instance().CurMapId()) return upgrades->OnUnlockAcceleratePack();
    HotelUpgradeModel::OnUnlockAcceleratePackAway(mapId);
}

void Model::OnPurchaseSuccess() const {
    auto bundle = GetBundle();
    // Thrown before the ordered map is taken, so a failed grant leaves the note in the
    // preferences.
    if (!bundle) throw std::runtime_error("the speed-up pack has no row");
    int mapId = TakeOrderedMap();
    UnlockPackOn(mapId);
    ClaimRewardByCfg(*bundle);
    CommonEvent::DispatchEvent(EventEnum::OnPayUpgradeAcceleratePack);
    CommonEvent::DispatchEvent(EventEnum::OnUnLockUpgradeAcceleratePack, mapId);
}

void Model::ClaimRewardByCfg(const SpeedUpBundle& bundle) {
    GrantBag(bundle.ShopItemId, Rewards::Of(bundle.RewardItemList, bundle.RewardItemCountList));
}

}  // namespace UpgradeSpeedUp
