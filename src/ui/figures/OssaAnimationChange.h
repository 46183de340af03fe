#pragma once
#include "engine/scene/Component.h"

// Beside a figure in an interface: plays the animation that has this place in the figure's list, anew whenever the
// figure is shown or the place changes. A place that the list lacks plays nothing.
class OssaAnimationChange : public Component {
public:
    int AnimationIndex = 0;
    bool AnimationLoop = false;

private:
    void OnEnable() override { Play(true); }
    void OnFrame() override;
    void CopyLook(const Component& original) override;
    void Play(bool atOnce);

    int _lastIndex = -1;
};
