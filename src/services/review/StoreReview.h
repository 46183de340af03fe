#pragma once
#include "services/share/AwayDialog.h"

// Takes a rating where there is no store to give one in.
class StoreReview : public AwayDialog {
public:
    static constexpr const char* Path = "TarvikUI/RateUs/StoreReview";

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void Show(int stars);  // 0: none are given yet
};
