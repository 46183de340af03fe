#pragma once
#include "engine/draw/Camera.h"

// A camera whose picture the interface is drawn over. The interface's camera leaves its layers to it, and clears the
// screen only while there is no such camera.
class SceneryCamera : public Camera {
public:
    explicit SceneryCamera(uint32_t layers) { Layers = layers; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<Camera> _interface;
};
