#include "guide/overlay/HotelGuideArrow.h"

void HotelGuideArrow::OnCreate() {
    _picture = Host().Find("Image");
    _circle = Host().Find("Circle");
    _scale = _picture->LocalScale();
    SetCircleVisible(false);
}

void HotelGuideArrow::Show() {
    constexpr float Seconds = 0.6f;
    Host().SetActive(true);
    _bobbing.Kill();
    Vec3 to = _picture->LocalPosition() + Vec3(_inverse ? -30.f : 30.f, -50, 0);
    _bobbing = Tween::MoveLocal(*_picture, to, Seconds).SetEase(Ease::Linear).SetLoops(-1, Tween::Loop::BackAndForth);
}

void HotelGuideArrow::Hide() {
    _bobbing.Kill();
    Host().SetActive(false);
}

void HotelGuideArrow::PointTo(Vec2 point, float radius, bool leftToRight, bool isFirst, int arrowType) {
    constexpr float TipFromMiddle = 0.4f;
    Host().SetLocalPosition(point);
    if (!isFirst) return;

    float side = leftToRight ? -1 : 1;
    bool isAbove = arrowType == FromAbove;
    Vec2 tip = Vec2(side, -1) * (TipFromMiddle * radius) + (isAbove ? Vec2(40 * side, 120) : Vec2());
    _circle->SetLocalScale(radius * 2 / std::min(_circle->Size().X, _circle->Size().Y));
    _picture->SetLocalScale({side * _scale.X, _scale.Y, _scale.Z});
    _picture->SetLocalPosition(tip);
    _picture->SetAngle(isAbove ? 90 * side : 0);
    _inverse = isAbove != leftToRight;
    Show();
}

void HotelGuideArrow::WorldPointTo(Vec3 point, float radius, bool leftToRight, bool isFirst, int arrowType) {
    PointTo(Host().Parent()->ToLocal(point).Flat(), radius, leftToRight, isFirst, arrowType);
}
