#pragma once
#include <string>

#include "engine/draw/Camera.h"

// Hides its node when another one is gone or comes close. In a template: hidenear="Path/From/TheParent".
class DistanceWatcher : public Component {
public:
    Ref<Node> Reference;
    std::string ReferencePath;  // looked up at the start, when all of the template is there

private:
    void OnStart() override;
    void OnFrame() override;
};

// What a camera with a texture of its own sees now, as a JPEG file.
std::string CamCapture(Camera& camera);
Camera& CreateCamera(std::string name);         // on a node of its own, which stays through scene changes
void DestroyCamera(const Ref<Camera>& camera);  // with its node
void ReRenderAll();                             // by all cameras, at this moment
