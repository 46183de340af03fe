#pragma once
#include "level/actors/PathMover.h"

class Guest;

enum class VehicleType { PumpkinCart, BambooRaft, Camel, HotAirBalloon, Helicopter, AirVehicle, Taxi, CableCar };

// Whatever carries guests away from a hotel. Its riders hang below its seats, and so are drawn between its parts.
class Vehicle : public PathMover {
public:
    static constexpr float DefaultSpeed = 120;

    const VehicleType VType;
    std::vector<Ref<Guest>> TheGuests;  // aboard, in the order in which they got on

    explicit Vehicle(VehicleType type) : VType(type) {}
    void Init() override;
    virtual void ClearGuestList() { TheGuests.clear(); }  // between levels; it drives on

    void SetAndUseSpeed(float speed) { CurrentSpeed = std::max(0.f, speed); }
    float MoveTimeScale() const override { return CurrentSpeed / 200; }
    virtual std::string GetAppearAniName() { return "appear"; }
    virtual std::string GetDisappearAniName() { return "disappear"; }

    void AddGuest(Ref<Guest> guest);
    void DelGuest(Ref<Guest> guest) { std::erase(TheGuests, guest); }

protected:
    void UseFigure(Ref<Node> node);  // without one it moves all the same, and its animations end at once
    void JumpTo(eScenePointType keyPoint);

    // Over the map's paths. Where there is no way, that is logged and the next step comes anyway.
    void DriveTo(eScenePointType keyPoint, Action arrived);
    // Straight there, in so much time.
    void GlideTo(eScenePointType keyPoint, float seconds, Ease ease, Action arrived);
    void ScaleTo(float scale, float seconds, Ease ease);
    void DoRotation(Vec2 from, Vec2 to);  // tilts it along that stretch

    std::vector<Ref<Node>> SeatList() const;  // the children of Seats; without any, the vehicle itself
    Tween Seat(Guest& guest, Node& seat);     // it stops whatever it does, and hops on
    void Unload();                            // all aboard leave the level, the last first

    void OnPauseChange(bool paused) override;

private:
    Tween _scaling, _tilting;
};
