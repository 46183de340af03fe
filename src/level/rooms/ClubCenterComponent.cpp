/*
 * Makes itself known to the map as its club center and keeps a list of the space chairs, from
 * which it offers one that is neither taken nor reserved. The list is rebuilt from the map when
 * the components are ready and again after an upgrade of the center.
 */
#include "level/rooms/ClubCenterComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/SpaceChairComponent.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<ClubCenterComponent>(eHotelComponentType::ClubCenter)};

void ClubCenterComponent::Init(HotelComponentData data) {
    HotelBaseComponent::Init(std::move(data));
    MapBaseController().ClubCenter = this;
}

void ClubCenterComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    SetTheSpaceChairs();
}

void ClubCenterComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    SetTheSpaceChairs();
}

void ClubCenterComponent::SetTheSpaceChairs() {
    TheSpaceChairs.clear();
    for (const auto& chair : MapBaseController().GetComponentsByType(eHotelComponentType::SpaceChair)) {
        TheSpaceChairs.push_back(chair->As<SpaceChairComponent>());
    }
}

Ref<SpaceChairComponent> ClubCenterComponent::GetNobodySpaceChair() const {
    // Two passes, so that a free chair at the end of the list still wins over a dirty one at its
    // front.
    for (eSpaceChairStatus wanted : {eSpaceChairStatus::Free, eSpaceChairStatus::Dirty}) {
        for (const Ref<SpaceChairComponent>& chair : TheSpaceChairs) {
            if (chair->Status == wanted && !chair->TheGuest && !chair->IsReserved) return chair;
        }
    }
    return nullptr;
}
