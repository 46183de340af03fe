#pragma once
#include "level/rooms/GuestPlace.h"

class ClubCenterComponent;

// A chair of the club, for visitors who take no room. One may reserve it while it is still dirty, and waits beside it.
class SpaceChairComponent : public GuestPlace {
public:
    SpaceChairComponent() : GuestPlace(eHotelComponentType::SpaceChair) {}
    void OnMapComponentsInited() override;
    void Reset() override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    bool NeedKeepSpace() const override { return Status == eSpaceChairStatus::Help; }
    bool IsDirty() const override { return Status == eSpaceChairStatus::Dirty; }

    void SetStatus(eSpaceChairStatus status);
    void ReserveSeat(Ref<Guest> guest);
    void OnCancelReserved();
    void OnGuestArrived(Ref<Guest> guest);
    void OnGuestLeave();
    void CleanOver();

    Ref<ClubCenterComponent> TheClubCenter;
    Ref<Guest> TheGuest;
    bool IsReserved = false;
    eSpaceChairStatus Status = eSpaceChairStatus::Free;  // change it by SetStatus

private:
    void OnInitData() override;
    void OnUpgrade() override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
    void BeClean(bool) override { CleanOver(); }

    Ref<Node> _trash;
};
