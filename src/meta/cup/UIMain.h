#pragma once
#include "ui/window/UIWindow.h"

namespace ChallengeCup {

// The roulette over the chapter of the day: the hotels flit by, and it stops at the one that has been drawn.
class UIMain : public UIWindow {
public:
    static constexpr const char* Path = "TarvikUI/ChallengeCup/ChallengeCupNotice";
    static Ref<UIMain> Open();

private:
    void PrivateAwake() override;
    void OnCloseWindow(bool) override;
    Routine Spin();
    void Announce();
    void ChangeMapIcon(int mapId);

    int _wheelSoundId = -1;
};

}  // namespace ChallengeCup
