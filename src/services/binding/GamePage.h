#pragma once
#include "services/share/AwayDialog.h"

// The game's page in the social network, where the settings name none.
class GamePage : public AwayDialog {
public:
    static constexpr const char* Path = "TarvikUI/LikeUS/GamePage";

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override { LeaveGame(); }
};
