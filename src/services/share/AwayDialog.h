#pragma once
#include <utility>

#include "engine/scene/World.h"
#include "meta/levelui/LevelDialog.h"

// A dialog in the place of something outside of the game that a desktop lacks, such as a store. As on a phone, the game
// is put aside while it is there.
class AwayDialog : public LevelDialog {
protected:
    void LeaveGame() {
        Appear();
        if (!std::exchange(_isAway, true)) World::Instance().TellPause(true);
    }
    void OnCloseWindow(bool) override {
        if (std::exchange(_isAway, false)) World::Instance().TellPause(false);
    }

private:
    bool _isAway = false;
};
