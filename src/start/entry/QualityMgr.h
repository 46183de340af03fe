#pragma once
#include "engine/scene/Component.h"

// Spares weak devices: half the frames, smaller pictures and fewer pixels.
class QualityMgr : public Component {
public:
    static bool IsSDTexture();  // the device is weak

private:
    void OnCreate() override;
};
