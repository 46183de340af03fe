/*
 * Passes what happens in a level on to registered handlers, kept in one list that holds at most
 * one for each type. Level events, guest setup, order generation and order start go to the whole
 * list; the later calls about a guest's orders go through HandlersOf, which turns the marks on
 * that guest into handlers. Both ways end in TellEach. The counts are read from and written to the
 * handlers themselves.
 */
#include "level/orders/OrderAttrManager.h"

#include "app/core/DebugUtil.h"
#include "level/guests/Guest.h"

using Ferrunkit::DebugUtil;

// Takes the list by value: a handler may change it.
template <class... Parameters, class... Values>
static void TellEach(std::vector<Ref<OrderAttrBase>> handlers, void (OrderAttrBase::*hook)(Parameters...),
                     Values&&... values) {
    for (auto& handler : handlers) {
        // The values go on as plain names and aren't forwarded, so no handler can move them away
        // from those that come after it.
        if (handler) ((*handler).*hook)(values...);
    }
}

void OrderAttrManager::RegisterOrderEntity(OrderAttrBase& order) {
    if (GetOrderBase(order.Type())) return DebugUtil::LogError("order of type:{0} repeated", ToString(order.Type()));
    _orderBases.push_back(order);
}

void OrderAttrManager::UnregisterOrderEntity(const OrderAttrBase& order) {
    auto known = GetOrderBase(order.Type());
    if (!known) return DebugUtil::LogError("order of type:{0} cannot be found", ToString(order.Type()));
    std::erase(_orderBases, known);
}

Ref<OrderAttrBase> OrderAttrManager::GetOrderBase(OrderAttrType type) const {
    for (auto& handler : _orderBases) {
        if (handler && handler->Type() == type) return handler;
    }
    return nullptr;
}

OrderAttrManager::Handlers OrderAttrManager::HandlersOf(const Guest& guest, bool lastFirst) const {
    Handlers handlers;
    // A mark without a handler gives a null entry here, which TellEach skips.
    for (OrderAttrType mark : guest.orders) handlers.push_back(GetOrderBase(mark));
    // Marks A, B, C give the handlers C, B, A. The two time calls ask for this order, the other
    // guest calls for A, B, C.
    if (lastFirst) std::ranges::reverse(handlers);
    return handlers;
}

int OrderAttrManager::GetOrderCountRemain(OrderAttrType type) const {
    auto handler = GetOrderBase(type);
    return handler ? handler->CountRemain : 0;
}

int OrderAttrManager::GetOrderCountFinished(OrderAttrType type) const {
    auto handler = GetOrderBase(type);
    return handler ? handler->CountFinished : 0;
}

void OrderAttrManager::SetOrderCountFinished(OrderAttrType type, int count) {
    if (auto handler = GetOrderBase(type)) handler->CountFinished = count;
}

void OrderAttrManager::OnLevelStart(int levelId) { TellEach(_orderBases, &OrderAttrBase::OnLevelStart, levelId); }

void OrderAttrManager::OnLevelEnd(bool success) { TellEach(_orderBases, &OrderAttrBase::OnLevelEnd, success); }

void OrderAttrManager::OnLevelQuit() { TellEach(_orderBases, &OrderAttrBase::OnLevelQuit); }

void OrderAttrManager::OnGuestInit(Guest& guest) { TellEach(_orderBases, &OrderAttrBase::OnGuestInit, guest); }

void OrderAttrManager::OnOrderGenerate(Guest& guest, bool isLoverCall) {
    if (!guest.IsCofnfigTimelineNow()) TellEach(_orderBases, &OrderAttrBase::OnOrderGenerate, guest, isLoverCall);
}

void OrderAttrManager::OnOrderStart(Guest& guest) { TellEach(_orderBases, &OrderAttrBase::OnOrderStart, guest); }

void OrderAttrManager::OnUseMiniTimer(Guest& guest) {
    TellEach(HandlersOf(guest, false), &OrderAttrBase::OnUseMiniTimer, guest);
}

void OrderAttrManager::OnOrderFinished(Guest& guest, Vec3 position, float delay) {
    TellEach(HandlersOf(guest, false), &OrderAttrBase::OnOrderFinished, guest, position, delay);
    // Only after the handlers have been told, since HandlersOf reads these marks.
    guest.orders.clear();
}

void OrderAttrManager::OnOrderTimeStop(Guest& guest) {
    TellEach(HandlersOf(guest, true), &OrderAttrBase::OnOrderTimeStop, guest);
}

void OrderAttrManager::OnOrderTimeOut(Guest& guest) {
    TellEach(HandlersOf(guest, true), &OrderAttrBase::OnOrderTimeOut, guest);
}
