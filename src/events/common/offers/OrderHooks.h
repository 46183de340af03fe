#pragma once
#include "events/common/offers/Offers.h"
#include "level/orders/OrderAttrBase.h"

namespace Activity {

class EventBase;

// Carries out what MarkedOrders says.
class MarkedOrderHook : public OrderAttrBase {
public:
    MarkedOrderHook(EventBase& event, MarkedOrders rules) : _event(event), _rules(std::move(rules)) {}

    OrderAttrType Type() const override { return _rules.Mark; }
    void OnLevelStart(int levelId) override;
    void OnLevelEnd(bool success) override;
    void OnLevelQuit() override;
    void OnOrderGenerate(Guest& guest, bool isLoverCall) override;
    void OnOrderStart(Guest& guest) override;
    void OnUseMiniTimer(Guest&) override { TellGuides(); }
    void OnOrderFinished(Guest& guest, Vec3 position, float delay) override;
    void OnOrderTimeOut(Guest& guest) override { Unmark(guest); }

private:
    bool HasOwnBadge() const { return _rules.Badge != OrderBadge::Shared; }
    bool IsEventOn() const;
    bool IsBadgeTaken(const Guest& guest) const;
    void Unmark(Guest& guest);
    void TellGuides();
    void Pay();

    EventBase& _event;
    MarkedOrders _rules;
    SpritePtr _icon;
    int _levelId = 0;
    bool _hasPaid = false;
};

// Carries out what GoldenOrders says.
class GoldenOrderHook : public OrderAttrBase {
public:
    GoldenOrderHook(EventBase& event, GoldenOrders rules) : _event(event), _rules(std::move(rules)) {}

    OrderAttrType Type() const override { return _rules.Mark; }
    void OnLevelStart(int levelId) override;
    void OnOrderGenerate(Guest& guest, bool isLoverCall) override;
    void OnOrderStart(Guest& guest) override;
    void OnUseMiniTimer(Guest&) override;
    void OnOrderTimeOut(Guest& guest) override;

private:
    EventBase& _event;
    GoldenOrders _rules;
};

}  // namespace Activity
