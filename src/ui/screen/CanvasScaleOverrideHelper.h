#pragma once
#include "engine/ui/Canvas.h"

namespace Common {

// Keeps a node at the size that it would have if its root canvas matched the screen in another way.
class CanvasScaleOverrideHelper : public Component {
public:
    float MatchWidthOrHeight = 0;  // 0 the width, 1 the height

    void RefreshRootCanvas();
    void Handle();

private:
    void OnEnable() override;
    void OnLateFrame() override { Handle(); }
    void CopyLook(const Component& original) override;

    Ref<Canvas> _canvas;
    float _scale = -1;
};

}  // namespace Common
