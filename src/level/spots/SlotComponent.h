#pragma once
#include "level/facilities/BaseGroupComponent.h"

class Guest;

// A slot machine. It takes the next guest who waits to play; each round begins with staff serving that guest.
class SlotComponent : public BaseGroupComponent {
public:
    SlotComponent();
    void Reset() override;
    void Tick(float dt) override;

    void SetSlotStatus(eSlotStatus status);
    void OnCallAgain() { SetSlotStatus(eSlotStatus::Waiting); }
    void OnGuestExit();

    eSlotStatus Status = eSlotStatus::Free;  // change it by SetSlotStatus
    Ref<Guest> SlotGuest;

private:
    void OnInitData() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkDone() override;
    bool IsCalled() const;
    void TakeNextGuest();
    void OnGuestArrived();

    Ref<OssaController> _machine;
};
