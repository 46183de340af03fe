#pragma once
#include "engine/scene/Node.h"

// Places of nodes. One that isn't there is left alone.
namespace TransformExtension {
void Reset(Ref<Node> node);  // in its parent's origin, upright and at its own size
void ChangeParent(Ref<Node> node, Node& parent, bool reset);
int GetActiveChildCount(const Node& node);  // those that are switched on
}  // namespace TransformExtension

// A point of the parent's rectangle.
enum class AnchorType {
    BOTTOM = 1,
    RIGHT_TOP,
    LEFT,
    LEFT_TOP,
    MIDDLE,
    RIGHT_BOTTOM,
    RIGHT,
    LEFT_BOTTOM,
    TOP,
};

namespace RectTransformExtension {
void CopyPositionFrom(Node& to, const Node& from);
void SetRectTransformAnchor(Node& rect, AnchorType type);
void MoveOrigin(Node& rect);   // into the middle of its parent
void SetFullRect(Node& rect);  // as large as its parent
void SetLocalPositionZ(Node& node, float z);
void ReSetSize(Node& rect, Vec2 size);

// So far from the edges that the anchor names; the first for one whose anchors and pivot are in the middle.
void SetMargin(Node& rect, AnchorType type, Vec2 margin);
void SetAnchorWithMargin(Node& rect, AnchorType type, Vec2 margin);
void SetAnchorWithMarginAndSize(Node& rect, AnchorType type, Vec2 margin, Vec2 size);
}  // namespace RectTransformExtension
