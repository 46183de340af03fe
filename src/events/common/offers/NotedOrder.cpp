#include "events/common/offers/NotedOrder.h"

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "save/StorageBase.h"

namespace Activity {

static std::string OrderKey(int shopId) { return "EVENT_ORDER_" + std::to_string(shopId); }
static std::string AwaitedKey(const std::string& activityType) { return "EVENT_PAID_" + activityType; }

static Json ToJson(const NotedOrder& order) {
    Json items = Json::Array();
    for (auto [id, count] : order.Items) items.Add(Json::Array({id, count}));
    return Json::Array({order.Run, order.Mark, items});
}

static NotedOrder FromJson(const Json& kept) {
    NotedOrder order{kept[0].Text(), kept[1].Int()};
    const Json& items = kept[2];
    for (size_t i = 0; i < items.Size(); ++i) order.Items.push_back({items[i][0].Int(), items[i][1].Int()});
    return order;
}

void NotedOrder::Keep(int shopId) const { Preferences::Instance().SetText(OrderKey(shopId), ToJson(*this).Write()); }

std::optional<NotedOrder> NotedOrder::Take(int shopId) {
    if (!Preferences::Instance().Has(OrderKey(shopId))) return std::nullopt;
    const Json kept = Json::Parse(Preferences::Instance().GetText(OrderKey(shopId)));
    Preferences::Instance().Delete(OrderKey(shopId));
    return FromJson(kept);
}

// Each change goes in the same writing as what the product brings.
static void SetAwaited(const std::string& activityType, const Json& orders) {
    const std::string key = AwaitedKey(activityType);
    orders.IsEmpty() ? Preferences::Instance().Delete(key) : Preferences::Instance().SetText(key, orders.Write());
    SaveState::Instance().SyncForce = true;
}

static Json AwaitedBy(const std::string& activityType) {
    return Json::Parse(Preferences::Instance().GetText(AwaitedKey(activityType)));
}

void NotedOrder::Await(const std::string& activityType) const {
    Json all = AwaitedBy(activityType);
    all.Add(ToJson(*this));
    SetAwaited(activityType, all);
}

bool NotedOrder::IsAwaited(const std::string& activityType) {
    return Preferences::Instance().Has(AwaitedKey(activityType));
}

NotedOrder NotedOrder::TakeAwaited(const std::string& activityType) {
    const Json all = AwaitedBy(activityType);
    Json others;
    for (size_t i = 1; i < all.Size(); ++i) others.Add(all[i]);
    SetAwaited(activityType, others);
    return FromJson(all[0]);
}

}  // namespace Activity
