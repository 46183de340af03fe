/*
 * Turns pointer events into presses, clicks and values for buttons, toggles and sliders. Control
 * holds the common part: whether it can be used, and a pressure worked out from the clock whenever
 * it is asked, so no frame update is needed. Toggles of a group switch each other off through Set,
 * and sliders pass input through SetValue, which stores and shows a change before the listeners
 * hear of it.
 */
#include "engine/ui/Controls.h"

#include "engine/scene/Clock.h"

// --- Control --------------------------------------------------------------------------------------------------------

bool Control::Usable() const {
    if (!_interactable || !IsActive()) return false;
    // Starts at its own node. Disabled groups are passed over, and one that ignores its parents
    // ends the climb, but only after its own Interactable has been asked.
    for (Ref<Node> node = Host(); node; node = node->Parent()) {
        auto group = node->Get<CanvasGroup>();
        if (!group || !group->Enabled()) continue;
        if (!group->Interactable) return false;
        if (group->IgnoreParents) break;
    }
    return true;
}

void Control::OnDown(PointerEvent&) {
    if (!Usable()) return;
    // Must be read before _since and _pressed change, as it depends on both. Released after 0.03
    // seconds, a press from rest stands at 0.5 and goes back from there in 0.06 seconds, without a
    // jump.
    _pressure = Pressure();
    _since = Clock::Instance().RealTime();
    _pressed = true;
}

void Control::OnUp(PointerEvent&) {
    // Does not ask Usable, so a control switched off while it is held still comes up.
    if (!_pressed) return;
    _pressure = Pressure();
    _since = Clock::Instance().RealTime();
    _pressed = false;
}

// 0: at rest, 1: pressed down.
float Control::Pressure() const {
    constexpr float Down = 0.06f, Back = 0.12f;
    float seconds = Clock::Instance().RealTime() - _since;
    return _pressed ? std::min(1.f, _pressure + seconds / Down) : std::max(0.f, _pressure - seconds / Back);
}

// A large one shrinks by a smaller part, and one that covers the screen, such as the ground of a window, not at all.
float Control::DrawnScale() const {
    constexpr float Part = 0.07f, MostUnits = 14, Large = 900;
    float pressure = Pressure();
    if (pressure == 0) return 1;
    Vec2 size = Host().Size();
    float longer = std::max(size.X, size.Y);
    // A longer side of 100 units gives 14 / 100, held to 0.07, so 0.93 when fully pressed; one of
    // 400 gives 0.035, so 0.965.
    return longer > Large ? 1 : 1 - std::min(Part, MostUnits / std::max(longer, 1.f)) * pressure;
}

void Control::OnDisable() {
    _pressed = false;
    _pressure = 0;
}

void Control::CopyLook(const Component& original) {
    _interactable = static_cast<const Control&>(original)._interactable;
}

// --- Button ---------------------------------------------------------------------------------------------------------

void Button::Click() {
    if (Usable()) Clicked();
}

void Button::OnClick(PointerEvent&) { Click(); }

// --- Toggle ---------------------------------------------------------------------------------------------------------

Ref<Toggle> ToggleGroup::On() const {
    for (auto& toggle : _toggles) {
        if (toggle && toggle->IsOn()) return toggle;
    }
    return nullptr;
}

void ToggleGroup::CopyLook(const Component& original) {
    AllowNone = static_cast<const ToggleGroup&>(original).AllowNone;
}

void Toggle::SetGroup(Ref<ToggleGroup> group) {
    if (_group) std::erase(_group->_toggles, Ref<Toggle>(this));
    _group = group;
    if (!_group) return;
    std::erase(_group->_toggles, nullptr);
    // Asked before this toggle joins, or it could find itself. The one that was on already stays
    // on, and the newcomer goes off quietly.
    bool taken = bool(_group->On());
    _group->_toggles.push_back(this);
    if (_on && taken) Set(false, false);
}

void Toggle::Set(bool on, bool tell) {
    if (on == _on) return;
    _on = on;
    if (Mark) Mark->SetActive(on);
    if (on && _group) {
        // Goes through a copy, as a listener told on the way may change the group. The others go
        // off and tell first, then this one tells.
        for (auto& other : std::vector(_group->_toggles)) {
            if (other && other.Get() != this) other->Set(false, tell);
        }
    }
    if (tell) Changed(on);
}

void Toggle::OnClick(PointerEvent&) {
    // A click cannot switch off the one that is on unless the group allows none; SetOn from code
    // still can.
    if (!Usable() || (_on && _group && !_group->AllowNone)) return;
    SetOn(!_on);
}

void Toggle::OnEnable() {
    if (Mark) Mark->SetActive(_on);
}

void Toggle::CopyLook(const Component& original) {
    Control::CopyLook(original);
    auto& from = static_cast<const Toggle&>(original);
    Mark = Twin(from.Mark);
    _on = from._on;
    // Comes last, as joining may switch the toggle off again, which needs Mark and _on in place.
    SetGroup(Twin(from._group));
}

// --- Slider ---------------------------------------------------------------------------------------------------------

void Slider::SetRange(float min, float max) {
    _min = min;
    _max = std::max(min, max);
    SetValue(_value);
    // Needed even when the value stays: at 1, a range grown from 0..1 to 0..4 moves the part from
    // 1 to 0.25.
    Show();
}

void Slider::SetValue(float value) {
    value = std::clamp(Whole ? std::round(value) : value, _min, _max);
    // Clamping lets a NaN through, and it equals nothing, so it needs a test of its own.
    if (value == _value || std::isnan(value)) return;
    _value = value;
    Show();
    Changed(value);
}

void Slider::Show() {
    float part = Part();
    // Moves the anchors along the slider's direction: at 0.25 the fill spans 0 to 0.25, while the
    // handle has both its anchors at 0.25.
    auto reach = [&](Node& node, bool fromStart) {
        RectLayout layout = node.Layout();
        (Vertical ? layout.AnchorMax.Y : layout.AnchorMax.X) = part;
        (Vertical ? layout.AnchorMin.Y : layout.AnchorMin.X) = fromStart ? 0 : part;
        node.SetLayout(layout);
    };
    auto image = FillPart ? FillPart->Get<Image>() : nullptr;
    if (image && image->Shape == Image::Style::Filled) {
        image->SetFillAmount(part);
    } else if (FillPart) {
        reach(*FillPart, true);
    }
    if (Handle) reach(*Handle, false);
}

// May lie outside 0 to 1 when the pointer leaves the track; OnDrag limits it after taking off the
// grip.
float Slider::PartAt(const PointerEvent& event) const {
    Ref<Node> track = Handle ? Handle->Parent() : FillPart ? FillPart->Parent() : nullptr;
    if (!track) track = Host();
    auto canvas = track->GetAbove<Canvas>();
    if (!canvas) return Part();
    Vec2 place = canvas->ScreenToLocal(*track, event.Position) - track->Area().Min();
    Vec2 size = track->Size();
    return Vertical ? place.Y / std::max(size.Y, 1.f) : place.X / std::max(size.X, 1.f);
}

void Slider::OnDown(PointerEvent& event) {
    Control::OnDown(event);
    if (!_pressed) return;
    bool onHandle = Handle && event.Hit && event.Hit->IsBelow(*Handle);
    // Taken at 0.53 while the value stands at 0.5, the handle keeps a grip of 0.03 and does not
    // jump. A press elsewhere has no grip, so the value goes to the pointer at once.
    _grip = onHandle ? PartAt(event) - Part() : 0;
    OnDrag(event);
}

void Slider::OnDrag(PointerEvent& event) {
    if (_pressed && Usable()) SetValue(Lerp(_min, _max, Clamp01(PartAt(event) - _grip)));
}

void Slider::CopyLook(const Component& original) {
    Control::CopyLook(original);
    auto& from = static_cast<const Slider&>(original);
    FillPart = Twin(from.FillPart);
    Handle = Twin(from.Handle);
    Whole = from.Whole;
    Vertical = from.Vertical;
    _min = from._min;
    _max = from._max;
    _value = from._value;
}
