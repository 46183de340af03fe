#pragma once
#include "engine/motion/Tween.h"

// A dark sheet over all windows that fades in or out.
class FadeController : public Component {
public:
    static FadeController& Instance();

    void Show(float seconds, Action onDone = nullptr);
    void Hide(float seconds, Action onDone = nullptr);  // one that isn't shown is done at once

private:
    Tween Fade(float from, float to, float seconds);
};
