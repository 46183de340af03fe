#pragma once
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/Pointer.h"

// Stays at the place of another node.
class PositionFollower : public Component {
public:
    Ref<Node> Reference;

private:
    void OnFrame() override;
};

// Hides its node when another one is gone or comes close. In a template: hidenear="Path/From/TheParent".
class DistanceWatcher : public Component {
public:
    Ref<Node> Reference;
    std::string ReferencePath;  // looked up at the start, when all of the template is there

private:
    void OnStart() override;
    void OnFrame() override;
};

// An object of a canvas that can be dragged to a target. It goes back to its place when it is let go.
class MBDrag : public Component, public TakesDrag {
public:
    Ref<Node> Target;
    Delegate<void(bool inside)> OnEnterExitTarget, OnDragEnd;

private:
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    bool IsInTarget() const;
    bool _wasInTarget = false;
};

// What a camera with a texture of its own sees now, as a JPEG file.
std::string CamCapture(Camera& camera);
Camera& CreateCamera(std::string name);         // on a node of its own, which stays through scene changes
void DestroyCamera(const Ref<Camera>& camera);  // with its node
void ReRenderAll();                             // by all cameras, at this moment
