/*
 * Places the pointing hand at its target and picks a side from which its whole swing fits on the
 * canvas. PointTo sets the wish and the radius, Choose tries the poses by taking them on and
 * measuring, and Show starts the bobbing from the resting place of the chosen one. MoveTo follows
 * a moving target and chooses again only when the hand no longer fits.
 */
#include "guide/overlay/HotelGuideArrow.h"

void HotelGuideArrow::OnCreate() {
    _picture = Host().Find("Image");
    _circle = Host().Find("Circle");
    // Kept from the template, as Take mirrors the picture from this scale and not from the current
    // one, which may be mirrored already.
    _scale = _picture->LocalScale();
    SetCircleVisible(false);
}

void HotelGuideArrow::Show() {
    constexpr float Seconds = 0.6f;
    Host().SetActive(true);
    _bobbing.Kill();
    // Back to rest first; a new swing would otherwise start from wherever the old one was stopped.
    _picture->SetLocalPosition(_rest);
    _bobbing = Tween::MoveLocal(*_picture, _rest + Bob(), Seconds)
                   .SetEase(Ease::Linear)
                   .SetLoops(-1, Tween::Loop::BackAndForth);
}

void HotelGuideArrow::Hide() {
    _bobbing.Kill();
    Host().SetActive(false);
}

void HotelGuideArrow::WorldPointTo(Vec3 point, float radius, bool leftToRight, bool isFirst, int arrowType) {
    Vec2 place = Host().Parent()->ToLocal(point).Flat();
    // After the first call only the place counts; radius, side and type are ignored.
    isFirst ? PointTo(place, radius, leftToRight, arrowType) : MoveTo(place);
}

void HotelGuideArrow::PointTo(Vec2 point, float radius, bool leftToRight, int arrowType) {
    Host().SetLocalPosition(point);
    _wanted = {leftToRight, arrowType == FromAbove};
    _radius = radius;
    _circle->SetLocalScale(radius * 2 / std::min(_circle->Size().X, _circle->Size().Y));
    // Needs the position, the wish and the radius set above, since the poses are measured where
    // the hand stands.
    Choose();
    Show();
}

void HotelGuideArrow::MoveTo(Vec2 point) {
    Host().SetLocalPosition(point);
    if (IsWhole()) return;
    Pose before = _pose;
    Choose();
    // The swing is restarted only for a new pose, so that following a target doesn't make it jerk.
    if (_pose != before) Show();
}

void HotelGuideArrow::Choose() {
    // First as asked, then from the other height, then from the other side, then both. If none
    // fits, the wish stands.
    for (Pose pose : {_wanted, Pose{_wanted.IsLeft, !_wanted.IsAbove}, Pose{!_wanted.IsLeft, _wanted.IsAbove},
                      Pose{!_wanted.IsLeft, !_wanted.IsAbove}}) {
        Take(pose);
        if (IsWhole()) return;
    }
    Take(_wanted);
}

void HotelGuideArrow::Take(Pose pose) {
    constexpr float TipFromMiddle = 0.4f;
    float side = pose.IsLeft ? -1 : 1;
    _pose = pose;
    // With radius 100, a hand at the lower left rests at (-40, -40) and one at the upper left at
    // (-80, 80).
    _rest = Vec2(side, -1) * (TipFromMiddle * _radius) + (pose.IsAbove ? Vec2(40 * side, 120) : Vec2());
    _picture->SetLocalScale({side * _scale.X, _scale.Y, _scale.Z});
    _picture->SetAngle(pose.IsAbove ? 90 * side : 0);
}

// The swing goes down in each pose: from below it leads away from the target, from above towards
// it. At the upper left it is (30, -50).
Vec2 HotelGuideArrow::Bob() const { return {_pose.IsAbove != _pose.IsLeft ? -30.f : 30.f, -50}; }

Rect HotelGuideArrow::Reach() const {
    const Node& canvas = *Host().Parent();
    const Rect picture = _picture->Area();
    // The picture may be in mid-swing, so its corners are shifted back to where they are at rest.
    const Vec2 toRest = _rest - _picture->LocalPosition().Flat();
    constexpr float Far = 1e6f;
    Vec2 min{Far, Far}, max{-Far, -Far};
    for (Vec2 corner :
         {picture.Min(), picture.Max(), Vec2(picture.X, picture.Top()), Vec2(picture.Right(), picture.Y)}) {
        Vec2 atRest = canvas.ToLocal(_picture->ToWorld(corner)).Flat() + toRest;
        // The swing is a straight line, so its two ends bound the whole of it.
        for (Vec2 at : {atRest, atRest + Bob()}) {
            min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
            max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
        }
    }
    return {min.X, min.Y, max.X - min.X, max.Y - min.Y};
}

bool HotelGuideArrow::IsWhole() const {
    const Rect screen = Host().Parent()->Area(), reach = Reach();
    return screen.Contains(reach.Min()) && screen.Contains(reach.Max());
}
