#pragma once
#include "engine/motion/Animator.h"

// Passes the events of the clips beside it on to whoever has put it there.
class AnimatorCallbackHelper : public Component, public ClipEvents {
public:
    Action changeCallback, appearEndCallback, disappearEndCallback;

private:
    void OnClipEvent(const std::string& function, const std::string&) override {
        if (function == "change") changeCallback();
        if (function == "AppearEndEvent") appearEndCallback();
        if (function == "DisappearEndEvent") disappearEndCallback();
    }
};
