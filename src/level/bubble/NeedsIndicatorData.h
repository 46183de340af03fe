#pragma once
#include <vector>

#include "engine/core/Delegate.h"

// One order of a facility, as its bubble needs to know it.
struct NeedsIndicatorData {
    std::vector<float> PatienceList;  // seconds of green, yellow and red
    bool IsSpecialGuest = false;      // it always begins with all of its patience
    bool IsLevelRushOrderNow = false;
    bool IsGoldOrderNow = false;  // its patience stands still
    Action OnCallGoldOrder;       // a golden order has come into the full timer
    Action OnCallLeveRushOrder;   // one of a level rush has moved up into it
    Action OnStartTime;
    Delegate<void(int patience)> OnChangePatience;
    Delegate<void(int patienceBefore)> OnResetTime;
    Action OnStopTime, OnTimeOut;
};
