#pragma once
#include "app/core/Manager.h"

// The steps at which a guide outside of levels may begin.
enum class HotelWorldGuideStep { Booster601, Booster602, Booster603, Booster604, Booster605 };

// Shows the player around outside of levels.
class HotelWorldGuideManager : public Manager<HotelWorldGuideManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.HotelWorldGuideManager";

    void CheckGuide(HotelWorldGuideStep step, int value);  // one that waits for this begins
    void CheckContinue();                                  // the running one goes on
    bool IsRunning() const { return false; }
};
