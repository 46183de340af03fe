/*
 * Links an event's button to the Entrance that describes it: the optional parts of the Entrance,
 * where set, take the place of what the event itself would say. Refresh brings time, reminder and
 * look up to date, and the gain effect is asked for separately.
 */
#include "events/common/views/EntranceButton.h"

#include "engine/scene/Clock.h"
#include "engine/ui/Graphic.h"
#include "events/common/offers/Event.h"

namespace Activity {

std::string EntranceButton::ActivityId() { return _event.ActivityId(); }
bool EntranceButton::IsActivityResReady() { return _event.IsActivityResAllDownloaded(); }
float EntranceButton::GetProgress() { return _event.GetDownloadProgress(); }

bool EntranceButton::IsActivityOpenedWithoutRes() {
    if (_entrance.HidesDownload && !IsActivityResReady()) return false;
    // When replaces the event's own answer, but still needs its entity to be there.
    return _entrance.When ? _event.Entity() && _entrance.When() : _event.IsActivityOpened();
}

bool EntranceButton::IsActivityInRewardWithoutRes() { return !_entrance.When && _event.IsActivityInReward(); }

void EntranceButton::OnCreate() {
    UIEntranceBase::OnCreate();
    // Registered only with TakeGain, since CheckDoGainEffect calls it without a test.
    if (_entrance.TakeGain) TaskSystem::TaskCheckButtonGainEffect::Instance().Register(*this);
    Refresh();
}

// One without a countdown is kept fresh as well.
void EntranceButton::CountDownTime() {
    UIEntranceBase::CountDownTime();
    _sinceRefresh += float(Clock::Instance().Delta());
    if (!_txt && _sinceRefresh >= _delay && Host().IsOn()) Refresh();
}

void EntranceButton::Refresh() {
    // Reset even if there is no entity, so the next try waits for the delay again instead of
    // coming each frame.
    _sinceRefresh = 0;
    if (!_event.Entity()) return;
    if (_txt) _txt->SetText(_entrance.Time ? _entrance.Time() : _event.TimeLeftText());
    if (_entrance.IsLit) Host().Find("Reminder")->SetActive(_entrance.IsLit());
    _entrance.Refresh(Host());
}

// Behind a fold nobody would see it: the gain is kept until the button shows.
bool EntranceButton::CheckDoGainEffect() {
    int gain = Host().IsActive() ? _entrance.TakeGain() : 0;
    if (gain < 1) return false;
    Node& awards = *Host().Find("Awards");
    awards.Get<Label>("Root/Num")->SetText("+" + std::to_string(gain));
    // Off and on again, so that the effect restarts if the last gain left the node active.
    awards.SetActive(false);
    awards.SetActive(true);
    return true;
}

}  // namespace Activity
