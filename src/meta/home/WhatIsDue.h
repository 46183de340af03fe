#pragma once
#include "engine/scene/Routine.h"

// What a level has left to be shown at home, one window after the other: what the player chose after losing it, the
// chapter's track, deliveries, a finished hotel, a recommended upgrade.
Routine ShowWhatIsDue();
