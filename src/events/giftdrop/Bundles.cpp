/*
 * Sells and grants the carnival's bundles, and tells which can be bought. BuyBundle parts the
 * ways: a free bundle is granted on the spot, a priced one is noted as an order and handed to the
 * store, and its payment arrives in OnPurchase. Both ways end in GrantBundle, which stamps the
 * bundle with the server's time. The limits, the time left and the red point are worked out from
 * that stamp.
 */
#include "config/hub/StoreModules.h"
#include "events/common/frame/Utils.h"
#include "events/common/offers/SoldBundles.h"
#include "events/giftdrop/Model.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

namespace ChristmasCarnival {

using BundleModule = Tamberlo::ConfigHub::BundleChristmasCarnival::BundleChristmasCarnivalConfigManager;

static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::XmasCarnival,
     [](const HotelShopConfig& product, ItemChangeReason) { Model::Instance().OnPurchase(product); }}};

static bool IsFree(const Bundle& bundle) { return bundle.IapId < 1; }

// The stamp comes before the items and the event, so a listener that asks about the current run
// finds this purchase counted. The record is handed in because a payment may belong to another
// run.
void Model::GrantBundle(const Bundle& bundle, StorageActivityChristmasCarnival& record) {
    record.BundleRecords.Set(bundle.Id, Activity::Utils::GetServerTime());
    // Without a rule no magnet goes out. The mark carries the bundle's id, under which OnPaid
    // stamps it.
    if (auto rule = GetActivityBundleCfg(bundle.Id); rule && rule->Magnet) PayToRun({.Mark = bundle.Id});
    Rewards::GrantAndFly(Rewards::Of(bundle.Items, bundle.ItemsCount),
                         {ItemChangeReason::Christmas2022Get, "gift", std::to_string(bundle.Id)});
    CommonEvent::DispatchEvent(EventEnum::OnBuyXmasCarnivalBundle, bundle.Id);
}

Rows<Bundle> Model::GetBundleList() {
    using Tamberlo::ConfigHub::BundleChristmasCarnival::UserGroupMap;
    // Only the first offered group counts. Without one the list is empty, and BuyBundle then does
    // nothing.
    auto groups = Activity::SoldBundles::Offered<UserGroupMap>(BundleModule::Instance());
    if (groups.empty()) return {};
    return BundleModule::Instance().GetConfig<Bundle>().Where(
        [group = groups.front()->BundleGroup](const Bundle& bundle) { return bundle.GroupId == group; });
}

Row<Bundle> Model::GetBundle(int bundleId) { return GetBundleList().First(&Bundle::Id, bundleId); }

Row<Config::BundleConfig> Model::GetActivityBundleCfg(int bundleId) {
    return Tables().BundleConfigList.First(&Config::BundleConfig::Id, bundleId);
}

std::string Model::GetBundlePrice(int bundleId) {
    Row<Bundle> bundle = GetBundle(bundleId);
    if (!bundle) return "";
    return IsFree(*bundle) ? Localized("UI_Christmas_GiftFree") : Activity::SoldBundles::Price(bundle->IapId);
}

bool Model::BundleCanBuy(int bundleId) const {
    using namespace Activity::Utils;
    auto rule = GetActivityBundleCfg(bundleId);
    const auto& bought = GetData().BundleRecords;
    if (!rule) return false;
    if (!bought.Has(bundleId)) return true;
    // From here on there is a stamp: Once answers false, None true. PerDay compares days, not
    // hours: what was bought at 23:50 can be bought again at 00:10.
    if (rule->LimitType != PerDay) return rule->LimitType != Once;
    return GetDayByMillisecond(bought.Get(bundleId)) != GetDayByMillisecond(GetServerTime());
}

int64_t Model::GetBundleNextValidLeftTime(int bundleId) const {
    auto rule = GetActivityBundleCfg(bundleId);
    if (!rule || rule->LimitType != PerDay || !GetBundle(bundleId) || !GetData().BundleRecords.Has(bundleId)) return 0;
    // Counts to the server's next day whatever day the stamp is from, so BundleCanBuy has to tell
    // first whether there is a wait.
    auto now = int64_t(Activity::Utils::GetServerTime());
    return CommonUtils::GetServerTomorrowTimestamp(now) - now;
}

void Model::BuyBundle(int bundleId) {
    Row<Bundle> bundle = GetBundle(bundleId);
    if (!bundle) return;
    if (IsFree(*bundle)) return OnPurchaseFree();
    // Kept before the store is called, because OnPurchase takes this note to learn the run.
    Activity::NotedOrder{StorageKey(), bundleId}.Keep(bundle->IapId);
    StoreModel::Instance().PurchaseOffer(bundle->IapId);
}

// A group has one free bundle at most.
void Model::OnPurchaseFree() {
    Row<Bundle> bundle = GetBundleList().First(&Bundle::IapId, 0);
    if (!bundle) return Ferrunkit::DebugUtil::LogError("Send Bundle error with shopId [0]");
    GrantBundle(*bundle, GetData());
    UpdateBundleRedPoint();
}

// The payment may come when the run is over, or in a later game that hasn't heard of the run yet.
void Model::OnPurchase(const HotelShopConfig& product) {
    Row<Bundle> bundle = GetBundleList().First(&Bundle::IapId, product.Id);
    // A bundle that isn't offered any more has still been paid for, so it is looked up among all
    // that the module knows to be sold.
    if (!bundle) bundle = Activity::SoldBundles::Paid(BundleModule::Instance(), &Bundle::IapId, product.Id);
    if (!bundle) throw std::runtime_error(Format("Send Bundle error with shopId [{0}]", product.Id));
    // GrantBundle reads the rule from these tables; if they were empty, the magnet would be left
    // out.
    if (!GetConfig()) Tables().InitConfig();

    auto order = Activity::NotedOrder::Take(product.Id);
    StorageActivityChristmasCarnival& record = RecordOfRun(order ? order->Run : StorageKey());
    ++record.BuyBundleTimes;
    GrantBundle(*bundle, record);
    Report(OpsAction::Purchase, {std::to_string(product.Id)});
}

// The magnet. A run that has it doesn't sell it.
void Model::OnPaid(const Activity::NotedOrder& paid) {
    GetData().HasMagnet = true;
    GetData().BundleRecords.Set(paid.Mark, Activity::Utils::GetServerTime());
}

void Model::UpdateBundleRedPoint() {
    auto waits = [this](const Bundle& bundle) { return IsFree(bundle) && BundleCanBuy(bundle.Id); };
    // A run that isn't open sets 0, which also clears an earlier point.
    int count = IsActivityOpenedWithRes() ? int(GetBundleList().Where(waits).size()) : 0;
    Tamberlo::RedPointCenter::Instance().Set("eventxmas.freebundle", count);
}

}  // namespace ChristmasCarnival
