/*
 * Bundles are sold one after the other, and BundleId in the run's record marks the one on offer.
 * Purchase gives a free bundle out at once; for a paid one it notes an order and goes to the
 * store, whose grant comes back through OnPurchase. Both ways end in Grant, which moves BundleId
 * on and hands out the items. An order carries its run, so a late payment is booked on the run it
 * was made in.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/hub/EventModules.h"
#include "events/common/offers/SoldBundles.h"
#include "events/egghunt/Model.h"
#include "services/store/StoreModel.h"

namespace Easter2022 {

using Activity::NotedOrder;
using BundleLink = Tamberlo::ConfigHub::BundleEaster2022::Bundle;
using BundleModule = Tamberlo::ConfigHub::BundleEaster2022::BundleEaster2022ConfigManager;

static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::Easter2022,
     [](const HotelShopConfig& product, ItemChangeReason) { Model::Instance().OnPurchase(product); }}};

static Row<BundleLink> LinkOf(int bundleId) {
    auto links = Activity::SoldBundles::Offered<BundleLink>(BundleModule::Instance());
    if (links.empty()) Ferrunkit::DebugUtil::Log("the bundle config of recall cannot be found.");
    return links.First(&BundleLink::BundleId, bundleId);
}

void Model::OfferFirstBundle() {
    if (GetData().BundleId < 1) GetData().BundleId = 1;
}

// With BundleId 3, bundle 2 is Purchased, 3 is Normal and 4 is Lock.
EasterBundleState Model::GetBundleState(int bundleId) const {
    int offered = GetData().BundleId;
    if (bundleId == offered) return EasterBundleState::Normal;
    return bundleId < offered ? EasterBundleState::Purchased : EasterBundleState::Lock;
}

std::string Model::GetBundlePrice(int bundleId) const {
    Row<BundleLink> link = LinkOf(bundleId);
    return link ? Activity::SoldBundles::Price(link->ShopItemId) : "";
}

NotedOrder Model::OrderFor(const EasterBundle& bundle) const {
    return {StorageKey(), bundle.BundleId, ItemsOf(bundle)};
}

void Model::Purchase(int bundleId) {
    Row<EasterBundle> bundle = _tables.GetEasterBundleById(bundleId);
    if (!bundle || GetBundleState(bundleId) != EasterBundleState::Normal) return;
    // Free bundles leave here, before the store link and the open event are asked for.
    if (IsFree(*bundle)) return Grant(OrderFor(*bundle));
    Row<BundleLink> link = LinkOf(bundleId);
    if (!link || !IsActivityOpened()) return;
    // Noted before the store is called, because OnPurchase takes the order back by this same
    // product id.
    OrderFor(*bundle).Keep(link->ShopItemId);
    StoreModel::Instance().PurchaseOffer(link->ShopItemId);
}

void Model::OnPurchase(const HotelShopConfig& product) {
    std::optional<NotedOrder> order = NotedOrder::Take(product.Id);
    // Without a note the bundle is looked up by its product, and the order falls to the current
    // run.
    if (!order) {
        if (_tables.Bundles().empty()) _tables = HuntTables::Read("");  // no run is known
        auto link = Activity::SoldBundles::Paid(BundleModule::Instance(), &BundleLink::ShopItemId, product.Id);
        Row<EasterBundle> bundle = link ? _tables.GetEasterBundleById(link->BundleId) : nullptr;
        if (!bundle) throw std::runtime_error("no bundle of the egg hunt is known by this product");
        order = OrderFor(*bundle);
    }
    // Has to precede Grant, which can change the BundleId that is reported.
    Report(OpsAction::Purchase, {std::to_string(RecordOfRun(order->Run).BundleId.Get())});
    Grant(*order);
}

static void GrantItems(const Rewards::Items& items, int progress) {
    ItemChangeReasonArgs reason{ItemChangeReason::Easter2022Giveup, std::to_string(progress)};
    for (const ItemData& item : Rewards::Grant(items, reason)) Rewards::Announce(item.Id);
}

// A bundle that is paid twice doesn't pass over the next one.
void Model::Grant(const NotedOrder& order) {
    StorageEaster2022& record = RecordOfRun(order.Run);
    // Paying for bundle 2 moves 2 to 3; paying again gives max(3, 3), and a late order for bundle
    // 1 leaves 3 as well.
    record.BundleId = std::max(record.BundleId.Get(), order.Mark + 1);
    // Tickets are kept apart and go through PayToRun, as a new run sets their number to 0.
    NotedOrder tickets, others;
    for (const ItemData& item : order.Items) {
        (std::ranges::count(TicketItems, item.Id) ? tickets : others).Items.push_back(item);
    }
    GrantItems(others.Items, record.Progress);
    if (!tickets.Items.empty()) PayToRun(tickets);
    if (order.Run == StorageKey()) CommonEvent::DispatchEvent(EventEnum::HOTEL_PurchaseSuccess_Easter2022, order.Mark);
}

void Model::OnPaid(const NotedOrder& paid) { GrantItems(paid.Items, Progress()); }

}  // namespace Easter2022
