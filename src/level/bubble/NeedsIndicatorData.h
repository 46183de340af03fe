#pragma once
#include <vector>

#include "engine/core/Delegate.h"

// One order of a facility, as its bubble needs to know it.
struct NeedsIndicatorData {
    std::vector<float> PatienceList;  // seconds of green, yellow and red
    Action OnStartTime;
    Delegate<void(int patience)> OnChangePatience;
    Delegate<void(int patienceBefore)> OnResetTime;
    Action OnStopTime, OnTimeOut;
};
