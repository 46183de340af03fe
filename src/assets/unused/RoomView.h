#pragma once
#include "engine/core/Math.h"

// The part of the screen that a room of the home is seen in: on every shape of screen, all of it. For whoever draws a
// room anywhere but in its own scene.
namespace Gameplay::RoomView {

enum class ScreenAspect { Pad, Normal };

ScreenAspect GetScreenAspect();  // Pad: it lies on its left side, and is narrower than 16:9
Vec2 GetViewportRectSize();      // in pixels
inline Vec2 GetViewportPosition() { return {}; }
inline int CalculateDecorationBottomScreenHeight() { return 0; }  // the bar of decorations lies over the room

// In parts of the screen, from its lower left.
inline Rect GetNormalizedViewportRect() { return {0, 0, 1, 1}; }
inline Rect GetBluePrintNormalizedViewportRect() { return GetNormalizedViewportRect(); }
Vec2 GetNormalizedPosition(Vec2 screenPosition);

}  // namespace Gameplay::RoomView
