#pragma once
#include <limits>

#include "level/bubble/NeedsIndicatorController.h"
#include "level/facilities/HotelBaseComponent.h"

// The wait between the orders of a facility.
struct OrderClock {
    static constexpr float Never = std::numeric_limits<float>::max();
    static float Draw(const List<float>& range);  // seconds from its first number to its second; 1 when it is no range

    void Wait(float seconds) { *this = {seconds}; }
    bool Advance(float dt);       // at the pace of the level's timeline; true once the wait is over
    void KeepGap(float seconds);  // at least so much of the wait is still to come

    float Due = Never, Passed = 0;
};

// A facility that calls for things by itself, one order at a time, in a bubble of its own. Staff serve it by a work; it
// pays by the patience that is left, or counts as missed. When orders come is up to the kind.
class OrderingFacility : public HotelBaseComponent {
public:
    using HotelBaseComponent::HotelBaseComponent;
    void Init(HotelComponentData data) override;
    void Reset() override;
    void Tick(float dt) override;
    void ReSetTime() override;
    bool IsCallingOrder() const { return _isCalling; }

    Ref<NeedsIndicatorController> NeedsIndicator;  // none on a map without an interface layer for it

protected:
    void CallOrder(const SpritePtr& wish);  // for something that nobody has to bring
    void CallItemOrder(int itemId);
    void WithdrawOrder();  // neither paid nor missed

    virtual void ScheduleOrders(float dt) = 0;                          // each tick of a level that runs
    virtual void OnOrderOver(bool isFinished) = 0;                      // after its pay or its miss
    virtual void FillOrder(NeedsIndicatorData& order) { (void)order; }  // to hear of its patience
    virtual List<int> Prices() const;                                   // green first: its item's, else its own

    void OnUpgrade() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;

private:
    void Call(const SpritePtr& wish);
    void DropOrder();
    void Pay();
    void Miss();

    bool _isCalling = false;
};
