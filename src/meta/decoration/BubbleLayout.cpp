/*
 * Places map bubbles, their edge labels and the panel that a bubble opens. Overlapping markers are
 * pushed apart by a small simulation that runs to its end within one call and then reports the
 * positions. Labels are set from the corner of the area nearest to their marker's quadrant, and
 * the panel is moved aside from its bubble.
 */
#include "meta/decoration/BubbleLayout.h"

#include <algorithm>
#include <vector>

#include "engine/scene/Node.h"

namespace BubbleFDG {

static constexpr float Repulsion = 900'000, Damping = 0.2f, Mass = 3, RestingEnergy = 0.1f, StepSeconds = 0.03f;
static constexpr int MostSteps = 50;

struct Body {
    FDGNode Marker;
    Vec2 Velocity, Force;
};

// Against a pinned marker the push is half as strong.
static Vec2 Push(const FDGNode& pushed, const FDGNode& by) {
    Vec2 apart = pushed.Position - by.Position;
    float distance = apart.Length() + 0.1f;
    // Sizes are diameters: 100 and 60 touch at 80. At a distance of 50 the push is 72,000, or
    // 36,000 from a pinned marker.
    if (pushed.IsPin || (pushed.Size + by.Size) / 2 < distance) return {};
    return apart.Normalized() * ((by.IsPin ? 2 : 4) * Repulsion / distance);
}

static void KeepInside(FDGNode& marker, Rect area) {
    float radius = marker.Size / 2;
    // If the marker is wider than the area, the left and bottom edges win.
    marker.Position = {std::max(area.X + radius, std::min(marker.Position.X, area.Right() - radius)),
                       std::max(area.Y + radius, std::min(marker.Position.Y, area.Top() - radius))};
}

// Answers the energy that is left.
static float Step(std::vector<Body>& bodies, Rect area) {
    // All forces are summed before anything moves, so the order of the markers does not matter.
    for (Body& body : bodies) {
        body.Force = {};
        for (const Body& other : bodies) body.Force += Push(body.Marker, other.Marker);
    }
    float energy = 0;
    for (Body& body : bodies) {
        // From rest, a force of 72,000 gives a speed of 144 and a move of 4.32. Without force, a
        // fifth of the speed remains after each step.
        body.Velocity = (body.Velocity + body.Force / Mass * StepSeconds) * Damping;
        body.Marker.Position += body.Velocity * StepSeconds;
        if (!body.Marker.IsPin) KeepInside(body.Marker, area);
        float speed = body.Velocity.Length();
        energy += Mass * speed * speed / 2;
    }
    return energy;
}

void StartSimulatePos(std::span<const FDGNode> markers, Rect area, const Delegate<void(int, Vec2)>& onSetPosition) {
    std::vector<Body> bodies;
    for (const FDGNode& marker : markers) bodies.push_back({.Marker = marker});
    for (int step = 0; step < MostSteps; ++step) {
        // Without overlaps the first step ends it, yet that step has already brought loose markers
        // inside the area.
        if (Step(bodies, area) < RestingEnergy) break;
    }
    for (const Body& body : bodies) {
        if (!body.Marker.IsPin) onSetPosition(body.Marker.Id, body.Marker.Position);
    }
}

}  // namespace BubbleFDG

// A place on either axis counts as RightBottom.
static BubbleArea AreaOf(Vec2 place) {
    if (place.Y > 0 && place.X != 0) return place.X < 0 ? BubbleArea::LeftTop : BubbleArea::RightTop;
    return place.X < 0 && place.Y < 0 ? BubbleArea::LeftBottom : BubbleArea::RightBottom;
}

BubbleLabelInfo::BubbleLabelInfo(const Node& marker, const Node& area) {
    Vec2 place = area.ToLocal(marker.Position()).Flat(), half = area.Size() / 2;
    Area = AreaOf(place);
    bool isLeft = Area == BubbleArea::LeftTop || Area == BubbleArea::LeftBottom;
    bool isTop = Area == BubbleArea::LeftTop || Area == BubbleArea::RightTop;
    Vec2 outward{isLeft ? -1.f : 1.f, isTop ? 1.f : -1.f};
    CornerPos = half * outward;

    float distance = Distance(place, CornerPos);
    Vec2 gap{half.X - std::abs(place.X), half.Y - std::abs(place.Y)};
    // Lies on the line from the corner to the marker, L away from the corner. For a corner at
    // (-300, 200) and a marker at (-220, 140) it is (0.8 L, -0.6 L), and the angle is about 53
    // degrees.
    LabelPos = distance > 0 ? -outward * gap * (L / distance) : Vec2();
    float fromBelow = std::acos(-(place - CornerPos).Normalized().Y) * ToDegrees;
    Angle = isLeft ? fromBelow : 360 - fromBelow;
}

Vec2 SelectUIFit::PanelPosition(Vec2 bubble) {
    constexpr Vec2 Aside{500, 220};
    Vec2 middle = DesignSize / 2;
    if (std::abs(bubble.Y - middle.Y) > DesignSize.Y / 5) return middle;
    float x = bubble.X < middle.X ? bubble.X + Aside.X : bubble.X - Aside.X;
    if (bubble.Y == middle.Y) return {x, 0};
    return {x, bubble.Y > middle.Y ? bubble.Y - Aside.Y : bubble.Y + Aside.Y};
}
