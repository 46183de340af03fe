/*
 * Keeps a bubble over the guest's head that shows what it wants and how hot it still is.
 * SetNeedsIndicator must come first, as it finds the anchor and attaches the timer that the rest
 * work on. OnLateFrame then sets the bubble to AnchorPosition. Where there is no timer, whoever
 * asks for it gets an empty value or nothing happens, but SetNeedsImage requires one.
 */
#include "app/platform/DeviceHelper.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Graphic.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"

constexpr float SunkInHotSpring = 46;  // units by which the head is lower there
constexpr float StageHintSeconds = 1;

void Guest::SetNeedsIndicator(Node& bubble) {
    _anchor = Host().Find("NeedsIndicator");
    _timer = PatienceTimer::Attach(bubble);
}

Ref<Node> Guest::NeedsIndicator() const { return _timer ? Ref<Node>(_timer->Host()) : nullptr; }

Vec3 Guest::NeedsIndicatorPosition() const { return _timer ? _timer->Host().Position() : Vec3(); }

SpritePtr Guest::NeedsItemSprite() const { return _timer ? _timer->Wish() : nullptr; }

void Guest::SetNeedsImage(const SpritePtr& wish) { _timer->SetWish(wish); }

void Guest::SetNeedsIndicatorSibling(bool last) {
    if (_timer) _timer->SetSibling(last);
}

void Guest::HideChildrenInNeedsIndicator() {
    if (_timer) _timer->HideAll();
}

// The line at the desk may reach under the notch of a phone that lies on that side.
static Vec3 ProfiledScreenFit(Vec3 place) {
    constexpr Vec3 FromNotch{-40, 25, 0};
    bool isCovered =
        Screen::Instance().Turned == Orientation::LandscapeRight && Ferrunkit::DeviceHelper::IsFullScreenIOS();
    return isCovered ? place + FromNotch : place;
}

Vec3 Guest::AnchorPosition() const {
    Vec3 place = _anchor ? _anchor->LocalPosition() : Vec3();
    // Both shifts are made in the guest's own space, before ToWorld: an anchor at Y 200 comes to
    // 154 in the spring.
    if (IsInHotSpring) place.Y -= SunkInHotSpring;
    if (Status == State::WaitCheckOut) place = ProfiledScreenFit(place);
    return Host().ToWorld(place);
}

void Guest::OnLateFrame() {
    if (_timer) _timer->Host().SetPosition(AnchorPosition());
}

void Guest::SetHotTime() {
    if (!IsHotGuest() || !_timer) return;
    _timer->ShowPart("FireGroup", RemainCoolingTime > 0);
    // With 5 left of a HotDuration of 20, a quarter is filled.
    NeedsIndicator()->Get<Image>("FireGroup/FillArea")->SetFillAmount(RemainCoolingTime / GroupConfig->HotDuration);
}

void Guest::HintStageRequest(const SpritePtr& show) {
    if (!_timer) return;
    NeedsIndicator()->Get<Image>("Singer/Image")->SetSprite(show);
    _timer->ShowPart("Singer", true);
    // The bubble may be given back within that second, so the timer is checked again. The same
    // action serves OnKill, so the part is also hidden when the call is cut short.
    Action hide{this, [this] {
                    if (_timer) _timer->ShowPart("Singer", false);
                }};
    DelayedCall(StageHintSeconds, hide).OnKill(hide);
}
