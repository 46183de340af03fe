#pragma once
#include "engine/motion/Tween.h"

// The hand that points at what the player is to tap, and bobs.
class HotelGuideArrow : public Component {
public:
    static constexpr int FromBelow = 0, FromAbove = 1;  // the types of arrow that tables name

    void Show();
    void Hide();
    bool IsShown() const { return Host().IsOn(); }
    void SetCircleVisible(bool visible) { _circle->SetActive(visible); }

    // After the first placement it only moves along.
    void PointTo(Vec2 point, float radius, bool leftToRight, bool isFirst, int arrowType);
    void WorldPointTo(Vec3 point, float radius, bool leftToRight, bool isFirst, int arrowType);

private:
    void OnCreate() override;

    Ref<Node> _picture, _circle;
    Vec3 _scale;
    bool _inverse = false;  // it bobs to the left
    Tween _bobbing;
};
