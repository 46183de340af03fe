#pragma once
#include "meta/levelui/LevelDialog.h"

// Tells what quitting a level costs, and leaves it when the player insists.
class LevelQuitController : public LevelDialog {
public:
    static Ref<LevelQuitController> Open(UIWindowType type, const Args& args = {});
    static Ref<LevelQuitController> Get();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void ShowCost();
    void OnContinue();
    void OnQuitLevel();
};
