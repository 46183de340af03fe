/*
 * Brings a map's vehicles to life and decides which of them serves a waiting guest. The
 * constructor looks for vehicle nodes under the hotel, and the shuttles it finds start their round
 * at once. A guest who reaches a stop goes to the shuttle of that way out, or else joins a stand,
 * where ServeNext makes one vehicle at a time and OnHandOver calls for the next. Vehicles that
 * pass through Add are initialised first, then ticked, paused and cleared by way of VehiclesInMap.
 */
#include "level/vehicles/MapVehicles.h"

#include "app/core/DebugUtil.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/vehicles/HotelCableCar.h"
#include "level/vehicles/Shuttle.h"
#include "level/vehicles/SingleRider.h"

static Ref<SingleRider> CreateRide(ExitMapWay way) {
    switch (way) {
        case ExitMapWay::ByCarter: return HotelTaxi::Create();
        case ExitMapWay::TakePumpkinCart: return PumpkinCart::Create();
        case ExitMapWay::RideCamel: return Camel::Create();
        case ExitMapWay::ByAirVehicle: return AirVehicle::Create();
        default: return nullptr;
    }
}

static std::unique_ptr<MapPart> MakeMapVehicles(HotelMapBaseController& map) {
    return std::make_unique<MapVehicles>(map);
}
static const Registered<MapPart::Kind> NAMELESS{{"vehicles", MapPart::Vehicles, &MakeMapVehicles}};

// --- Those that a map brings ----------------------------------------------------------------------------------------

MapVehicles::MapVehicles(HotelMapBaseController& map) : _map(map) {
    using enum ExitMapWay;
    ClientMgr& client = ClientMgr::Instance();
    auto way = ExitMapWay(map.CurMapConfig->DefaultExitMapWay);

    // This one is a pattern for HotelTaxi::Create to copy. It doesn't go through Add, so it is
    // neither ticked nor paused here.
    if (auto pattern = map.Host().Find("Hotel/Taxi")) {
        pattern->SetActive(false);
        client.hotelTaxi = pattern->Add<HotelTaxi>();
    }
    if (way == TakeCableCar) client.hotelCableCar = AddIfThere<HotelCableCar>("CableCar");
    if (client.hotelCableCar) client.hotelCableCar->CableCarStart();
    if (way == TakeBambooRaft) StartShuttle(way, AddIfThere<BambooRaft>("BambooRaft"));
    if (way == Helicopt) StartShuttle(way, AddIfThere<Helicopter>("Helicopter"));
    // No check of the way here: a map with this node gets its balloon besides its default way out.
    StartShuttle(TakeHotAirBalloon, AddIfThere<HotAirBalloon>("Hotairballoon"));
}

MapVehicles& MapVehicles::Instance() { return *ClientMgr::Instance().MapBaseController->GetPart<MapVehicles>(); }

void MapVehicles::Add(Vehicle& vehicle) {
    vehicle.Init();
    VehiclesInMap.push_back(vehicle);
}

template <class Kind>
Ref<Kind> MapVehicles::AddIfThere(const char* name) {
    auto node = _map.Host().Find(Format("Hotel/{0}", name));
    if (!node) return nullptr;
    Kind& vehicle = node->Add<Kind>();
    Add(vehicle);
    return vehicle;
}

void MapVehicles::StartShuttle(ExitMapWay way, Ref<Shuttle> shuttle) {
    if (!shuttle) return;
    _shuttles[way] = shuttle;
    shuttle->OnArrivedExitPoint();
}

// --- Guests ---------------------------------------------------------------------------------------------------------

void MapVehicles::OnGuestArrivedOnPoint(Guest& guest, ExitMapWay way) {
    // Without a shuttle for this way the stand takes over. A raft's guest on a map without a raft
    // node ends up in ServeNext, where CreateRide gives nothing and the guest exits.
    if (auto shuttle = _shuttles.find(way); shuttle != _shuttles.end()) return shuttle->second->WaitFor(guest);
    auto& waiting = _stands[way].Waiting;
    if (!std::ranges::count(waiting, Ref<Guest>(guest))) waiting.push_back(guest);
    ServeNext(way);
}

void MapVehicles::ServeNext(ExitMapWay way) {
    Stand& stand = _stands[way];
    while (!stand.Serving && !stand.Waiting.empty()) {
        Ref<Guest> guest = stand.Waiting.front();
        stand.Waiting.erase(stand.Waiting.begin());
        if (!guest) continue;

        // Serving is set before the ride starts, since OnHandOver compares against it. If it stays
        // null, the loop goes on to the next guest.
        Ref<SingleRider> vehicle = stand.Serving = CreateRide(way);
        if (vehicle) {
            Add(*vehicle);
            vehicle->ToServiceGuest(*guest, [=, this] { OnHandOver(way, vehicle); });
        } else {
            Ferrunkit::DebugUtil::LogError("no vehicle takes guests by the way out {0}", int(way));
            guest->Exit();
        }
    }
}

// One that is left over from the level before has no say in who is next.
void MapVehicles::OnHandOver(ExitMapWay way, const Ref<SingleRider>& vehicle) {
    if (_stands[way].Serving != vehicle) return;
    _stands[way].Serving = nullptr;
    ServeNext(way);
}

// --- The level ------------------------------------------------------------------------------------------------------

void MapVehicles::Tick(float seconds) {
    std::erase(VehiclesInMap, nullptr);
    // Counting down by index, the loop holds when a tick appends a vehicle, which then gets its
    // first turn in the next frame.
    for (size_t i = VehiclesInMap.size(); i-- > 0;) VehiclesInMap[i]->Tick(seconds);
}

void MapVehicles::SetPaused(bool paused) {
    for (auto& vehicle : VehiclesInMap) {
        if (vehicle) vehicle->SetPause(paused);
    }
}

void MapVehicles::OnLevelClean() {
    // With the stands gone, a vehicle still under way no longer matches Serving, and its late
    // hand-over is ignored.
    _stands.clear();
    for (auto& vehicle : VehiclesInMap) {
        if (vehicle) vehicle->ClearGuestList();
    }
}
