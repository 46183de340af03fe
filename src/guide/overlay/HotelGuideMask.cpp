#include "guide/overlay/HotelGuideMask.h"

#include "engine/scene/Clock.h"
#include "guide/overlay/GuideRing.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"

void GlidingRadius::Step(float seconds, float smoothTime) {
    float pull = 2 / smoothTime, decay = std::exp(-pull * seconds);
    float away = Current - Target, push = (Velocity + pull * away) * seconds;
    Velocity = (Velocity - pull * push) * decay;
    Current = Target + (away + push) * decay;
}

void HotelGuideMask::OnCreate() {
    _shade = Host().Get<Spotlight>("Mask");
    _shade->HoleTakesHits = true;
    _originColor = _shade->Tint;
    _circle = Host().Find("Circle");
}

// Of a button that is much wider than high, a circle would show more of what lies around it.
Vec2 HotelGuideMask::HalfAround(const Node& target, float radius) const {
    constexpr float MostOblong = 1.6f, Around = 14;
    const Vec2 size = Host().ToLocal(target.ToWorld(target.Area().Max())).Flat() -
                      Host().ToLocal(target.ToWorld(target.Area().Min())).Flat();
    const bool isOblong = std::max(size.X, size.Y) > MostOblong * std::min(size.X, size.Y);
    return isOblong ? size / 2 + Vec2(Around, Around) : Vec2(radius, radius);
}

void HotelGuideMask::ChangeTarget(const Node& target, const GuideHole& hole, bool isFirst) {
    constexpr float RoundEdge = 20, RectEdge = 15, RingFromBeyond = 1.5f;
    SetTransparent(hole.IsTransparent);
    _center = Host().ToLocal(target.ToWorld(target.Area().Center())).Flat() + hole.Margin;
    if (isFirst) {
        const float radius = std::max(target.Size().X, target.Size().Y) * hole.RadiusScale + hole.RadiusOffset;
        const bool isPlain = hole.RadiusOffset == 0 && hole.Margin == Vec2();
        OpenHole(radius, isPlain ? HalfAround(target, radius) : Vec2(radius, radius),
                 radius / GuideRing::Radius + RingFromBeyond);
        if (hole.IsRect) _shade->Hole = Spotlight::Shape::Rectangle;
        _rectSize = hole.RectSize;
        SetGradient(hole.IsRect ? RectEdge : RoundEdge);
    }
    MoveHole(_center);
}

void HotelGuideMask::ChangeTarget(Vec2 point, float radius, float gradient, bool transparent, Ref<Node> target) {
    constexpr float RingFrom = 2.5f;
    SetTransparent(transparent);
    _center = point;
    OpenHole(radius, target ? HalfAround(*target, radius) : Vec2(radius, radius), RingFrom);
    SetGradient(gradient);
    MoveHole(point);
}

void HotelGuideMask::OpenHole(float radius, Vec2 half, float ringFrom) {
    constexpr float OpensWider = 1.5f, RingSeconds = 0.33f;
    _radius = {.Current = radius * OpensWider, .Target = radius};
    _half = half;
    _shade->Hole = radius > 0 ? Spotlight::Shape::Round : Spotlight::Shape::None;
    _circleOffset = {};
    _closingIn.Kill();
    _circle->SetLocalScale(ringFrom);
    _closingIn = Tween::Scale(*_circle, GuideRing::ScaleFor(HoleArea()), RingSeconds);
    Show();
}

void HotelGuideMask::MoveHole(Vec2 point) {
    _center = point;
    DrawHole();
    DrawRing();
}

void HotelGuideMask::DrawRing() {
    const Rect hole = HoleArea();
    GuideRing::Fit(*_circle, {hole.X + _circleOffset.X, hole.Y + _circleOffset.Y, hole.Width, hole.Height});
    if (!_closingIn.Running()) _circle->SetLocalScale(GuideRing::ScaleFor(hole));
}

void HotelGuideMask::HideMaskHole() {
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
    _circleOffset = _circleOffset + by;
    DrawRing();
}

void HotelGuideMask::SetTransparent(bool transparent) { _shade->Tint = transparent ? Color{1, 1, 1, 0} : _originColor; }

void HotelGuideMask::OnFrame() {
    constexpr float SmoothDuration = 0.2f;
    _radius.Step(Clock::Instance().Delta(), SmoothDuration);
    DrawHole();
}

void HotelGuideMask::DrawHole() {
    const bool isRect = _shade->Hole == Spotlight::Shape::Rectangle;
    const float opening = _radius.Target > 0 ? _radius.Current / _radius.Target : 0;
    const Rect hole = isRect ? HoleArea() : GuideRing::Around(_center, _half * opening, Host().Area());
    _shade->Center = hole.Center();
    _shade->HalfSize = hole.Size() / 2;
    _shade->SoftEdge = std::min(_shade->SoftEdge, _radius.Current);
}

Rect HotelGuideMask::HoleArea() const {
    if (_shade->Hole != Spotlight::Shape::Rectangle) return GuideRing::Around(_center, _half, Host().Area());
    const Vec2 corner = _center - _rectSize / 2;
    return {corner.X, corner.Y, _rectSize.X, _rectSize.Y};
}

// The circle counts, also where the hole is drawn as a rectangle.
void HotelGuideMask::OnDown(PointerEvent& event) {
    if (_radius.Target <= 0) return OnTouchMaskEvent(HotelGGTouchMaskEnum::Outside, {});
    Vec2 local = CommonUtils::ScreenToCanvasPos(Host(), event.Position);
    if ((local - Center()).Length() > _radius.Target) return OnTouchMaskEvent(HotelGGTouchMaskEnum::Outside, local);
    OnTouchMaskEvent(HotelGGTouchMaskEnum::Within, event.Position);
}
