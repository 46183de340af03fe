#pragma once
#include "app/core/Registered.h"
#include "level/facilities/HotelBaseComponent.h"

// The class that is made for a kind of facility. Each enters itself from its own file:
//   static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<BoilerComponent>(eHotelComponentType::Boiler)};
struct FacilityKind {
    eHotelComponentType Type;
    HotelBaseComponent& (*AddTo)(Node& node);
    // A faster level doesn't hurry it, since it gives a service that lasts, or has orders of its own.
    bool KeepsItsPace = false;

    template <class T>
    static FacilityKind Of(eHotelComponentType type) {
        return {type, [](Node& node) -> HotelBaseComponent& { return node.Add<T>(); }};
    }
    template <class T>
    static FacilityKind AtOwnPace(eHotelComponentType type) {
        FacilityKind kind = Of<T>(type);
        kind.KeepsItsPace = true;
        return kind;
    }
    static const FacilityKind* Find(eHotelComponentType type);  // null when there is none
};
