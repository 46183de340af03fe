#pragma once
#include "engine/scene/Routine.h"

namespace ActiveMission {

// To the main window.
bool IsGuideDue();
Routine PlayGuide();  // to its end, after a moment in which nothing can be clicked

}  // namespace ActiveMission
