#pragma once
#include "engine/scene/Node.h"

// The way into the next level, with all that stands around it: its kind and number, a lock, how far the next reward
// is, a parcel of upgrades, and what a live event pays.
class PlayButton : public Component {
public:
    void Refresh();
    void OnClick();
    void ResetStartButtonDisplay();
    void RefreshUpdateItem();
    void OnShowLevelRewardTip();
    void UpdateActivityTip();

protected:
    void OnFrame() override;

private:
    Routine ShowLockTip();

    RoutineHandle _lockTip;
};
