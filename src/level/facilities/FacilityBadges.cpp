/*
 * Shows and hides the marks above a facility. Bind looks up the nodes once and hides them; later
 * calls skip whatever it didn't find. The work timer has two looks, and _timer and _timerFill
 * point to the one in use, so showing and filling go through ChangeWorkTimer's last choice.
 */
#include "level/facilities/FacilityBadges.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "player/HotelUtils.h"
#include "player/fashion/EmployeeType.h"
#include "ui/window/UIRoot.h"

static void ShowBadge(const Ref<Node>& badge, bool shown) {
    if (badge) badge->SetActive(shown);
}

// Other staff get no picture of their own, and SetStepImage then leaves the last one in place.
static SpritePtr StepImageOf(EmployeeType who) {
    switch (who) {
        case EmployeeType::WAITER: return HotelUtils::GetCommonSprite("icon_check_01_green");
        case EmployeeType::RECEPTIONIST: return HotelUtils::GetCommonSprite("icon_check_01_yellow");
        case EmployeeType::CLEANERROBOT:
        case EmployeeType::MAGICBROOM: return HotelUtils::GetCommonSprite("icon_check_01_blue");
        default: return nullptr;
    }
}

void FacilityBadges::Bind(const Node& ui) {
    _step = ui.Find("MoveCheck");
    _stepImage = ui.Get<Image>("MoveCheck/CheckImage");
    _stepText = ui.Get<Label>("MoveCheck/Number");
    _rest = ui.Find("Rest");
    _hint = ui.Find("Hint");
    _timerRoot = ui.Find("WorkTimer");
    // Picks the normal look first, so that _timer is known when the loop below hides the badges.
    ChangeWorkTimer(false);
    for (const Ref<Node>& badge : {_step, _rest, _hint, _timer}) ShowBadge(badge, false);
}

// Beside the outermost rooms it would lie half beyond the screen.
static void KeepInSight(Node& badge) {
    Vec3 leftEdge = badge.LocalPosition() + Vec3(badge.Area().X, 0, 0);  // in full size: it is about to grow
    float hidden = UIRoot::Instance().CameraPlanes().X - badge.Parent()->ToWorld(leftEdge).X;
    if (hidden > 0) badge.SetPosition(badge.Position() + Vec3(hidden, 0, 0));
}

void FacilityBadges::ShowStep(const std::string& text, bool showAnim, EmployeeType who) {
    if (!_step) return;
    if (_stepText) _stepText->SetText(text);
    SetStepImage(StepImageOf(who));
    // Read before the badge is switched on. A new badge without animation goes straight to its
    // normal state; one already there with animation plays its check, then Exit; one already there
    // without animation just changes its text and picture.
    bool wasShown = _step->IsOn();
    _step->SetActive(true);  // it appears in its standard way
    KeepInSight(*_step);
    Ref<Animator> motion = _step->Get<Animator>();
    if (!motion) return;
    if (!wasShown && !showAnim) motion->Play("MoveCheck_normal");
    if (wasShown && showAnim) motion->Play("MoveCheck_check", [motion] { motion->Play("Exit"); });
}

void FacilityBadges::HideStep() {
    ShowBadge(_step, false);
    if (_stepText) _stepText->SetText("");
}

void FacilityBadges::SetStepImage(SpritePtr sprite) {
    if (_stepImage && sprite) _stepImage->SetSprite(std::move(sprite));
}

void FacilityBadges::ChangeWorkTimer(bool isHighClass) {
    if (!_timerRoot) return;
    // Carries visibility over to the other look, so a change in mid-work doesn't hide the timer.
    // The fill isn't carried over; it comes with the next UpdateTimer.
    bool shown = _timer && _timer->IsOn();
    for (const Ref<Node>& group : _timerRoot->Children()) group->SetActive(false);
    _timer = _timerRoot->Find(isHighClass ? "HighClassGroup" : "NormalGroup");
    _timerFill = _timer ? _timer->Get<Image>("FillArea") : nullptr;
    ShowTimer(shown);
}

void FacilityBadges::ShowTimer(bool show) { ShowBadge(_timer, show); }

void FacilityBadges::UpdateTimer(float progress) {
    if (_timerFill) _timerFill->SetFillAmount(progress);
}

void FacilityBadges::ShowRest(bool show) { ShowBadge(_rest, show); }

void FacilityBadges::PlayHint() {
    // Switched off first, because showing a hint that is already on wouldn't start it again.
    HideHint();
    ShowBadge(_hint, true);  // its clip begins anew each time that it appears
}

void FacilityBadges::HideHint() { ShowBadge(_hint, false); }
