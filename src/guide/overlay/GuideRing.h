#pragma once
#include "engine/core/Math.h"

class Node;

// The golden ring round what the player is to look at. Where that stands at the edge of the screen, the ring is drawn
// in on that side, so that all of it is seen.
namespace GuideRing {

constexpr float Radius = 100;  // of the node at its plain size

Rect Around(Vec2 middle, Vec2 half, const Rect& screen);
float ScaleFor(const Rect& hole);
void Fit(Node& ring, const Rect& hole);  // its place and size; at the scale for that hole it lies around it

}  // namespace GuideRing
