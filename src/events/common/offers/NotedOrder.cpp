#include "events/common/offers/NotedOrder.h"

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "events/common/frame/Utils.h"
#include "save/records/StorageHotelActivity.h"

namespace Activity {

static std::string OrderKey(int shopId) { return "EVENT_ORDER_" + std::to_string(shopId); }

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

// ---------------------------------------------------------------------------------------------------------------------

static auto& Waiting() { return Configure::GetData().PaidOrders; }

static std::vector<Shared<StoragePaidOrder>> WaitingFor(const std::string& activityType) {
    std::vector<Shared<StoragePaidOrder>> orders;
    for (const auto& order : Waiting()) {
        if (order->ActivityType == activityType) orders.push_back(order);
    }
    return orders;
}

void NotedOrder::Await(const std::string& activityType) const {
    auto order = Shared<StoragePaidOrder>::New();
    order->ActivityType = activityType;
    order->Mark = Mark;
    for (auto [id, count] : Items) order->Items.Set(id, order->Items.Get(id) + count);
    Waiting().Add(order);
}

bool NotedOrder::TakeUntold(const std::string& activityType) {
    bool isAny = false;
    for (const auto& order : WaitingFor(activityType)) {
        isAny |= !order->IsTold;
        order->IsTold = true;
    }
    return isAny;
}

// It goes in the step that grants it, so the save has either the order or what it brings.
void NotedOrder::HandOver(const std::string& activityType, const std::function<bool()>& canTake,
                          const std::function<void(const NotedOrder&)>& grant) {
    for (const auto& order : WaitingFor(activityType)) {
        if (!canTake()) return;
        Guarded("what is paid for an event", [&] {
            NotedOrder paid{.Mark = order->Mark};
            for (auto [id, count] : order->Items) paid.Items.push_back({id, count});
            grant(paid);
            Waiting().Remove(order);
        });
    }
}

void NotedOrder::TakeFromDevice(const std::string& activityType) {
    const std::string key = "EVENT_PAID_" + activityType;
    for (const Json& order : Json::Parse(Preferences::Instance().GetText(key))) FromJson(order).Await(activityType);
    Preferences::Instance().Delete(key);
}

}  // namespace Activity
