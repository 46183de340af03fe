/*
 * Shows one shared sign with the text of the hovered entrance, once the pointer has rested on it
 * for a quarter of a second. OnEnter starts the wait, and leaving or being disabled goes through
 * Hide, which ends the wait and puts the sign away.
 */
#include "meta/home/entrances/EntranceName.h"

#include "meta/home/entrances/UIEntrance.h"
#include "ui/texts/LocalizationManager.h"

void EntranceName::OnEnter(PointerEvent&) {
    // A new entry starts the wait from zero, so two waits can't run side by side.
    _resting.Stop();
    _resting = StartRoutine(ShowWhenResting());
}

void EntranceName::OnExit(PointerEvent&) { Hide(); }
void EntranceName::OnDisable() { Hide(); }

// A finger that only taps sees none.
Routine EntranceName::ShowWhenResting() {
    constexpr float restingSeconds = 0.25f;
    constexpr float beside = 60, below = 74;
    co_await Seconds(restingSeconds);
    // Looked up only after the wait, since the home screen can have closed by then.
    auto entrances = UIEntrance::AtHome();
    Ref<Node> sign = entrances ? entrances->Host().Find("NameSign") : nullptr;
    if (!sign) co_return;
    _sign = sign;
    sign->Get<Label>("Text")->SetText(Localized(Key));
    // Area 1 puts the sign 60 to the right, area 2 puts it 60 to the left, and area 3 hangs it 74
    // below. The pivot is on the side that faces the entrance, so a longer text grows away from
    // it.
    bool isLeft = Area == 1, isColumn = Area <= 2;
    sign->SetPivot(isColumn ? Vec2(isLeft ? 0.0f : 1.0f, 0.5f) : Vec2(0.5f, 1));
    Vec3 place = Host().PlacementIn(entrances->Host()).Origin;
    sign->SetLocalPosition(place + (isColumn ? Vec3(isLeft ? beside : -beside, 0) : Vec3(0, -below)));
    sign->SetActive(true);
}

void EntranceName::Hide() {
    _resting.Stop();
    if (_sign) _sign->SetActive(false);
    _sign = nullptr;
}
