#pragma once
#include "level/facilities/HotelBaseComponent.h"

class Guest;

// What rooms and club chairs have in common: a guest is served there, and it is cleaned when the guest has left.
class GuestPlace : public HotelBaseComponent {
public:
    using HotelBaseComponent::HotelBaseComponent;
    virtual bool IsDirty() const = 0;
    EmployeeType WorkerType() const override;  // a machine cleans it, where there is one
    bool HasWorkToDoneNow() const override { return IsDirty(); }
    void ImmediatelyDoneWork() override;

protected:
    virtual void CleanAtOnce() = 0;  // by a booster, with nobody at work

    eCanWorkReason CanServe(Ref<Guest> guest, Ref<Employee> worker);
    eCanWorkReason CanClean(Ref<Employee> worker);
    void Serve(Ref<Guest> guest, Ref<Employee> worker);
    void StartCleaning(Ref<Employee> worker);
    void CountCleaning(const char* workName);
};
