#pragma once
#include "engine/ui/Canvas.h"

namespace Common {

// Tells where its node is on its canvas, and turns places of screen, world and canvas into each other. For
// AdvancedOperationHandlerHandler.
class UITransformHelper : public Component {
public:
    struct Bounds {
        Vec3 Center, Size;
        Vec3 Min() const { return Center - Size / 2; }
        Vec3 Max() const { return Center + Size / 2; }
    };

    static UITransformHelper& Get(Node& node);
    void RefreshCanvas();  // when the node has moved to another one

    Vec3 CanvasPosition() const { return CanvasInverseTransformPoint(Host().Position()); }
    void SetCanvasPosition(Vec3 position) { Host().SetPosition(CanvasTransformPoint(position)); }
    Vec3 CanvasInverseTransformPoint(Vec3 world) const { return _canvas->Host().ToLocal(world); }
    Vec3 CanvasTransformPoint(Vec3 point) const { return _canvas->Host().ToWorld(point); }
    Vec2 TransScreenToCanvasPosition(Vec2 screen) const { return _canvas->ScreenToLocal(_canvas->Host(), screen); }

    // Of all visible graphics at and below a node; of none, the size is endlessly negative.
    static Bounds CaculateWorldBounds(const Node& rect);
    static Bounds CalculateRelativeBounds(const Node& rect, Ref<Node> relativeTo);

private:
    Ref<Canvas> _canvas;
};

}  // namespace Common
