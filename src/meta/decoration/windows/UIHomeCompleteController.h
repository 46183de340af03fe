#pragma once
#include "engine/motion/Animator.h"
#include "ui/window/UIWindow.h"

// Opens the celebration of a finished room with its plan. Its clip tells the two moments; after the second the window
// is clear, and keeps taps from the room until its opener closes it.
class UIHomeCompleteController : public UIWindow, public ClipEvents {
public:
    Action OnStartDisappear, OnEnd;

    void InitBluePrint(int roomResId);
    void StartDisappear() { OnStartDisappear(); }
    void End();
    void OnClipEvent(const std::string& function, const std::string& argument) override;
    bool LeavesHomeFree() const override { return true; }  // in the cup home's buttons stay in sight

private:
    void PrivateAwake() override { isPlayDefaultOpenAudio = false; }
};
