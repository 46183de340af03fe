#pragma once
#include "engine/draw/Camera.h"
#include "engine/ui/Graphic.h"

namespace Framework {

// Shows in a picture of the interface what a camera of its own sees. Between the drawings the camera rests. For windows
// with a scene inside.
class SceneRenderer : public Object {
public:
    SceneRenderer(Camera& camera, RawImage& image);  // in the size that the image has now
    ~SceneRenderer() override;

    void Render(float seconds);      // moving for so long; the last picture stays
    void RenderOnce(float seconds);  // nothing for so long, then a still picture

private:
    Routine Rest(float seconds);
    Routine Draw(float seconds);

    Ref<Camera> _camera;
    Ref<RawImage> _image;
    RoutineHandle _running;
};

}  // namespace Framework
