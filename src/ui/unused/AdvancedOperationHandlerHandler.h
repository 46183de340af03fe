#pragma once
#include "engine/ui/Pointer.h"

namespace Common {

// What one finger does with a node, in places of its canvas. For whatever is both dragged and held.
class AdvancedOperationHandlerHandler : public Component, public TakesDown, public TakesUp, public TakesHover {
public:
    Delegate<void(Vec2 at)> OnClick, OnTouchDown, OnLongPress;
    Delegate<void(Vec2 at, bool outside, bool dragging)> OnTouchUp;
    Delegate<void(Vec2 fromPress)> OnTouchMove;
    Action OnTouchOutSide, OnTouchInSide;
    float LongPressTime = 0;  // in seconds; told again each time it has passed; 0: never

    static AdvancedOperationHandlerHandler& Get(Node& node) { return node.GetOrAdd<AdvancedOperationHandlerHandler>(); }
    void ClearAll();

private:
    enum class State { Idle, Touched, TouchOutside, TouchInside };

    void OnEnable() override { _state = State::Idle; }
    void OnFrame() override;
    void OnDown(PointerEvent& event) override;
    void OnUp(PointerEvent& event) override;
    void OnEnter(PointerEvent& event) override;
    void OnExit(PointerEvent& event) override;
    bool Usable() const;
    Vec2 Place(Vec2 screen) const;

    State _state = State::Idle;
    Vec2 _now, _last, _pressed;
    float _moved = 0, _time = 0;
};

}  // namespace Common
