/*
 * Ties each kind of ware to the place where its contents are found and delivers them once they are
 * bought. Lookups go from a product id or a shop item to a Bundle, which for DailyGift is put
 * together from the item's own columns. The ProductGrant entries bring an order to SendDiamond or
 * SendBundle, which credit the wallet first and then pass the items to Deliveries. That singleton
 * spaces the flights out and hides the shop while they run.
 */
#include "services/store/catalogue/ItemType.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Clock.h"
#include "meta/present/Rewards.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/UserData.h"
#include "services/store/StoreModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/window/UIStore.h"

namespace Store {

using Gameplay::UserData;

// The names must match the ids in the StoreItemType table; Model::Init drops a table row that has
// no entry here.
static constexpr ItemType ItemTypes[] = {
    {"Diamond", ItemType::Source::ShopBundles, ItemType::Cell::Single, true},
    {"Bundle", ItemType::Source::ShopBundles, ItemType::Cell::Bundle, true},
    {"BundleLimit", ItemType::Source::ShopBundles, ItemType::Cell::Bundle},
    {"DailyGift", ItemType::Source::Item, ItemType::Cell::DailyGift},
    {"ThanksGiving", ItemType::Source::EventBundles, ItemType::Cell::ThanksGiving},
};

const ItemType* ItemType::Find(std::string_view name) {
    auto found = std::ranges::find(ItemTypes, name, &ItemType::Name);
    // The pointer leads into a constant table and stays valid for the whole run.
    return found == std::end(ItemTypes) ? nullptr : found;
}

// --- What an item is ------------------------------------------------------------------------------------------------

Rows<Bundle> ItemType::Bundles() const {
    Model& shop = Model::Instance();
    // Kinds with Source::Item are answered by the callers before they get here.
    return From == Source::EventBundles ? shop.ThanksGiving.GetBundleStore() : shop.GetBundleStore();
}

bool ItemType::IsAvailable(const StoreItem&) const {
    return From != Source::EventBundles || Model::Instance().ThanksGiving.IsActivityActive();
}

void ItemType::Sort(eStorePage page, Rows<StoreItem>& configs) const {
    bool isRanked = IsRankedAtHome && page == eStorePage::Home;
    // Ranked items get their negated Order as the first key, so 9 comes before 5 as -9 before -5,
    // and the id breaks ties. For the others the first key is 0 and the id alone decides.
    std::ranges::stable_sort(configs, {}, [=](auto& item) { return std::pair(isRanked ? -item->Order : 0, item->Id); });
}

Row<StoreItem> ItemType::GetStoreItemByIapId(int iapID) const {
    if (From == Source::Item) return Model::Instance().Items().First(&StoreItem::IapId, iapID);
    auto bundle = Bundles().First(&Bundle::IapId, iapID);
    // The way back from a product leads through its bundle to the shop item, and is null if either
    // of them is missing.
    return bundle ? Model::Instance().GetStoreItemConfig(bundle->StoreId) : nullptr;
}

Bundle ItemType::ContentsOf(const StoreItem& config) const {
    if (From == Source::Item) return {.IapId = config.IapId, .Items = config.Items, .ItemsCount = config.ItemsCount};
    // Without a matching bundle the result is an empty Bundle, so callers read empty lists instead
    // of testing for null.
    auto bundle = Bundles().First(&Bundle::StoreId, config.Id);
    return bundle ? *bundle : Bundle();
}

// The player may have been in another group when the product was ordered.
Bundle ItemType::ContentsOf(const HotelShopConfig& cfg) const {
    using namespace Tamberlo::ConfigHub;
    // The current group goes first; only if it lacks the product are the bundles of every group
    // searched.
    if (auto item = GetStoreItemByIapId(cfg.Id)) return ContentsOf(*item);
    Rows<Bundle> ofAllGroups = From == Source::EventBundles
                                   ? BundleThanksGiving::BundleThanksGivingConfigManager::Instance().GetConfig<Bundle>()
                                   : BundleStore::BundleStoreConfigManager::Instance().GetConfig<Bundle>();
    auto bundle = ofAllGroups.First(&Bundle::IapId, cfg.Id);
    return bundle ? *bundle : Bundle();
}

static int DiamondsIn(const Bundle& contents) {
    Rewards::Items items = Rewards::Of(contents.Items, contents.ItemsCount);
    auto diamonds = std::ranges::find(items, int(UserData::Diamond), &ItemData::Id);
    return diamonds == items.end() ? 0 : diamonds->Count;
}

int ItemType::GetDiamonds(const StoreItem& config) const { return DiamondsIn(ContentsOf(config)); }

int ItemType::GetDiscount(const StoreItem& config) const {
    return From == Source::EventBundles ? ContentsOf(config).Discount : 0;
}

// --- Delivery -------------------------------------------------------------------------------------------------------

namespace {

// Shows what has been granted. Deliveries that come together fly one after the other.
class Deliveries : public Singleton<Deliveries> {
public:
    void Show(const Rewards::Items& items) {
        constexpr double gap = 0.8;
        double now = Clock::Instance().RealTime(), wait = std::max(_nextAt - now, 0.0);
        // Books the slot after this one. Three deliveries at second 100 wait 0, 0.8 and 1.6 s, and
        // _nextAt ends at 102.4. After a quiet spell the wait is 0 and the flight starts at once.
        _nextAt = now + wait + gap;
        if (wait == 0) return Fly(items);
        // The items are captured by copy because the call runs after Show has returned.
        Tween::Call(float(wait), [items] { Fly(items); }, true);
    }

private:
    static void Fly(const Rewards::Items& items) {
        const RewardFlight flight;
        // Asked at the moment of flight and not when the delivery was queued, as the shop may open
        // or close during the wait.
        Ref<UIStore> shop = UIStore::Get();
        if (!shop || !shop->IsOpen()) {
            Rewards::Fly(items, flight);
            return;
        }
        shop->HideAnim();  // first, so that its own counter isn't taken for the place to land
        shop->DelayShowAnim(flight.Seconds + UIStore::ReturnDelay);
        // The shop gets hold of the flying icons through EffectFlys.
        for (auto& icon : Rewards::Fly(items, flight)) shop->EffectFlys.push_back(icon);
    }

    double _nextAt = 0;
};

void SendContents(const Bundle& contents, ItemChangeReason reason) {
    Rewards::Items items = Rewards::Of(contents.Items, contents.ItemsCount);
    // The grant comes before the show, so a flight that is still waiting doesn't hold back the
    // items.
    Rewards::Grant(items, reason);
    Deliveries::Instance().Show(items);
}

void GrantDiamondPack(const HotelShopConfig& cfg, ItemChangeReason reason) {
    if (auto kind = Model::Instance().GetProxy("Diamond")) kind->SendDiamond(cfg, reason);
}

void GrantShopBundle(const HotelShopConfig& cfg, ItemChangeReason reason) {
    // Limited bundles come through here as well. That works because Bundle and BundleLimit both
    // draw on ShopBundles, and the product id finds the contents.
    if (auto kind = Model::Instance().GetProxy("Bundle")) kind->SendBundle(cfg, reason);
}

const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::Diamond, &GrantDiamondPack}};
const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::Bundle, &GrantShopBundle}};
const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::LimitBundle, &GrantShopBundle}};

}  // namespace

void ItemType::SendDiamond(const HotelShopConfig& cfg, ItemChangeReason reason) const {
    int count = DiamondsIn(ContentsOf(cfg));
    // Contents without diamonds are logged and left, so that neither an empty credit nor an empty
    // flight follows.
    if (count < 1) return Ferrunkit::DebugUtil::LogError("product {0} grants nothing: it holds no diamonds", cfg.Id);
    HotelDiamondModel::Instance().AddDiamond(count, {reason, std::to_string(cfg.Id)}, false);
    Deliveries::Instance().Show({{UserData::Diamond, count}});
}

void ItemType::SendBundle(const HotelShopConfig& cfg, ItemChangeReason reason) const {
    Bundle contents = ContentsOf(cfg);
    // An unknown product gives an empty Bundle, which is caught here before anything is granted or
    // queued.
    if (contents.Items.empty())
        return Ferrunkit::DebugUtil::LogError("product {0} grants nothing: it has no bundle", cfg.Id);
    SendContents(contents, reason);
}

void ItemType::SendBundle(const StoreItem& storeCfg, ItemChangeReason reason) const {
    // The shop item is given, so its contents are read directly, without the search by product id.
    SendContents(ContentsOf(storeCfg), reason);
}

}  // namespace Store
