#pragma once
#include "app/core/Manager.h"
#include "guide/HotelWorldGuideStepEnum.h"

// Shows the player around outside of levels.
class HotelWorldGuideManager : public Manager<HotelWorldGuideManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.HotelWorldGuideManager";

    void CheckGuide(HotelWorldGuideStepEnum step, int value);  // one that waits for this begins
    void CheckContinue();                                      // the running one goes on
    bool CanDoGuide(HotelWorldGuideStepEnum step, int value) const;
    bool IsFinished(HotelWorldGuideStepEnum step) const;
    bool HasMark(HotelWorldGuideStepEnum step) const;  // it has begun and not ended
    bool IsRunning() const { return false; }
    HotelWorldGuideStepEnum CurrentStep() const { return HotelWorldGuideStepEnum::None; }

    bool OpenGuide = true;
};
