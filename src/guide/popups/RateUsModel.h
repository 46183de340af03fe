#pragma once
#include "engine/core/Singleton.h"
#include "engine/core/Value.h"

// When the player is asked for a rating: ever more seldom, and never again after an answer.
class RateUsModel : public Singleton<RateUsModel> {
public:
    static constexpr const char* TaskName = "RateUSModel";
    static constexpr const char* WindowPath = "TarvikUI/RateUs/RateUs";

    bool ShouldPopUpRateUs();
    void PopUpRateUs(const Args& args = {});  // due or not

    bool IsFirstPop = false;
};
