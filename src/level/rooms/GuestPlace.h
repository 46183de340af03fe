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
    virtual void BeClean(bool byBooster) = 0;
    virtual bool IsSwept() const { return false; }  // by magic brooms, where its table names them

    eCanWorkReason CanServe(Ref<Guest> guest, Ref<Employee> worker);
    eCanWorkReason CanClean(Ref<Employee> worker);
    void Serve(Ref<Guest> guest, Ref<Employee> worker);
    void StartCleaning(Ref<Employee> worker);
    void EndCleaning(const char* workName);  // the level counts it under that name
    void WorkDone() override;
};
