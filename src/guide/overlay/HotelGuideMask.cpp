/*
 * Draws the darkened screen with its hole and ring, and sorts touches into those within the hole
 * and those outside. ChangeTarget opens a hole wider than wanted, and OnFrame lets its radius
 * glide to the target while a tween brings the ring to size. Drawing uses the current radius;
 * touches and HoleArea go by the target one, so the animation doesn't affect them.
 */
#include "guide/overlay/HotelGuideMask.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Clock.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"

void GlidingRadius::Step(float seconds, float smoothTime) {
    // The exact solution of a critically damped spring, so a long frame can't make it unstable.
    // From 150 to 100 at rest with a smooth time of 0.2, pull is 10, and after 0.2 seconds the
    // radius is about 120.3.
    float pull = 2 / smoothTime, decay = std::exp(-pull * seconds);
    float away = Current - Target, push = (Velocity + pull * away) * seconds;
    Velocity = (Velocity - pull * push) * decay;
    Current = Target + (away + push) * decay;
}

void HotelGuideMask::OnCreate() {
    _shade = Host().Get<Spotlight>("Mask");
    // Touches in the hole must reach the mask as well, or OnDown could not report them as within.
    _shade->HoleTakesHits = true;
    _originColor = _shade->Tint;
    _circle = Host().Find("Circle");
}

// High screens show parts of some windows larger than others.
static float ScaleOn(const Node& canvas, const Node& target) {
    // One unit of the target as long as it is on the canvas; subtracting the origin takes out the
    // target's position.
    return (canvas.ToLocal(target.ToWorld({1, 0, 0})) - canvas.ToLocal(target.ToWorld({}))).Flat().Length();
}

void HotelGuideMask::ChangeTarget(const Node& target, const GuideHole& hole, bool isFirst) {
    constexpr float RoundEdge = 20, RectEdge = 15, RingFromBeyond = 1.5f;
    SetTransparent(hole.IsTransparent);
    if (isFirst) {
        // With the default scale and offset, an element of 200 by 80 gets a radius of 100.
        float radius = std::max(target.Size().X, target.Size().Y) * hole.RadiusScale + hole.RadiusOffset;
        OpenHole(radius, RingScaleFor(radius) + RingFromBeyond);
        // Must follow OpenHole, which sets the shape to round or none; SetGradient below then
        // draws with the final shape and size.
        if (hole.IsRect) _shade->Hole = Spotlight::Shape::Rectangle;
        _rectSize = hole.RectSize * ScaleOn(Host(), target);
        SetGradient(hole.IsRect ? RectEdge : RoundEdge);
    }
    MoveHole(Host().ToLocal(target.ToWorld(target.Area().Center())).Flat() + hole.Margin);
}

void HotelGuideMask::ChangeTarget(Vec2 point, float radius, float gradient, bool transparent) {
    constexpr float RingFrom = 2.5f;
    SetTransparent(transparent);
    OpenHole(radius, RingFrom);
    SetGradient(gradient);
    MoveHole(point);
}

void HotelGuideMask::OpenHole(float radius, float ringFrom) {
    constexpr float OpensWider = 1.5f, RingSeconds = 0.33f;
    // Naming only these two also sets the velocity back to 0, so no speed is left from an earlier
    // hole.
    _radius = {.Current = radius * OpensWider, .Target = radius};
    _shade->Hole = radius > 0 ? Spotlight::Shape::Round : Spotlight::Shape::None;
    _circleOffset = {};
    // An earlier ring animation would go on changing the scale against the new one.
    Tween::KillAll(*_circle);
    _circle->SetLocalScale(ringFrom);
    Tween::Scale(*_circle, RingScaleFor(radius), RingSeconds);
    Show();
}

float HotelGuideMask::RingScaleFor(float radius) const {
    return radius * 2 / std::min(_circle->Size().X, _circle->Size().Y);
}

void HotelGuideMask::MoveHole(Vec2 point) {
    _shade->Center = point;
    _circle->SetLocalPosition(point + _circleOffset);
}

void HotelGuideMask::HideMaskHole() {
    // A target radius of 0 is what makes OnDown report outside. The ring isn't touched here; its
    // visibility is up to SetCircleVisible.
    _radius = {};
    _shade->Hole = Spotlight::Shape::None;
    SetTransparent(false);
}

void HotelGuideMask::SetGradient(float width) {
    _shade->SoftEdge = width;
    DrawHole();
}

void HotelGuideMask::SetCircleVisible(bool visible) {
    _circle->SetActive(visible);
    if (visible) AudioManager::PlaySound("sfx_ui_Common_Guide");
}

void HotelGuideMask::OffsetCircle(Vec2 by) {
    // Offsets add up until the next OpenHole clears them. Moving the hole to its own centre merely
    // places the ring anew.
    _circleOffset = _circleOffset + by;
    MoveHole(Center());
}

void HotelGuideMask::SetTransparent(bool transparent) { _shade->Tint = transparent ? Color{1, 1, 1, 0} : _originColor; }

void HotelGuideMask::OnFrame() {
    constexpr float SmoothDuration = 0.2f;
    _radius.Step(Clock::Instance().Delta(), SmoothDuration);
    DrawHole();
}

void HotelGuideMask::DrawHole() {
    bool isRect = _shade->Hole == Spotlight::Shape::Rectangle;
    _shade->HalfSize = isRect ? _rectSize / 2 : Vec2(_radius.Current, _radius.Current);
    // The edge may not be softer than the radius is long. The smaller value is written back, so it
    // stays until SetGradient sets another.
    _shade->SoftEdge = std::min(_shade->SoftEdge, _radius.Current);
}

Rect HotelGuideMask::HoleArea() const {
    bool isRect = _shade->Hole == Spotlight::Shape::Rectangle;
    // The target radius gives the final extent even while the hole is still closing in.
    Vec2 half = isRect ? _rectSize / 2 : Vec2(_radius.Target, _radius.Target), corner = Center() - half;
    return {corner.X, corner.Y, half.X * 2, half.Y * 2};
}

// The circle counts, also where the hole is drawn as a rectangle.
void HotelGuideMask::OnDown(PointerEvent& event) {
    if (_radius.Target <= 0) return OnTouchMaskEvent(HotelGGTouchMaskEnum::Outside, {});
    Vec2 local = CommonUtils::ScreenToCanvasPos(Host(), event.Position);
    // A touch outside is reported in the canvas's units, one within in those of the screen, so the
    // receiver must look at the result before using the position.
    if ((local - Center()).Length() > _radius.Target) return OnTouchMaskEvent(HotelGGTouchMaskEnum::Outside, local);
    OnTouchMaskEvent(HotelGGTouchMaskEnum::Within, event.Position);
}
