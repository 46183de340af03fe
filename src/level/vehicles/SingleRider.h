#pragma once
#include "level/vehicles/Vehicle.h"

// A vehicle that is made for one guest, and goes with it at the end of its way.
class SingleRider : public Vehicle {
public:
    using Vehicle::Vehicle;
    void ToServiceGuest(Guest& guest, Action handOver);  // that is called once: the next guest may have its vehicle

protected:
    virtual void Fetch() = 0;
    void HandOver() { std::exchange(_handOver, nullptr)(); }
    void HandOverAfter(float seconds) { DelayedCall(seconds, {this, &SingleRider::HandOver}); }
    void SeatPassenger(std::string_view seat);
    void FreeTheStop();
    void EndRide();

    Ref<Guest> _passenger;  // none when the level has ended meanwhile: it drives all the same

private:
    Action _handOver;
};

// It stands up under its guest.
class Camel : public SingleRider {
public:
    Camel() : SingleRider(VehicleType::Camel) {}
    static Ref<SingleRider> Create();
    void Turn(bool needTurnRight) override;
    float MoveTimeScale() const override { return CurrentSpeed / 80; }

private:
    void Fetch() override;
};

// It appears around its guest, and leans into every slope. Drawn looking to the right.
class PumpkinCart : public SingleRider {
public:
    PumpkinCart() : SingleRider(VehicleType::PumpkinCart) {}
    static Ref<SingleRider> Create();
    void Turn(bool needTurnRight) override { SingleRider::Turn(!needTurnRight); }

private:
    void Fetch() override;
    void DriveOff();
    Course BeforeHop(Walk& walk) override;
};

// The flying car: it swoops in, and flies off into the distance.
class AirVehicle : public SingleRider {
public:
    AirVehicle() : SingleRider(VehicleType::AirVehicle) {}
    static Ref<SingleRider> Create();
    static bool PlaySoundEffect(bool ignoreInterval);  // false: one has been heard a short while ago

private:
    void Fetch() override;
    void Hover();
    void FlyOff();
};

// Each taxi is a copy of the one that the map hides. It never turns round.
class HotelTaxi : public SingleRider {
public:
    HotelTaxi() : SingleRider(VehicleType::Taxi) {}
    static Ref<SingleRider> Create();
    void Turn(bool) override {}

private:
    void Fetch() override;
    void OnArrivedMidPoint();
    void DriveOff();
};
