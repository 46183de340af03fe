#pragma once
#include "engine/scene/Node.h"

// A hint at home that would show through under windows, guides and chests: it is seen only while nothing lies over
// home, and nothing more comes up by itself.
class QuietHint : public Component {
protected:
    void OnEnable() override;
    void OnFrame() override;
};
