#pragma once
#include "level/vehicles/Vehicle.h"

// A cabin that keeps to its timetable, and at each stop takes all who wait at the exit, however many.
class HotelCableCar : public Vehicle {
public:
    bool CanGetOnNow = false;

    HotelCableCar() : Vehicle(VehicleType::CableCar) {}
    void CableCarStart();  // anew and empty, wherever it is
    void SetGuest(Guest& guest);
    void Tick(float seconds) override;
    void ClearGuestList() override;

private:
    void Come();
    void Stop();
    void Go();
    void OnArrivedExitPoint();
    Node& FindASeat() const;

    std::vector<Ref<Guest>> _arrived;  // they get off one in a frame
};
