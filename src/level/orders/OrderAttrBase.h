#pragma once
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "level/orders/OrderAttrType.h"

class Guest;

// How a live event takes part in a level: it marks a share of the guests' orders, and counts those that are served.
class OrderAttrBase : public Object {
public:
    int CountRemain = 0;    // marks that it may still hand out in this level
    int CountFinished = 0;  // marked orders that have been served

    virtual OrderAttrType Type() const = 0;

    virtual void OnLevelStart(int /*levelId*/) { CountRemain = CountFinished = 0; }
    virtual void OnLevelEnd(bool /*success*/) {}
    virtual void OnLevelQuit() { CountRemain = CountFinished = 0; }

    // Of every guest and every order.
    virtual void OnGuestInit(Guest&) {}
    virtual void OnOrderGenerate(Guest& guest, bool isLoverCall);  // spreads the marks over the level's orders
    virtual void OnOrderStart(Guest&) {}

    // Of orders with its mark.
    virtual void OnUseMiniTimer(Guest&) {}
    virtual void OnOrderFinished(Guest&, Vec3 /*position*/, float /*delay*/) { ++CountFinished; }
    virtual void OnOrderTimeStop(Guest&) {}
    virtual void OnOrderTimeOut(Guest&) {}
};
