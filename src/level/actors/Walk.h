#pragma once
#include <vector>

#include "engine/core/Delegate.h"

class HotelBaseComponent;
enum class MapPointQueueType;

using FacilityAction = Delegate<void(Ref<HotelBaseComponent>)>;

// One way over the map's paths, from the order to go until the arrival.
struct Walk {
    Ref<HotelBaseComponent> Facility;  // none: to a point
    int Target = 0;
    int Via = 0;  // 0: by the shortest way
    FacilityAction AtFacility;
    Action Arrived;
    MapPointQueueType Queue{};  // to join at the end
    bool IsInSameQueueNow = false;

    std::vector<int> Path;  // begins with the point that it started from
    size_t Next = 1;        // of the path: where the coming hop leads
    float StopShort = 0;    // it ends so far before its last point
    bool IsStep = false;    // from behind others to its point, where something else may begin before it ends

    int NextPoint() const { return Path[Next]; }
    bool IsLastHop() const { return Next + 1 == Path.size(); }

    // The coming hop is the last one, and leads straight there.
    void EndAt(int point) {
        Path.resize(Next);
        Path.push_back(point);
    }
    void CallBack() const {
        AtFacility(Facility);
        Arrived();
    }
};
