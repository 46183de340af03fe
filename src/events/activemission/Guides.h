#pragma once
#include "engine/scene/Routine.h"

namespace ActiveMission {

inline constexpr auto NoticeGuide = HotelWorldGuideStepEnum::WorldGuide_ActiveMission_1;
inline constexpr auto MainGuide = HotelWorldGuideStepEnum::WorldGuide_ActiveMission_2;

bool IsGuideDue(HotelWorldGuideStepEnum guide);
// In this window, to its end, after a moment in which nothing can be clicked.
Routine PlayGuide(HotelWorldGuideStepEnum guide, Ref<Node> window);

}  // namespace ActiveMission
