/*
 * Keeps a tray at the height of each rider in the two sea pipelines. SetTray boards a rider whose
 * step matches a passage, OnLateFrame moves the tray with the rider, and ReleaseTray parks it at
 * the passage's end. Trays are copied from the patterns given to Init, which therefore has to come
 * before the first ride, and stay in _rides, one list for each pipeline, to serve later riders.
 */
#include "level/map/MapTransformsController.h"

#include <algorithm>

#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"

// Down, then up; none on a map that lacks one of them.
static std::vector<Passage> SeaPipelinesOf(const Node& map) {
    auto& paths = map.Get<HotelMapResController>()->SeaPipelinePaths;
    if (paths.size() < 2) return {};
    return {paths[0], paths[1]};
}

static void SetTrayHeight(Node& tray, float height) {
    Vec3 place = tray.Position();
    tray.SetPosition({place.X, height, place.Z});
}

Ref<MapTransformsController> MapTransformsController::Instance() {
    auto map = ClientMgr::Instance().MapBaseController;
    return map ? map->GetComponent<MapTransformsController>() : nullptr;
}

void MapTransformsController::Init(std::vector<Ref<Node>> trays) {
    _patterns = std::move(trays);
    // Remembers only the patterns that are on right now, so ShowPatterns never switches on one
    // that was off from the start.
    std::ranges::copy_if(_patterns, std::back_inserter(_onShow),
                         [](auto& pattern) { return pattern && pattern->IsOn(); });
}

void MapTransformsController::OnCreate() {
    auto& bus = EventDispatcher::Instance();
    bus.AddEventListener(EventEnum::HotelLevelStart, {this, &MapTransformsController::OnLevelStart});
    bus.AddEventListener(EventEnum::HotelLevelQuit, {this, &MapTransformsController::OnLevelQuit});
    bus.AddEventListener(EventEnum::HotelLevelPause, {this, &MapTransformsController::OnLevelPause});
    bus.AddEventListener(EventEnum::HotelLevelResume, {this, &MapTransformsController::OnLevelResume});
}

void MapTransformsController::ShowPatterns(bool show) {
    for (auto& pattern : _onShow) {
        if (pattern) pattern->SetActive(show);
    }
}

void MapTransformsController::SetTray(Node& rider, int currentPointId, int nextPointId) {
    auto pipelines = SeaPipelinesOf(Host());
    for (size_t i = 0; i < pipelines.size(); ++i) {
        // The direction counts: a passage from 4 to 9 isn't matched by a step from 9 to 4.
        if (pipelines[i] == Passage{currentPointId, nextPointId}) Board(i, rider);
    }
}

void MapTransformsController::ReleaseTray(Node& rider, int currentPointId) {
    auto pipelines = SeaPipelinesOf(Host());
    for (size_t i = 0; i < pipelines.size(); ++i) {
        // Only the end point is compared, and Leave does nothing for a rider without a tray in
        // that pipeline.
        if (pipelines[i].To == currentPointId) Leave(i, rider);
    }
}

void MapTransformsController::Board(size_t pipeline, Node& rider) {
    auto& rides = _rides[pipeline];
    // Telling of the same step again must not give the rider a second tray.
    if (std::ranges::count(rides, Ref<Node>(rider), &Ride::Rider)) return;
    // An empty Rider marks a parked tray. Reusing it first keeps the list no longer than the
    // largest number of riders at one time.
    if (auto free = std::ranges::find(rides, Ref<Node>(), &Ride::Rider); free != rides.end()) {
        free->Rider = rider;
        return;
    }
    if (pipeline >= _patterns.size() || !_patterns[pipeline]) return;
    Node& tray = _patterns[pipeline]->CopyTo(*_patterns[pipeline]->Parent());
    // The pattern may be switched off, and its copy has to be seen all the same.
    tray.SetActive(true);
    rides.push_back({tray, rider});
}

void MapTransformsController::Leave(size_t pipeline, Node& rider) {
    for (Ride& ride : _rides[pipeline]) {
        if (ride.Rider == &rider) Park(ride);
    }
}

// The tray is moved to height 100 and kept, not destroyed, so that Board can hand it out again.
void MapTransformsController::Park(Ride& ride) {
    constexpr float OutOfSight = 100;
    ride.Rider = nullptr;
    SetTrayHeight(*ride.Tray, OutOfSight);
}

// A rider whom the end of a level has taken away leaves no tray hanging in the pipe.
void MapTransformsController::OnLateFrame() {
    if (IsPause) return;
    for (auto& rides : _rides) {
        for (Ride& ride : rides) {
            // Trays already parked pass through here each frame too and are simply parked again.
            if (ride.Rider && ride.Rider->IsActive()) {
                SetTrayHeight(*ride.Tray, ride.Rider->Position().Y);
            } else {
                Park(ride);
            }
        }
    }
}
