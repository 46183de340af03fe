#pragma once
#include <vector>

#include "engine/core/Singleton.h"
#include "level/orders/OrderAttrBase.h"

// Tells the live events that mark orders what happens in a level. Each keeps its own handler, one of a type.
class OrderAttrManager : public Singleton<OrderAttrManager> {
public:
    void RegisterOrderEntity(OrderAttrBase& order);
    void UnregisterOrderEntity(const OrderAttrBase& order);
    Ref<OrderAttrBase> GetOrderBase(OrderAttrType type) const;

    int GetOrderCountRemain(OrderAttrType type) const;  // 0 without a handler
    int GetOrderCountFinished(OrderAttrType type) const;
    void SetOrderCountFinished(OrderAttrType type, int count);

    // To all handlers, in the order in which they came.
    void OnLevelStart(int levelId);
    void OnLevelEnd(bool success);
    void OnLevelQuit();
    void OnGuestInit(Guest& guest);
    void OnOrderGenerate(Guest& guest, bool isLoverCall);  // not on a fixed timeline
    void OnOrderStart(Guest& guest);

    // To those whose marks the guest has.
    void OnUseMiniTimer(Guest& guest);
    void OnOrderFinished(Guest& guest, Vec3 position, float delay);  // then the guest has none
    void OnOrderTimeStop(Guest& guest);
    void OnOrderTimeOut(Guest& guest);

private:
    using Handlers = std::vector<Ref<OrderAttrBase>>;
    Handlers HandlersOf(const Guest& guest, bool lastFirst) const;

    Handlers _orderBases;
};
