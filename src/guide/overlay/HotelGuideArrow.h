#pragma once
#include "engine/motion/Tween.h"

// The hand that points at what the player is to tap, and bobs.
class HotelGuideArrow : public Component {
public:
    static constexpr int FromBelow = 0, FromAbove = 1;  // the types of arrow that tables name

    void Show();
    void Hide();
    Rect Reach() const;  // all that it covers while it bobs
    bool IsShown() const { return Host().IsOn(); }
    void SetCircleVisible(bool visible) { _circle->SetActive(visible); }

    // At an edge of the screen it comes from another side than is asked for, if only so it can be seen whole.
    void PointTo(Vec2 point, float radius, bool leftToRight, int arrowType);
    void MoveTo(Vec2 point);  // goes along with its target
    void WorldPointTo(Vec3 point, float radius, bool leftToRight, bool isFirst, int arrowType);  // the one or the other

private:
    struct Pose {
        bool IsLeft = false, IsAbove = false;  // of what it points at
        bool operator==(const Pose&) const = default;
    };

    void OnCreate() override;
    void Choose();
    void Take(Pose pose);
    bool IsWhole() const;
    Vec2 Bob() const;

    Ref<Node> _picture, _circle;
    Vec3 _scale;
    Vec2 _rest;  // from which it bobs
    float _radius = 0;
    Pose _wanted, _pose;
    Tween _bobbing;
};
