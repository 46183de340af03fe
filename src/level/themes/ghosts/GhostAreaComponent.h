#pragma once
#include "level/facilities/HotelBaseComponent.h"

class Guest;
class HotelGhost;
class Image;
enum class HotelGhostType;

// A haunted spot. One of them is where blue ghosts sob; at the others red ones waylay passing guests. The waiter comes
// with a catcher, and takes the ghost away.
class GhostAreaComponent : public HotelBaseComponent {
public:
    GhostAreaComponent() : HotelBaseComponent(eHotelComponentType::GhostArea) {}
    static Ref<GhostAreaComponent> FirstThatAccepts(HotelGhostType type);
    static Ref<GhostAreaComponent> ThatWaylaysAt(int pointId);  // none while no red ghost is out for a guest

    void OnMapComponentsInited() override;
    void Reset() override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    void PlayEmployeeWork(Ref<Employee> worker) override;
    bool NeedKeepSpace() const override { return true; }  // ghost and guest stand on its point

    bool IsAcceptTheGhost(HotelGhostType type) const;
    bool IsAcceptTheGuest() const;
    void OnGhostComing(Ref<HotelGhost> ghost);
    void OnGuestComing(Ref<Guest> guest);
    void OnGhostRrrived(Ref<HotelGhost> ghost);
    void CleanArea();

    void ShowSobingTimer();
    void HideSobingTimer() { Show(_sobTimer, false); }
    void SetSobingTimerFillAmount(float part);

    Ref<HotelGhost> TheGhost;  // each of them from when it heads for here
    Ref<Guest> TheGuest;
    float MoveTime = 0;  // that the guest needs for that

private:
    void OnInitData() override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
    bool IsForBlueGhosts() const;
    bool HasCallingGuest() const;

    Ref<Node> _sobTimer;
    Ref<Image> _sobFill;
};

// Makes the catchers, as any station makes its goods.
class GhostMachineComponent : public HotelBaseComponent {
public:
    GhostMachineComponent() : HotelBaseComponent(eHotelComponentType::GhostMachine) {}
};
