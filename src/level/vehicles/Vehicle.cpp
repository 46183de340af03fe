/*
 * Holds what the vehicles share: moving between key points, easing their scale and tilt, and
 * seating and unloading guests. Moves take a callback for the next step, which comes even where no
 * way is found, so a chain of steps doesn't stall for lack of one. Seating hangs the guest's node
 * below a seat and enters the guest in TheGuests, the list from which Unload later sends the
 * riders out.
 */
#include "level/vehicles/Vehicle.h"

#include <cmath>
#include <numbers>

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "ui/figures/OssaController.h"

constexpr float SecondsWithoutWay = 1;

void Vehicle::Init() {
    TheGuests.clear();
    CRoot = Host();
    SetAndUseSpeed(DefaultSpeed);
}

void Vehicle::UseFigure(Ref<Node> node) {
    if (!node || !node->Get<FigureGraphic>()) return;
    ossaController = node->GetOrAdd<OssaController>();
    ossaController->ResetData();
    ossaController->SetSkin("default");
}

void Vehicle::OnPauseChange(bool paused) {
    for (auto& animator : Host().GetAll<Animator>()) animator->Speed = paused ? 0 : 1;
}

// --- Moving ---------------------------------------------------------------------------------------------------------

void Vehicle::JumpTo(eScenePointType keyPoint) { SetPoint(MapBaseController()->GetKeyPoint(keyPoint)); }

void Vehicle::DriveTo(eScenePointType keyPoint, Action arrived) {
    if (!MoveTo(keyPoint, arrived, true)) DelayedCall(SecondsWithoutWay, arrived);
}

void Vehicle::GlideTo(eScenePointType keyPoint, float seconds, Ease ease, Action arrived) {
    HotelMapBaseController& map = *MapBaseController();
    MoveEase = ease;
    // A glide of 600 units in 4 seconds gets speed 150. It is measured from the current position,
    // so JumpTo has to come first; seconds must be above 0.
    SetAndUseSpeed(Distance(Host().LocalPosition().Flat(), map.GetKeyPointPos(keyPoint)) / seconds);
    if (MoveTo(CurrentPoint, map.GetKeyPoint(keyPoint), nullptr, arrived)) return;
    Ferrunkit::DebugUtil::LogError("{0} can't get from point {1} to {2}", Host().Name, CurrentPoint, NameOf(keyPoint));
    DelayedCall(seconds, arrived);
}

void Vehicle::ScaleTo(float scale, float seconds, Ease ease) {
    _scaling.Kill();
    _scaling = Tween::Scale(Host(), scale, seconds).SetEase(ease);
    AddDelayCallTween(_scaling);
}

void Vehicle::DoRotation(Vec2 from, Vec2 to) {
    constexpr float TiltSeconds = 0.3f;
    // Taken from left to right, so the angle stays between -90 and 90 and the vehicle isn't turned
    // upside down. From (100, 100) to (0, 0) gives 45 degrees instead of -135.
    Vec2 slope = from.X > to.X ? from - to : to - from;
    _tilting.Kill();
    _tilting = Tween::Rotate(Host(), std::atan2(slope.Y, slope.X) * 180 / std::numbers::pi_v<float>, TiltSeconds);
    AddDelayCallTween(_tilting);
}

// --- Riders ---------------------------------------------------------------------------------------------------------

void Vehicle::AddGuest(Ref<Guest> guest) {
    if (guest && !std::ranges::count(TheGuests, guest)) TheGuests.push_back(guest);
}

std::vector<Ref<Node>> Vehicle::SeatList() const {
    auto seats = Host().Find("Seats");
    return seats && seats->ChildCount() > 0 ? seats->Children() : std::vector{Ref<Node>(Host())};
}

Tween Vehicle::Seat(Guest& guest, Node& seat) {
    constexpr float HopSeconds = 0.35f, HopHeight = 30;
    // Stopped first, or the walk would go on moving the body during the hop.
    guest.CancelWalk();
    guest.StopAllAsynAction();
    AddGuest(guest);

    Node& body = guest.Host();
    body.SetParent(seat);
    body.SetLocalTurn({});
    auto place = [&body, from = body.LocalPosition().Flat()](float part) {
        // Local to the seat, since from is read after SetParent. From (40, -20) the guest passes
        // (20, 20) halfway, 30 above the straight line, and ends at the seat's origin.
        body.SetLocalPosition(from * (1 - part) + Vec2{0, 4 * HopHeight * part * (1 - part)});
    };
    Tween hop = Tween::Change(guest, 0, 1, HopSeconds, place).SetEase(Ease::Linear);
    guest.AddDelayCallTween(hop);
    return hop;
}

void Vehicle::Unload() {
    // Emptied before the exits, so that a change to TheGuests during them leaves this loop alone.
    auto riders = std::exchange(TheGuests, {});
    for (auto rider = riders.rbegin(); rider != riders.rend(); ++rider) {
        if (*rider) (*rider)->Exit();
    }
}
