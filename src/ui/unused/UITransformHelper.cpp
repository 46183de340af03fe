/*
 * Converts places by way of the canvas above a node, which is looked up once and kept, and
 * measures the box around the graphics of a tree.
 */
#include "ui/unused/UITransformHelper.h"

#include <limits>

#include "engine/ui/Graphic.h"

namespace Common {

UITransformHelper& UITransformHelper::Get(Node& node) {
    if (auto helper = node.Get<UITransformHelper>()) return *helper;
    auto& helper = node.Add<UITransformHelper>();
    helper.RefreshCanvas();
    return helper;
}

void UITransformHelper::RefreshCanvas() { _canvas = Host().GetAbove<Canvas>(); }

UITransformHelper::Bounds UITransformHelper::CaculateWorldBounds(const Node& rect) {
    constexpr float Far = std::numeric_limits<float>::max();
    // Starts inside out, so that the first corner replaces both ends.
    Vec3 min{Far, Far, Far}, max = -min;
    rect.Visit([&](Node& node) {
        // An inactive node is left out with all that is below it, while one without a graphic just
        // adds nothing itself.
        if (!node.IsActive() || !node.HasRect()) return false;
        if (!node.Get<Graphic>()) return true;
        for (Vec3 corner : {node.ToWorld(node.Area().Min()), node.ToWorld(node.Area().Max())}) {
            min = {std::min(min.X, corner.X), std::min(min.Y, corner.Y), std::min(min.Z, corner.Z)};
            max = {std::max(max.X, corner.X), std::max(max.Y, corner.Y), std::max(max.Z, corner.Z)};
        }
        return true;
    });
    // Corners at (10, 20) and (50, 40) give the centre (30, 30) and the size (40, 20).
    return {(min + max) / 2, max - min};
}

UITransformHelper::Bounds UITransformHelper::CalculateRelativeBounds(const Node& rect, Ref<Node> relativeTo) {
    Bounds bounds = CaculateWorldBounds(rect);
    if (!relativeTo) return bounds;
    // The centre is turned as a point, the size as a direction, which the node's position doesn't
    // shift: under a scale of 2, a width of 40 becomes 20.
    return {relativeTo->ToLocal(bounds.Center), relativeTo->Placement().Inverse().Direction(bounds.Size)};
}

}  // namespace Common
