#include "events/common/offers/NotedOrder.h"

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

namespace Activity {

static std::string OrderKey(int shopId) { return "EVENT_ORDER_" + std::to_string(shopId); }

void NotedOrder::Keep(int shopId) const {
    Json items = Json::Array();
    for (auto [id, count] : Items) items.Add(Json::Array({id, count}));
    Preferences::Instance().SetText(OrderKey(shopId), Json::Array({Run, Mark, items}).Write());
}

std::optional<NotedOrder> NotedOrder::Take(int shopId) {
    if (!Preferences::Instance().Has(OrderKey(shopId))) return std::nullopt;
    const Json kept = Json::Parse(Preferences::Instance().GetText(OrderKey(shopId)));
    Preferences::Instance().Delete(OrderKey(shopId));
    NotedOrder order{kept[0].Text(), kept[1].Int()};
    const Json& items = kept[2];
    for (size_t i = 0; i < items.Size(); ++i) order.Items.push_back({items[i][0].Int(), items[i][1].Int()});
    return order;
}

}  // namespace Activity
