#pragma once
#include "level/themes/lifts/HotelElevator.h"

// The lift between lobby and rooms, with a door on each floor. It moves only when it is called.
class HotelElevatorPlus : public HotelElevator {
public:
    void OnCleanLevel() override;
    bool IsDownDoorOpend() const { return _doors[Lower].IsOpen; }
    bool IsUpDoorOpend() const { return _doors[Upper].IsOpen; }

private:
    enum Floor { Lower, Upper };
    struct Door {
        Ref<Animator> Clips;
        bool IsOpen = false;
    };
    static Floor Other(Floor floor) { return floor == Lower ? Upper : Lower; }

    void Init() override;
    void Operation() override;
    void OnAddUpGuest() override { OnCall(Lower); }
    void OnAddDownGuest() override { OnCall(Upper); }
    void CheckElevatorStatus(float) override {}

    const Stop& StopAt(Floor floor) const { return floor == Lower ? _lower : _upper; }
    Passengers& WaitingAt(Floor floor) { return floor == Lower ? _waitingUp : _waitingDown; }
    Floor PresentFloor() const { return _status == eElevatorStatus::StopInUpper ? Upper : Lower; }

    void OnCall(Floor floor);
    void SetDoor(Floor floor, bool open);
    void OpenDoorAction(Action action);
    void ReadyMove();
    void Move(Floor to);
    void OnArrived(Floor floor);
    void RidersGetOut();
    void OutElevator(const Passenger& rider, bool isLast);
    void CheckGuestEnterElevator();
    void Board(const Passenger& guest, size_t count);
    void StepIn(Ref<Guest> guest, int point);
    void CheckMovingState();

    Door _doors[2];
};
