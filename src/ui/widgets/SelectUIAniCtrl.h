#pragma once
#include "engine/motion/Animator.h"

// On a panel in which something is chosen: as long as it is shown, home's queue of popups waits.
class SelectUIAniCtrl : public Component, public ClipEvents {
public:
    void OnClipEvent(const std::string& function, const std::string& argument) override;

private:
    void OnEnable() override;
    void OnDisable() override;

    Hold _queue;
};
