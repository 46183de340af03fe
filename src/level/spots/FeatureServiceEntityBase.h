#pragma once
#include <memory>

#include "app/core/Registered.h"
#include "engine/core/Object.h"
#include "level/facilities/FacilityEnums.h"

class Employee;
class Guest;
class HotelBaseComponent;
class HotelGuestComponent;

// What is particular to the service of a spot, which owns it. As it is, it serves those that need nothing of their own.
class FeatureServiceEntityBase : public Object {
public:
    explicit FeatureServiceEntityBase(HotelGuestComponent& spot) : FeatureComponent(spot) {}
    static std::unique_ptr<FeatureServiceEntityBase> Create(HotelGuestComponent& spot, SpecialServiceType type);

    virtual void OnInitData() {}              // whenever the spot's look is set up
    virtual void OnInitDataAndComponent() {}  // at the start, and after upgrades
    virtual void OnReset() {}
    virtual void OnTick(float dt) { (void)dt; }
    virtual void OnPause() {}
    virtual void OnResume() {}

    virtual void OnAddGuest(Guest&) {}
    virtual void OnRemoveGuest(Guest&) {}  // while it is still listed
    virtual eCanWorkReason CheckCanWork(Ref<Employee>) { return eCanWorkReason::OK; }
    virtual void OnWorkStart(Ref<Employee>) {}
    virtual bool OnPlayEmployeeWork(Ref<Employee>) { return false; }  // false: the worker moves as anywhere
    virtual void OnWorkDone() {}

    virtual bool IsInService() const { return false; }
    virtual void OnRelierComponentWorkStart(HotelBaseComponent&) {}
    virtual void OnRelierComponentWorkDone(HotelBaseComponent&) {}

protected:
    HotelGuestComponent& FeatureComponent;
};

// The entity of a service:
//   static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<PrayEntity>(SpecialServiceType::Pray)};
struct ServiceEntity {
    SpecialServiceType Type;
    FeatureServiceEntityBase* (*Make)(HotelGuestComponent& spot);

    template <class T>
    static ServiceEntity Of(SpecialServiceType type) {
        return {type, [](HotelGuestComponent& spot) -> FeatureServiceEntityBase* { return new T(spot); }};
    }
};
