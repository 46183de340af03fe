#pragma once
#include "level/paths/ScenePoints.h"
#include "level/vehicles/Vehicle.h"

// A vehicle of which a hotel has one. It comes, takes guests from the head of their line, one in a frame, and leaves
// when it is full or nobody else is left; and so on for as long as the map stands.
class Shuttle : public Vehicle {
public:
    bool IsAtTheDock = false;
    std::vector<Ref<Guest>> WaitingGuests;  // they have reached the line, and aren't aboard yet

    Shuttle(VehicleType type, eScenePointType dockPoint) : Vehicle(type), _dockPoint(dockPoint) {}
    void Tick(float seconds) override;
    void ClearGuestList() override;

    void WaitFor(Guest& guest) { WaitingGuests.push_back(guest); }
    virtual bool HasEmptySeat() const { return bool(FindASeat()); }
    void OnArrivedExitPoint();  // where its life begins, too

protected:
    virtual void Come() = 0;  // and then OnArrivedStopPoint
    virtual void Go() = 0;    // and then OnArrivedExitPoint
    virtual void TakeAboard(Guest& guest);
    virtual bool IsLoaded() const { return !TheGuests.empty(); }
    virtual bool IsReadyToLeave() const;
    virtual void OnArrivedStopPoint() { IsAtTheDock = true; }

private:
    Ref<Node> FindASeat() const;
    bool IsGuestAtDockPoint(const Guest& guest) const;
    void TryTakeGuest();
    void LeaveStopPoint();

    eScenePointType _dockPoint;
};

// Poled along the water; drawn looking to the right.
class BambooRaft : public Shuttle {
public:
    BambooRaft() : Shuttle(VehicleType::BambooRaft, eScenePointType::GuestWaitTaxi) {}
    void Init() override;
    void Turn(bool needTurnRight) override { Shuttle::Turn(!needTurnRight); }
    std::string GetRunAniName() override { return "work"; }

private:
    void Come() override;
    void Go() override;
};

// For those who have booked a flight at its spot, whose level it shows. It doesn't wait long for more of them.
class HotAirBalloon : public Shuttle {
public:
    float RemainWaitingTime = 0;

    HotAirBalloon() : Shuttle(VehicleType::HotAirBalloon, eScenePointType::SlotQueue1) {}
    void Init() override;
    void Tick(float seconds) override;

private:
    void SetLevel();
    void Come() override;
    void Go() override;
    void TakeAboard(Guest& guest) override;
    bool IsReadyToLeave() const override { return RemainWaitingTime <= 0 || Shuttle::IsReadyToLeave(); }

    Ref<HotelBaseComponent> _spot;
};

// It flies by its animations alone. Who gets in has left the level.
class Helicopter : public Shuttle {
public:
    static constexpr int Seats = 4;
    int InHelicopterGuestNum = 0;

    Helicopter() : Shuttle(VehicleType::Helicopter, eScenePointType::GuestWaitTaxi) {}
    void Init() override;
    void ClearGuestList() override;
    bool HasEmptySeat() const override { return InHelicopterGuestNum < Seats; }

private:
    void Come() override;
    void Go() override;
    void OnArrivedStopPoint() override;
    void TakeAboard(Guest& guest) override;
    bool IsLoaded() const override { return InHelicopterGuestNum > 0; }
};
