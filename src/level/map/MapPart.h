#pragma once
#include <memory>
#include <string_view>

#include "app/core/Registered.h"

class HotelMapBaseController;

// What only some hotels have: a way out, ghosts, a robot. It lives as long as its map, which tells it what goes on.
// Each offers itself from its own folder, and is made when a map's paths and facilities stand:
//   static const Registered<MapPart::Kind> NAMELESS{{"taxi", MapPart::Vehicles, &Taxis::MakeIfThere}};
class MapPart {
public:
    enum Turn { Lifts, Vehicles, Ghosts, Others };  // in which the parts are told
    struct Kind {
        std::string_view Name;
        Turn When = Others;
        std::unique_ptr<MapPart> (*Make)(HotelMapBaseController& map) = nullptr;  // null on a map without it
    };

    virtual ~MapPart() = default;
    virtual void PlaceStaff(bool /*resetPoint*/) {}  // after waiter and receptionist
    virtual void OnInHotelView() {}
    virtual void OnOutHotelView() {}
    virtual void Tick(float /*seconds*/) {}  // after the level's own; not in a pause
    virtual void SetPaused(bool /*paused*/) {}
    virtual void OnLevelClean() {}  // after guests and facilities
};
