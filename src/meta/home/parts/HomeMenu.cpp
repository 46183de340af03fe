/*
 * Unfolds and folds the home screen's menu by moving a single value, _spread, between 0 and 1.
 * Spread turns it into the entries' places and the menu's alpha, and the tweens start from
 * wherever it stands, so a change of mind midway doesn't jump. OnFrame folds the menu by touch,
 * except while a guide runs.
 */
#include "meta/home/parts/HomeMenu.h"

#include "engine/ui/Pointer.h"
#include "guide/HotelWorldGuideManager.h"
#include "ui/common/CommonUtils.h"

static constexpr float FoldSeconds = 0.3f;

static bool Contains(const Node& part, Vec2 screen) {
    return part.Area().Contains(CommonUtils::ScreenToCanvasPos(part, screen));
}

void HomeMenu::Unfold() {
    SetOpen(true);
    Spread(_spread);
    _moving = Tween::Change(this, _spread, 1, FoldSeconds, [this](float part) { Spread(part); }).SetEase(Ease::OutBack);
}

void HomeMenu::Fold() {
    SetOpen(false);
    _moving = Tween::Change(this, _spread, 0, FoldSeconds, [this](float part) { Spread(part); });
    OnFolded();
}

void HomeMenu::FoldAtOnce() {
    SetOpen(false);
    Spread(0);
}

void HomeMenu::SetOpen(bool isOpen) {
    _isOpen = isOpen;
    _isEntryPressed = false;
    // A tween still running the other way would go on writing _spread.
    _moving.Kill();
    Host().Find("Image/Integration_Up")->SetActive(isOpen);
    Host().Find("Image/Integration_Down")->SetActive(!isOpen);
}

void HomeMenu::Spread(float part) {
    constexpr float entryHeight = 90;
    _spread = part;
    Node& menu = *Host().Find("IntegrationUI");
    // Stays on while it folds, and goes off once closed and at 0.
    menu.SetActive(_isOpen || part > 0);
    // Fully visible from halfway on: 0.3 gives 0.6. The clamp also holds it at 1 when OutBack
    // swings past the end.
    menu.Get<CanvasGroup>()->Alpha = Clamp01(2 * part);
    float below = 0;
    for (const Ref<Node>& entry : menu.Children()) {
        // The second entry at half spread stands at -90. Entries that are off take up no room.
        if (entry->IsOn()) entry->SetAnchoredPosition({0, -(below += entryHeight) * part});
    }
}

void HomeMenu::OnFrame() {
    const Input& input = Input::Instance();
    if (!_isOpen || HotelWorldGuideManager::Instance().IsRunning()) return;
    Vec2 touch = input.PrimaryPosition();
    auto isTouched = [=](const Ref<Node>& entry) { return entry->IsOn() && Contains(*entry, touch); };
    // Kept for the whole press: one that began on an entry folds the menu only on release, any
    // other as soon as it is held outside the host.
    if (input.PrimaryDown()) _isEntryPressed = std::ranges::any_of(Host().Find("IntegrationUI")->Children(), isTouched);
    // An entry that slid away from under the finger would take no click.
    if (_isEntryPressed ? input.PrimaryUp() : input.PrimaryHeld() && !Contains(Host(), touch)) Fold();
}
