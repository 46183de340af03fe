#pragma once
#include "meta/levelui/LevelDialog.h"

// A dialog in the place of something outside of the game that a desktop lacks, such as a store. As on a phone, the game
// is put aside while it is there, and the back key doesn't reach it.
class AwayDialog : public LevelDialog {
public:
    static bool IsPlayerAway();

protected:
    void LeaveGame();
    void OnCloseWindow(bool) override;

private:
    bool _isAway = false;
};
