/*
 * Resets, reparents and lays out nodes, with nine named anchor points as a shorthand. PointOf
 * turns such a name into fractions of the parent, 0 to 1 with Y upwards, and the anchor and margin
 * functions work from that point.
 */
#include "ui/nodes/TransformExtension.h"

void TransformExtension::Reset(Ref<Node> node) {
    if (!node) return;
    node->SetLocalScale(1);
    node->SetLocalTurn({});
    node->SetLocalPosition({});
}

void TransformExtension::ChangeParent(Ref<Node> node, Node& parent, bool reset) {
    if (!node) return;
    node->SetParent(parent);
    if (reset) Reset(node);
}

int TransformExtension::GetActiveChildCount(const Node& node) {
    int count = 0;
    for (size_t i = 0; i < node.ChildCount(); ++i) count += node.Child(i).IsOn();
    return count;
}

namespace RectTransformExtension {

static Vec2 PointOf(AnchorType type) {
    switch (type) {
        case AnchorType::BOTTOM: return {0.5f, 0};
        case AnchorType::RIGHT_TOP: return {1, 1};
        case AnchorType::LEFT: return {0, 0.5f};
        case AnchorType::LEFT_TOP: return {0, 1};
        case AnchorType::MIDDLE: return {0.5f, 0.5f};
        case AnchorType::RIGHT_BOTTOM: return {1, 0};
        case AnchorType::RIGHT: return {1, 0.5f};
        case AnchorType::LEFT_BOTTOM: return {0, 0};
        case AnchorType::TOP: return {0.5f, 1};
    }
    // A value outside the enumeration counts as the middle.
    return {0.5f, 0.5f};
}

void CopyPositionFrom(Node& to, const Node& from) {
    to.SetLayout(from.Layout());
    SetLocalPositionZ(to, from.LocalPosition().Z);
}

void SetRectTransformAnchor(Node& rect, AnchorType type) { rect.SetAnchors(PointOf(type), PointOf(type)); }

void MoveOrigin(Node& rect) {
    SetRectTransformAnchor(rect, AnchorType::MIDDLE);
    rect.SetPivot({0.5f, 0.5f});
    rect.SetLocalPosition({});
    rect.SetLocalScale(1);
}

void SetFullRect(Node& rect) {
    rect.SetPivot({0.5f, 0.5f});
    rect.Fill();
    SetLocalPositionZ(rect, 0);
    rect.SetLocalScale(1);
}

void SetLocalPositionZ(Node& node, float z) {
    Vec3 position = node.LocalPosition();
    node.SetLocalPosition({position.X, position.Y, z});
}

void ReSetSize(Node& rect, Vec2 size) { rect.SetSize(size); }

void SetMargin(Node& rect, AnchorType type, Vec2 margin) {
    if (!rect.Parent()) return;
    // Turns 0, 0.5 and 1 into a direction from the middle. In a parent 400 wide, a rect of 100
    // with a margin of 10 gets X = (400 - 100) / 2 - 10 = 140 for RIGHT and -140 for LEFT. On an
    // axis where the side is 0 the margin has no effect.
    Vec2 side = PointOf(type) * 2 - Vec2(1, 1);  // -1, 0 or 1
    rect.SetLocalPosition(side * ((rect.Parent()->Size() - rect.Size()) / 2 - margin));
}

void SetAnchorWithMargin(Node& rect, AnchorType type, Vec2 margin) {
    SetAnchorWithMarginAndSize(rect, type, margin, rect.Size());
}

void SetAnchorWithMarginAndSize(Node& rect, AnchorType type, Vec2 margin, Vec2 size) {
    Vec2 point = PointOf(type);
    // An axis at 0.5 is left as it is: TOP ties only Y, LEFT only X, and MIDDLE changes nothing,
    // whatever margin and size are given.
    if (point.Y != 0.5f) rect.TieToEdge(point.Y == 1 ? Node::Edge::Top : Node::Edge::Bottom, margin.Y, size.Y);
    if (point.X != 0.5f) rect.TieToEdge(point.X == 1 ? Node::Edge::Right : Node::Edge::Left, margin.X, size.X);
}

}  // namespace RectTransformExtension
