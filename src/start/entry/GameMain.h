#pragma once
#include "engine/draw/Screen.h"
#include "engine/scene/Component.h"

// Brings up save, language, account and interface in the first scene, then drives the scenes and answers to what
// happens to the application.
class GameMain : public Component {
public:
    static void OnPrivacyAccepted();  // by a system that has asked in a dialog of its own

private:
    FrameOrder FramePlace() const override { return FrameOrder::SceneStates; }
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnFocus(bool focused) override;
    void OnQuit() override;

    void WatchOrientation();
    Orientation _turned = Orientation::Unknown;  // the last way across
};
