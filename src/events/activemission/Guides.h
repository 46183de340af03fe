#pragma once
#include "engine/scene/Routine.h"
#include "guide/HotelWorldGuideStepEnum.h"

namespace ActiveMission {

inline constexpr auto MainGuide = HotelWorldGuideStepEnum::WorldGuide_ActiveMission_2;

bool IsGuideDue(HotelWorldGuideStepEnum guide);
Routine PlayGuide(HotelWorldGuideStepEnum guide);  // to its end, after a moment in which nothing can be clicked

}  // namespace ActiveMission
