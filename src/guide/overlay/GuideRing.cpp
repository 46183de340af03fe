/*
 * Works out the rectangle that the guide's ring surrounds, drawn in at the edges of the screen,
 * and the scale and size that make the ring fit it.
 */
#include "guide/overlay/GuideRing.h"

#include <algorithm>

#include "engine/scene/Node.h"

Rect GuideRing::Around(Vec2 middle, Vec2 half, const Rect& screen) {
    constexpr float LineBeyondHole = 0.12f;
    const float line = LineBeyondHole * std::min(half.X, half.Y);
    const Vec2 min = screen.Min() + Vec2(line, line), max = screen.Max() - Vec2(line, line);
    auto within = [&](Vec2 at) { return Vec2(std::clamp(at.X, min.X, max.X), std::clamp(at.Y, min.Y, max.Y)); };
    // With half (50, 50) the line is 6. On a screen from 0 to 1000, a middle of (20, 500) then
    // gives x from 6 to 70 and y from 450 to 550: 64 wide, 100 high.
    const Vec2 seen = within(middle), low = within(seen - half), high = within(seen + half);
    return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

float GuideRing::ScaleFor(const Rect& hole) { return std::min(hole.Width, hole.Height) / (2 * Radius); }

// Along its longer side it grows by its straight lines, not by its scale.
void GuideRing::Fit(Node& ring, const Rect& hole) {
    const float scale = ScaleFor(hole);
    // A hole of 64 by 100 has scale 0.32 and so a size of 200 by 312.5. An empty hole would divide
    // by zero and leaves the size as it was.
    if (scale > 0) ring.SetSize(hole.Size() / scale);
    ring.SetLocalPosition(hole.Center());
}
