#pragma once
#include "level/actors/Character.h"

class Employee;
class Guest;

// The car of a guest who comes by car. It hangs on whoever drives it: the guest, then the waiter who parks it.
class HotelCar : public DrivenCar {
public:
    std::string AvatarName;
    Ref<Guest> Owner;
    Ref<Character> Driver;

    // Seats the guest in the car that its GuestCarAvatar names. None, and logged, where the hotel has no such car.
    static Ref<HotelCar> GuestDrive(Guest& guest);
    void HandOver(Employee& employee);
    void Parked() override;  // the driver comes back on foot, through the back door

    void PlayMoveAinm() { SetGoing(true); }
    void PlayStopAinm() { SetGoing(false); }
    void SetPause(bool paused);
    void SetCarSortingOrder() override;
    void SetCarOrientation() override;

private:
    void AddBack(Node& twin);
    std::vector<Ref<Node>> Halves() const;
    void SetDriver(Character& driver);
    void SetGoing(bool going);
    void Release();
    void OnDestroy() override;

    Ref<Node> _back;  // a twin that shows what lies behind the driver
    bool _isParked = false;
};
