#pragma once
#include "meta/levelui/LevelDialog.h"

// Tells who is connected now, and what that has brought.
class ConnectedController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/FBLoginFirst/Connected";

    static void Show();  // unless the mailbox is there, whose list of friends tells it too

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void ShowGains();
};
