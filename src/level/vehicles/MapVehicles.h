#pragma once
#include <map>
#include <vector>

#include "engine/core/Object.h"
#include "level/guests/GuestEnums.h"
#include "level/map/MapPart.h"

class Guest;
class Shuttle;
class SingleRider;
class Vehicle;

// The vehicles of a map, and who waits for which.
class MapVehicles : public MapPart {
public:
    std::vector<Ref<Vehicle>> VehiclesInMap;
    int64_t LastPlaySoundEffectTime = 0;  // of any flying car

    explicit MapVehicles(HotelMapBaseController& map);
    static MapVehicles& Instance();  // of the map that is built

    // The guest stands in the line at the stop. Where the hotel lacks that vehicle, this is logged, and they leave.
    void OnGuestArrivedOnPoint(Guest& guest, ExitMapWay way);

    void Tick(float seconds) override;
    void SetPaused(bool paused) override;
    void OnLevelClean() override;

private:
    // Where each guest gets a vehicle of its own, one after the other.
    struct Stand {
        std::vector<Ref<Guest>> Waiting;
        Ref<SingleRider> Serving;  // until it hands over
    };

    void Add(Vehicle& vehicle);
    template <class Kind>
    Ref<Kind> AddIfThere(const char* name);
    void StartShuttle(ExitMapWay way, Ref<Shuttle> shuttle);
    void ServeNext(ExitMapWay way);
    void OnHandOver(ExitMapWay way, const Ref<SingleRider>& vehicle);

    HotelMapBaseController& _map;
    std::map<ExitMapWay, Ref<Shuttle>> _shuttles;
    std::map<ExitMapWay, Stand> _stands;
};
