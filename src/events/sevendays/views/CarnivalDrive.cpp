// What the carnival's main window plays: its opening, the drives of the car, and the closing show.
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/sevendays/views/BuildingItem.h"
#include "events/sevendays/views/CarActorItem.h"
#include "events/sevendays/views/Popups.h"
#include "events/sevendays/views/RouteNodeItem.h"
#include "events/sevendays/views/TopLayer.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "player/flights/EffectManager.h"
#include "ui/window/UIManager.h"

namespace SevenDaysCarnival {

using enum CarnivalState;

static constexpr auto TourGuide = HotelWorldGuideStepEnum::WorldGuide_SevenDaysCarnival_2;

// The guide comes last: its mask would lie over the boxes of a drive.
Routine UICarnivalMain::OpenWindowsActing() {
    // Nodes still ahead mean that the car has yet to catch up with its score, so that drive is
    // played before anything else.
    if (!NodesAhead().empty()) co_await DoNormalActing();
    if (Carnival().IsArriveLastNode()) co_return;

    Buildings buildings = BuildingsFromTheLeft();
    // The view goes to the leftmost new building, else to the leftmost with fuel to collect, else
    // to the car.
    auto sight = std::ranges::find_if(buildings, [](const auto& building) { return building->IsNewBuilding(); });
    if (sight == buildings.end()) {
        sight = std::ranges::find_if(buildings, [](const auto& building) { return building->IsCompleteBuilding(); });
    }
    co_await Aim(sight == buildings.end() ? _car->Host() : (*sight)->Host());
    // Aiming takes time, and a tap meanwhile may have started a drive, so the state is asked
    // again.
    if (IsIdle()) HotelWorldGuideManager::Instance().CheckGuide(TourGuide, 0, Host());
}

// --- A drive --------------------------------------------------------------------------------------------------------

void UICarnivalMain::SupFuelToCar(const Original& fuel, const Node& from) {
    constexpr float flightSeconds = 1;
    // Once the car is driving no fuel is taken; the running drive has already listed its nodes.
    if (_state != StateNormal && _state != StateSupFuel) return Ferrunkit::DebugUtil::LogError("Error");
    Ref<Node> car = _car->Host();
    if (auto drum = EffectManager::Instance().FlyObject(fuel, nullptr, from.Position().Flat(), car, flightSeconds)) {
        // The drum hangs in the scrolled content, so it moves along with the fairground when the
        // view scrolls.
        drum->SetCustomParent(*_scroll->Content);
        _flyingFuel.push_back(drum);
    }
    // The first drum starts the drive, and later ones find the state at StateSupFuel and just join
    // the queue. Two quick taps thus give two drums but one drive.
    if (IsIdle()) StartRoutine(DoNormalActing());
}

Routine UICarnivalMain::DoNormalActing() {
    SetState(StateSupFuel);
    co_await AimCar();
    while (!_flyingFuel.empty()) {  // more may join meanwhile
        // A drum may be gone by the time its turn comes, so the reference is checked before
        // waiting on it.
        if (_flyingFuel.front()) co_await _flyingFuel.front()->WaitFly();
        _flyingFuel.erase(_flyingFuel.begin());
    }
    co_await AimCar();

    SetState(StateGoAlongRoute);
    RoutineHandle follow = StartRoutine(ViewLockCar());
    co_await CarAlongRouting();
    // ViewLockCar never ends by itself. Left running, it would pull against the aiming in the
    // closing show.
    follow.Stop();
    if (Carnival().IsArriveLastNode()) co_await PlayCongratulations();
    SetState(StateNormal);
}

// The car stops at each box, and at the last node that its score reaches.
Routine UICarnivalMain::CarAlongRouting() {
    CountScore();
    RouteNodes ahead = NodesAhead();
    std::vector<Ref<Node>> path;
    for (const Ref<RouteNodeItem>& node : ahead) {
        path.push_back(node->Host());
        // Plain nodes gather in the path and are driven through without a stop. With four nodes
        // ahead and a box on the second, the car makes two drives of two nodes each.
        if (!node->HasReward() && node != ahead.back()) continue;
        RoutineHandle watch = StartRoutine(WatchBox(node));
        co_await _car->Go(path, 1);
        path.clear();
        watch.Stop();
        // The arrival is recorded, and the box granted, before the box is shown, so a window
        // closed during the show costs the player nothing.
        Carnival().ArriveRouteNode(node->Id());
        if (node->HasReward()) co_await node->ShowSendReward();
    }
}

Routine UICarnivalMain::WatchBox(Ref<RouteNodeItem> node) {
    constexpr float reach = 100;
    while ((ViewPos(_car->Host()) - ViewPos(node->Host())).Length() >= reach) co_await NextFrame();
    node->HideBox();
}

Routine UICarnivalMain::ViewLockCar() {
    for (;;) {
        _scroll->SetPosition(_scroll->PositionFor(_car->Host(), {}));
        co_await NextFrame();
    }
}

// --- The closing show -----------------------------------------------------------------------------------------------

// The car drives the whole route once more, and the buildings spring up ahead of it.
Routine UICarnivalMain::PlayCongratulations() {
    constexpr float pause = 0.8f, aimSeconds = 0.5f, nodesASecond = 5;
    SetState(StateCongratulations);
    // The tour points at buildings and boxes, which are hidden just below.
    HotelWorldGuideManager::Instance().BreakOff(TourGuide);
    co_await Seconds(pause);

    _topLayer->HideForEnd();
    for (const auto& building : _buildings) {
        // The normal state clears lock, stamp, drum and glow from the view; the missions keep
        // their own states.
        building->SetBuildingState(BuildingItem::BuildingStateType::TypeNormal, true);
        building->HideForEnd();
    }
    std::vector<Ref<Node>> path;
    for (const auto& node : _route) {
        node->HideBox();
        path.push_back(node->Host());
    }
    // Just the figure goes back to the start. The node stored as reached stays the last one.
    _car->ResetToOrigin();
    co_await AimCar(aimSeconds);
    co_await Seconds(pause);

    // Not awaited, so the buildings appear while the car drives.
    StartRoutine(PlayCongratulationsForBuilding(BuildingsFromTheLeft()));
    RoutineHandle follow = StartRoutine(ViewLockCar());
    co_await _car->Go(path, nodesASecond);
    follow.Stop();
    UIManager::Instance().OpenWindow(UICongratulations::Path);
    // Back at normal the window is idle, which also ends the sweep over the buildings if it is
    // still running.
    SetState(StateNormal);
}

// A line sweeps over the view and stays near its right edge; what passes it is shown, one building a frame.
Routine UICarnivalMain::PlayCongratulationsForBuilding(Buildings hidden) {
    constexpr float sweepSeconds = 0.5f, farthest = 0.9f;
    float seconds = 0;
    // Just the next building is compared with the line, so the list must be ordered from the left.
    for (auto next = hidden.begin(); next != hidden.end() && !IsIdle();) {
        seconds += Clock::Instance().Delta();
        float width = _scroll->Host().Size().X;
        // Positions count from the middle of the view. At a width of 1000 the line starts at -500,
        // is at -50 after 0.25 seconds and rests at 400 from 0.5 seconds on.
        float line = width * (farthest * std::min(seconds / sweepSeconds, 1.0f) - 0.5f);
        if (ViewPos((*next)->Host()).X <= line) {
            (*next)->ShowForEnd();
            (*next)->SetBuildingState(BuildingItem::BuildingStateType::TypeComplete, false);
            ++next;
        }
        co_await NextFrame();
    }
}

}  // namespace SevenDaysCarnival
