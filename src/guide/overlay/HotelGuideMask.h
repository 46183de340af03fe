#pragma once
#include "engine/ui/Pointer.h"

enum class HotelGGTouchMaskEnum { Within, Outside };
using GuideTouch = Delegate<void(HotelGGTouchMaskEnum result, Vec2 position)>;

// How a hole is cut around an element of the interface.
struct GuideHole {
    float RadiusScale = 0.5f, RadiusOffset = 0;  // of the element's longer side, and beyond that
    Vec2 Margin;                                 // from its middle
    bool IsRect = false;
    Vec2 RectSize;
    bool IsTransparent = false;
};

// A radius that glides to the one that is wanted without swinging past it.
struct GlidingRadius {
    float Current = 0, Target = 0, Velocity = 0;
    void Step(float seconds, float smoothTime);
};

// Darkens the screen but for a hole, which has a ring. It takes every touch, also in the hole, and tells where it was.
class HotelGuideMask : public Component, public TakesDown {
public:
    GuideTouch OnTouchMaskEvent;  // within: with the point of the screen

    void Show() { Host().SetActive(true); }
    void Hide() { Host().SetActive(false); }
    bool IsShown() const { return Host().IsOn(); }

    // A hole that is placed first opens wide and closes in; afterwards it only moves.
    void ChangeTarget(const Node& target, const GuideHole& hole, bool isFirst);
    void ChangeTarget(Vec2 point, float radius, float gradient, bool transparent);
    void MoveHole(Vec2 point);
    void HideMaskHole();  // every touch is outside then
    void SetGradient(float width);
    void SetCircleVisible(bool visible);
    void OffsetCircle(Vec2 by);

    Vec2 Center() const { return _shade->Center; }
    Rect HoleArea() const;

    void OnDown(PointerEvent& event) override;

private:
    void OnCreate() override;
    void OnFrame() override;
    void OpenHole(float radius, float ringFrom);
    void SetTransparent(bool transparent);
    void DrawHole();
    float RingScaleFor(float radius) const;

    Ref<Spotlight> _shade;
    Ref<Node> _circle;
    Color _originColor;
    GlidingRadius _radius;
    Vec2 _rectSize, _circleOffset;
};

// Takes a touch anywhere on the screen for one within the target.
class HotelGuideTouchAnywhere : public Component, public TakesDown {
public:
    GuideTouch OnTouchMaskEvent;

    Ref<Node> Target() const { return Host().Find("Target"); }  // of no size, for steps that have none
    void SetActive(bool active) { Host().SetActive(active); }
    void Hide() { SetActive(false); }
    void OnDown(PointerEvent&) override { OnTouchMaskEvent(HotelGGTouchMaskEnum::Within, {}); }
};
