#pragma once
#include "meta/levelui/LevelDialog.h"

// The pause window of a running level: sound switches, help, back into the level or on to quitting.
class LevelPauseController : public LevelDialog {
public:
    // Its arguments: the level's number, and false to stand there at once.
    static Ref<LevelPauseController> Open(UIWindowType type, const Args& args);
    static Ref<LevelPauseController> Get();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void ShowSwitches();
    void OnMusic();
    void OnSound();
    void OnVibration();
    void OnHelp();
    void OnClose();
    void OnContinue();
    void OnQuitLevel();
};
