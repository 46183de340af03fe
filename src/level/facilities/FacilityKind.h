#pragma once
#include "app/core/Registered.h"
#include "level/facilities/HotelBaseComponent.h"

// The class that is made for a kind of facility. Each enters itself from its own file:
//   static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<BoilerComponent>(eHotelComponentType::Boiler)};
struct FacilityKind {
    eHotelComponentType Type;
    HotelBaseComponent& (*AddTo)(Node& node);

    template <class T>
    static FacilityKind Of(eHotelComponentType type) {
        return {type, [](Node& node) -> HotelBaseComponent& { return node.Add<T>(); }};
    }
    static const FacilityKind* Find(eHotelComponentType type);  // null when there is none
};
