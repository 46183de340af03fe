#pragma once
#include <vector>

#include "level/bubble/OrderingFacility.h"

class Guest;
class GuestPet;
class PetFosterZoneComponent;

// Where staff bring what the pets of the foster zone ask for. A pet that is kept waiting costs its guest's smile.
class PetFeedingZoneComponent : public OrderingFacility {
public:
    PetFeedingZoneComponent() : OrderingFacility(eHotelComponentType::PetFeedingZone) {}
    void Init(HotelComponentData data) override;
    void OnMapComponentsInited() override;
    void OnLevelStart() override;

    // The level's items, and the ranges of its waits. They take the place of those before.
    static void SetPetOrdersData(std::vector<int> orders, List<float> firstTimes, List<float> intervalTimes);
    static bool HasPetOrders();

    bool CallPetOrder(int orderId);
    void RecycleOrder();  // the pet is gone: another one orders the same in a moment
    Ref<GuestPet> CurServicePet() const;

    Ref<PetFosterZoneComponent> PetFosterZone;

private:
    void OnInitData() override { _clock = {}; }
    void ScheduleOrders(float dt) override;
    void FillOrder(NeedsIndicatorData& order) override;
    void OnOrderOver(bool isFinished) override;
    void SyncOrderPosition();
    void TryFlyMissSmile();
    void OnChangePatience(int patience);
    void OnResetTime(int patienceBefore);
    Ref<Guest> Owner() const;  // of the pet that orders

    OrderClock _clock;
    int _curOrderId = 0;
};
