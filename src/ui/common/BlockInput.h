#pragma once
#include "engine/scene/Routine.h"
#include "ui/window/UIRoot.h"

// Nothing takes a press while the answer is kept. A routine that keeps it frees the screen however it ends.
[[nodiscard]] inline Hold BlockInput() {
    UIMask::Enable(true);
    return Hold([root = Ref<UIRoot>(UIRoot::Instance())] {
        if (root) UIMask::Enable(false);
    });
}
