/*
 * Counts a guest's patience down from 3 to 0 and draws it on a bubble. A full and a small dial get
 * the same bars and progress, so that either can take over at any moment by switching its root on.
 * Attach has to come first, as it finds the parts; Start then begins an order, and the owner feeds
 * time to Advance, which steps patience down and tells OnChangePatience. Stop or RunOut ends the
 * display, with an animation of its own.
 */
#include "level/guests/PatienceTimer.h"

#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "player/HotelUtils.h"
#include "ui/sound/AudioManager.h"

constexpr float BlinkFrom = 0.75f, BlinkInterval = 0.1f;  // of the red phase; seconds
constexpr int FillFromTop = 2;

// The marks on the full timer that belong to one order.
constexpr const char* OrderMarks[] = {"Timer/Love",           "Timer/MoreCoin",     "Timer/LevelRush",
                                      "Timer/LevelRushLocal", "Timer/Thanksgiving", "Timer/CollectShow",
                                      "Timer/Golden"};

PatienceTimer& PatienceTimer::Attach(Node& bubble) {
    if (auto used = bubble.Get<PatienceTimer>()) used->Destroy();
    PatienceTimer& timer = bubble.Add<PatienceTimer>();
    timer._full = FindDial(bubble.Find("Timer"));
    timer._small = FindDial(bubble.Find("TimerMini"));
    timer._wish = bubble.Get<Image>("Timer/ItemImage");
    for (const char* path : {"FireGroup/FillArea", "HotGroup/FillArea"}) {
        Ref<Image> fill = bubble.Get<Image>(path);
        fill->FillOrigin = FillFromTop;
        fill->FillClockwise = false;
    }
    // Switches off only the direct children of the bubble. Parts deeper down keep their own
    // setting and would show again along with Timer, so they are hidden one by one below.
    timer.HideAll();
    timer.ShowPart("Timer/Happy", false);
    timer.HideOrderMarks();
    return timer;
}

PatienceTimer::Dial PatienceTimer::FindDial(Ref<Node> root) {
    // Has to keep the order of Bar, since the index is the patience: Gray 0, Red 1, Yellow 2,
    // Green 3.
    constexpr const char* Names[BarCount] = {"Gray", "Red", "Yellow", "Green"};
    Dial dial{.Root = root, .Motion = root->Get<Animator>()};
    for (size_t bar = 0; bar < BarCount; ++bar) {
        dial.Bars[bar] = root->Find(Names[bar]);
        dial.Fills[bar] = dial.Bars[bar]->Get<Image>("FillArea");
        dial.Fills[bar]->FillOrigin = FillFromTop;
    }
    return dial;
}

// --- The clock ------------------------------------------------------------------------------------------------------

void PatienceTimer::Start(const SpritePtr& wish, float extraSeconds, int patience) {
    HideTimers();  // and with them ends whatever the order before still plays
    _extraSeconds = extraSeconds;
    _runTime = 0;
    _running = true;
    _golden = false;
    ShowPart("Timer/Golden", false);
    // Runs while both dials are hidden, so no nudge is played; ShowDial below plays the urgent
    // motion if the start is in red.
    ChangePatience(std::clamp(patience, 1, MaxPatience));

    SetWish(wish);
    // The picture, the green look and the ring are set anew, because RunOut and TurnGolden leave
    // them changed.
    _wish->Host().SetActive(true);
    SetGreenLook("m_green_b_base", "m_green_s_base");
    ShowRing(true);
    ShowProgress(0);
    ShowDial();
    SetSibling(!_mini);
}

void PatienceTimer::TurnGolden() {
    _golden = true;
    ShowPart("Timer/Golden", true);
    SetGreenLook("m_goldorder", "m_goldorder_s");
}

void PatienceTimer::Advance(float seconds) {
    // A golden timer still counts as running, but its time stands still.
    if (!_running || _golden) return;
    _runTime += seconds;
    float length = PhaseLength();
    if (_runTime > length) {
        // Time beyond the end is dropped: with a phase of 10 seconds, a step from 9.9 to 10.2
        // starts the next one at 0.
        _runTime = 0;
        ChangePatience(_patience - 1);
    }
    // After a change length is still that of the phase before, but with _runTime at 0 the progress
    // is 0 either way. The test avoids a division by zero when there are neither phases nor extra
    // seconds.
    float progress = length > 0 ? _runTime / length : 0;
    ShowProgress(progress);
    if (_patience == Red && progress > BlinkFrom) Blink(seconds);
    // Tested after the listeners have run: if one of them has called Start, patience is above 0
    // again and the timer runs on.
    if (_patience == Gray) _running = false;
}

float PatienceTimer::PhaseLength() const {
    float extra = _patience == MaxPatience ? _extraSeconds : 0;
    if (PatienceList.empty()) return extra;
    // With {10, 8} and 5 extra seconds, green lasts 15, yellow 8, and red 8 too, as the index is
    // held at the last entry.
    return PatienceList[std::min(size_t(MaxPatience - _patience), PatienceList.size() - 1)] + extra;
}

void PatienceTimer::ChangePatience(int patience) {
    int before = std::exchange(_patience, std::clamp(patience, 0, MaxPatience));
    if (_patience < MaxPatience) ShowPart("Timer/Happy", false);
    // Gray is left to RunOut; until then the last bar stays.
    if (_patience != Gray) ShowBar(Bar(_patience));
    if (Shown().Root->IsOn() && _patience == Yellow) Shown().Motion->Play("NeedsIndicator_nudge");
    if (Shown().Root->IsOn() && _patience == Red) Shown().Motion->Play("NeedsIndicator_urgent");
    OnChangePatience(before);
}

void PatienceTimer::Stop(Action whenGone) {
    _running = false;
    _whenGone = std::move(whenGone);
    // With no dial in sight there is no animation to wait for, so it ends at once.
    if (!Shown().Root->IsActive()) return EndStop();
    Shown().Motion->Play("NeedsIndicator_disappear", {this, &PatienceTimer::EndStop});
}

void PatienceTimer::EndStop() {
    // Taken out of the member first and called last, so the callback can start the timer or stop
    // it anew without being undone here.
    Action whenGone = std::exchange(_whenGone, nullptr);
    HideTimers();
    HideOrderMarks();
    whenGone();
}

// One who has waited in the small timer is angry in the full one.
void PatienceTimer::RunOut() {
    _running = false;
    HideTimers();
    HideOrderMarks();
    ShowBar(Gray);
    ShowRing(false);
    _wish->Host().SetActive(false);
    _full.Root->SetActive(true);
    _full.Motion->Play("NeedsIndicator_still");
    _full.Bars[Gray]->Get<Animator>()->Play("NeedsIndicator_Gray_appear", {this, &PatienceTimer::HideTimers});
    Tween::Call(Random::Instance().Range(0.2f, 0.5f), {this, [] { AudioManager::PlaySound("sfx_Level_Angry"); }});
}

// --- What it shows --------------------------------------------------------------------------------------------------

SpritePtr PatienceTimer::Wish() const { return _wish->Picture(); }

void PatienceTimer::SetWish(const SpritePtr& wish) { _wish->SetSprite(wish); }

void PatienceTimer::SetMini(bool mini) {
    bool changes = std::exchange(_mini, mini) != mini;
    // A timer that isn't running just keeps the setting, and the next Start shows the right dial.
    if (changes && _running) ShowDial();
    SetSibling(!mini);
}

void PatienceTimer::SetSibling(bool last) { Host().SetIndex(last ? SIZE_MAX : 0); }

void PatienceTimer::SetGreenLook(const char* full, const char* small) {
    _full.Bars[Green]->Get<Image>("Background")->SetSprite(HotelUtils::GetCommonSprite(full));
    _small.Bars[Green]->Get<Image>("Background")->SetSprite(HotelUtils::GetCommonSprite(small));
}

void PatienceTimer::ShowDial() {
    _full.Root->SetActive(!_mini);
    _small.Root->SetActive(_mini);
    // Shown() goes by the roots set just above, so this must follow them. The dial that takes over
    // in red needs its urgent motion started.
    if (_patience == Red) Shown().Motion->Play("NeedsIndicator_urgent");
}

void PatienceTimer::HideTimers() {
    _full.Root->SetActive(false);
    _small.Root->SetActive(false);
    ShowPart("GhostImage", false);
}

void PatienceTimer::HideAll() {
    _running = false;
    for (auto& part : Host().Children()) part->SetActive(false);
}

void PatienceTimer::HideOrderMarks() {
    for (const char* mark : OrderMarks) ShowPart(mark, false);
}

void PatienceTimer::ShowPart(std::string_view path, bool shown) {
    // Not each bubble has all the parts; a missing one is passed over.
    if (auto part = Host().Find(path)) part->SetActive(shown);
}

void PatienceTimer::ShowBar(Bar shown) {
    for (Dial* dial : {&_full, &_small}) {
        for (size_t bar = 0; bar < BarCount; ++bar) dial->Bars[bar]->SetActive(bar == shown);
    }
}

void PatienceTimer::ShowProgress(float progress) {
    for (Dial* dial : {&_full, &_small}) {
        for (auto& fill : dial->Fills) fill->SetFillAmount(progress);
    }
}

void PatienceTimer::ShowRing(bool shown) {
    ShowPart("Timer/Gray/Background", shown);
    ShowPart("Timer/Gray/FillArea", shown);
}

void PatienceTimer::Blink(float seconds) {
    _blinkWait += seconds;
    if (_blinkWait < BlinkInterval) return;
    _blinkWait = 0;
    // In a red phase of 8 seconds this begins after 6, and swaps the red and the grey bar about
    // every 0.1 seconds, or once a call if calls are further apart.
    ShowBar(_blinkRed ? Red : Gray);
    _blinkRed = !_blinkRed;
}
