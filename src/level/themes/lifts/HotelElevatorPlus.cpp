/*
 * Runs a lift that rides only when it is needed, with a door on each floor. A ride goes from
 * OnCall or CheckMovingState through ReadyMove, Move and OnArrived; then the door opens, riders
 * get out, waiting guests step in, and CheckMovingState decides whether to ride on or to close and
 * rest. Each stage ends by starting the next one, so a call that comes during a ride or at an open
 * door needs no more than its place in the waiting list.
 */
#include "level/themes/lifts/HotelElevatorPlus.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"

using Ferrunkit::DebugUtil;

// Longer than the 0.55 seconds of StepIn, because the door starts to close as soon as the guests
// start to step in, and the cabin leaves when this time is over.
constexpr float FloorDoorSeconds = 0.8f;

void HotelElevatorPlus::Init() {
    HotelElevator::Init();
    auto doorNamed = [](std::string_view name) {
        Ref<Node> door = ClientMgr::Instance().MapBaseController->Host().FindDeep(name);
        return Door{door ? door->Get<Animator>() : nullptr};
    };
    _doors[Lower] = doorNamed("ElevatorDoorDown");
    _doors[Upper] = doorNamed("ElevatorDoorUp");
    PlayCloaseAnimation();
}

void HotelElevatorPlus::Operation() {
    // Replaces the Moving that Init leaves, under which OnCall would turn every call away.
    _status = eElevatorStatus::StopInLower;
    Host().SetLocalPosition({_lower.Place.X, _lower.Place.Y, Host().LocalPosition().Z});
}

void HotelElevatorPlus::OnCleanLevel() {
    HotelElevator::OnCleanLevel();
    // Before the lift is put back, or a ride or timer still running would move it off or open a
    // door again.
    StopMoving();
    Operation();
    for (Floor floor : {Lower, Upper}) {
        if (_doors[floor].IsOpen) SetDoor(floor, false);
    }
}

// --- Doors ----------------------------------------------------------------------------------------------------------

void HotelElevatorPlus::SetDoor(Floor floor, bool open) {
    DebugUtil::Log("HotelElevatorPlus：{0}{1}电梯门", open ? "打开" : "关闭", floor == Lower ? "下方" : "上方");
    // True as soon as the door begins to open, so a second call doesn't open it again.
    _doors[floor].IsOpen = open;
    if (_doors[floor].Clips) _doors[floor].Clips->Play(open ? "open" : "close");
}

void HotelElevatorPlus::OpenDoorAction(Action action) {
    if (_doors[PresentFloor()].IsOpen) return action();
    SetDoor(PresentFloor(), true);
    After(FloorDoorSeconds, std::move(action));
}

// --- Rides ----------------------------------------------------------------------------------------------------------

// On its way, or with its door open, it looks at both floors by itself when it is done.
void HotelElevatorPlus::OnCall(Floor floor) {
    if (_status == eElevatorStatus::Moving || _doors[PresentFloor()].IsOpen) return;
    if (floor != PresentFloor()) return ReadyMove();
    OpenDoorAction({this, &HotelElevatorPlus::CheckGuestEnterElevator});
}

void HotelElevatorPlus::ReadyMove() {
    Floor from = PresentFloor();
    // Set before the door closes, so that a call in those 0.8 seconds doesn't open it again.
    _status = eElevatorStatus::Moving;
    if (!_doors[from].IsOpen) return Move(Other(from));
    SetDoor(from, false);
    After(FloorDoorSeconds, {this, [this, from] { Move(Other(from)); }});
}

void HotelElevatorPlus::Move(Floor to) {
    Travel(StopAt(to), TripSeconds, Ease::InOutSine, {this, [this, to] { OnArrived(to); }});
}

void HotelElevatorPlus::OnArrived(Floor floor) {
    _status = floor == Lower ? eElevatorStatus::StopInLower : eElevatorStatus::StopInUpper;
    if (!IsSomeoneInElevator() && WaitingAt(floor).empty()) return CheckMovingState();
    OpenDoorAction({this, &HotelElevatorPlus::RidersGetOut});
}

// One after the other, the last one in first.
void HotelElevatorPlus::RidersGetOut() {
    constexpr float SecondsApart = 0.3f;
    Passengers riders = std::exchange(_riders, {});
    DebugUtil::Log("HotelElevatorPlus：Open{0}DoorAction,InElevator={1}", PresentFloor() == Lower ? "Down" : "Up",
                   riders.size());
    if (riders.empty()) return CheckGuestEnterElevator();
    // Three riders who came in as A, B and C leave as C at 0, B at 0.3 and A at 0.6 seconds.
    std::ranges::reverse(riders);
    for (size_t i = 0; i < riders.size(); ++i) {
        if (Ref<Guest> guest = riders[i].Who) {
            DebugUtil::Log("HotelElevatorPlus：客人离开电梯:count={0},outPoint={1}，客人ID={2}，客人AvatarName={3}",
                           riders.size(), StopAt(PresentFloor()).Point, guest->ID, guest->AvatarName);
        }
        auto getOut = [this, rider = riders[i], isLast = i + 1 == riders.size()] { OutElevator(rider, isLast); };
        After(SecondsApart * float(i), {this, getOut}, false);
    }
}

void HotelElevatorPlus::OutElevator(const Passenger& rider, bool isLast) {
    if (Ref<Guest> guest = rider.Who) {  // it sets off from where it has stood
        float across = guest->Host().Position().X;
        guest->SetPoint(StopAt(PresentFloor()).Point);
        Vec3 stop = guest->Host().Position();
        guest->Host().SetPosition({across, stop.Y, stop.Z});
        rider.Next();
    }
    // Stands outside the check above, so the round goes on even if the last rider no longer
    // exists.
    if (isLast) CheckGuestEnterElevator();
}

void HotelElevatorPlus::CheckGuestEnterElevator() {
    DebugUtil::Log("HotelElevatorPlus：CheckGuestEnterElevator,outPoint={0},WaitingUp={1},WaitingDown={2}",
                   StopAt(PresentFloor()).Point, _waitingUp.size(), _waitingDown.size());
    Passengers waiting = std::exchange(WaitingAt(PresentFloor()), {});
    for (const Passenger& guest : waiting) Board(guest, waiting.size());
    CheckMovingState();
}

// A rider gives up its place in the line, or it would move up in that while it rides.
void HotelElevatorPlus::Board(const Passenger& passenger, size_t count) {
    Ref<Guest> guest = passenger.Who;
    if (!guest) return;
    Floor floor = PresentFloor();
    int point = size_t(floor) < _insidePoints.size() ? _insidePoints[floor] : StopAt(floor).Point;
    DebugUtil::Log("HotelElevatorPlus：{0}客人进入电梯:count={1},Point={2}，客人ID={3}，客人AvatarName={4}",
                   floor == Lower ? "上行" : "下行", count, point, guest->ID, guest->AvatarName);
    HotelQueuePointManager::Instance().RemoveGuestFromAllQueue(guest);
    guest->CancelWalk();
    // Comes before StepIn, which reads this rider's place from the size of the list.
    _riders.push_back(passenger);
    StepIn(guest, point);
}

// From its place in the line, before the door closes; each stands beside the one before.
void HotelElevatorPlus::StepIn(Ref<Guest> guest, int point) {
    constexpr float StepSeconds = 0.55f, Places[] = {0, -22, 22};
    Vec2 place = ClientMgr::Instance().MapBaseController->GetPointPosById(point);
    // The first rider stands in the middle, the second 22 to one side, the third 22 to the other,
    // and the fourth in the middle again.
    place.X += Places[(_riders.size() - 1) % std::size(Places)];
    guest->TurnTowards(point);
    // The position isn't reset, so that the tween below starts from the guest's place in the line.
    guest->SetPoint(point, false);
    guest->ChangeAnimation(guest->GetRunAniName(), true, nullptr, 0, guest->MoveTimeScale());
    auto isInside = [this, guest] {
        guest->ChangeAnimation(guest->GetIdleAniName());
        PutInCabin(*guest);
    };
    Keep(Tween::MoveLocal(guest->Host(), place, StepSeconds).SetEase(Ease::Linear).OnComplete({guest.Get(), isInside}));
}

void HotelElevatorPlus::CheckMovingState() {
    Floor floor = PresentFloor();
    // With someone aboard the lift rides even if nobody waits at the other end. Otherwise it
    // closes and keeps its stop status, from which OnCall can start again.
    if (IsSomeoneInElevator() || !WaitingAt(Other(floor)).empty()) return ReadyMove();
    if (_doors[floor].IsOpen) SetDoor(floor, false);
}
