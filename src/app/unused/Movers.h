#pragma once
#include "engine/ui/Pointer.h"

// Stays at the place of another node.
class PositionFollower : public Component {
public:
    Ref<Node> Reference;

private:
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
