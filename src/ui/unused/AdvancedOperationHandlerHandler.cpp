/*
 * Follows one touch from press to release and tells its owner's delegates what it was. OnDown
 * starts from Idle and notes the place; OnFrame then adds up the way and the time, and raises long
 * presses and moves. Leaving and coming back switch between TouchOutside and TouchInside, and OnUp
 * returns to Idle. A touch that has once left is never Touched again, so it can end in neither a
 * click nor a long press.
 */
#include "ui/unused/AdvancedOperationHandlerHandler.h"

#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"
#include "ui/unused/UITransformHelper.h"

namespace Common {

constexpr float MoveDistance = 30;  // beyond it, a touch is neither a click nor a long press

void AdvancedOperationHandlerHandler::ClearAll() {
    OnClick = OnTouchDown = OnLongPress = nullptr;
    OnTouchUp = nullptr;
    OnTouchMove = nullptr;
    OnTouchOutSide = OnTouchInSide = nullptr;
}

bool AdvancedOperationHandlerHandler::Usable() const {
    auto control = GetComponent<Control>();
    if (control && !control->Interactable()) return false;
    // One group that is switched off, on the node or anywhere above it, is enough to refuse the
    // touch.
    for (Ref<Node> node = Host(); node; node = node->Parent()) {
        auto group = node->Get<CanvasGroup>();
        if (group && !group->Interactable) return false;
    }
    return true;
}

Vec2 AdvancedOperationHandlerHandler::Place(Vec2 screen) const {
    return UITransformHelper::Get(Host()).TransScreenToCanvasPosition(screen);
}

void AdvancedOperationHandlerHandler::OnDown(PointerEvent& event) {
    // While a touch is under way, a further press is ignored and can't reset the place or the
    // time.
    if (!Usable() || _state != State::Idle) return;
    _state = State::Touched;
    _time = _moved = 0;
    _now = _last = _pressed = Place(event.Position);
    OnTouchDown(_pressed);
}

void AdvancedOperationHandlerHandler::OnExit(PointerEvent& event) {
    if (!Usable() || _state == State::Idle || _state == State::TouchOutside) return;
    _now = Place(event.Position);
    _state = State::TouchOutside;
    OnTouchOutSide();
}

void AdvancedOperationHandlerHandler::OnEnter(PointerEvent&) {
    if (!Usable() || _state != State::TouchOutside) return;
    _state = State::TouchInside;
    OnTouchInSide();
}

void AdvancedOperationHandlerHandler::OnUp(PointerEvent& event) {
    if (!Usable() || _state == State::Idle) return;
    _now = Place(event.Position);
    // The state is Idle before the delegates run; the old one decides whether this was a click,
    // which is told after OnTouchUp.
    State before = std::exchange(_state, State::Idle);
    OnTouchUp(_now, before == State::TouchOutside, event.Dragging);
    if (before == State::Touched && !event.Dragging && _moved < MoveDistance) OnClick(_now);
}

void AdvancedOperationHandlerHandler::OnFrame() {
    if (_state == State::Idle || !Usable()) return;
    _now = Place(Input::Instance().PrimaryPosition());
    float step = Distance(_now, _last);
    // This is the length of the way, not the distance from the press: 20 to the right and 20 back
    // make 40, which is no click.
    _moved += step;
    if (_state == State::Touched && LongPressTime > 0) {
        _time += Clock::Instance().Delta();
        if (_time >= LongPressTime && _moved < MoveDistance) {
            // Counting starts again, so a LongPressTime of 0.5 is told after about 0.5 seconds, 1
            // second and so on while the finger rests.
            _time = 0;
            OnLongPress(_pressed);
        }
    }
    _last = _now;
    if (step > 1) OnTouchMove(_now - _pressed);
}

}  // namespace Common
