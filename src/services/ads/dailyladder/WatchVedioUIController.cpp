/*
 * Draws the state of AdTaskManager and plays the end of a video; it keeps no progress of its own.
 * A tap on watch calls the manager, whose HOTEL_ADSTASK_FINISH_ONE comes back to OnVideoEnd; then
 * the bar fills, the reward flies, and OnRewardLanded draws the row anew. _isBusy is set all that
 * while: it hides the buttons, stops the scrolling and holds back a rebuild after the daily reset.
 */
#include "services/ads/dailyladder/WatchVedioUIController.h"

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "engine/ui/Graphic.h"
#include "meta/present/Rewards.h"
#include "save/Save.h"
#include "services/ads/AdPlacementMonitor.h"
#include "services/ads/dailyladder/AdTaskManager.h"
#include "services/ads/ladder/WatchVideoRow.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"

namespace AdTaskV2 {

WINDOW_CLASS_AT(WatchVedioUIController, WatchVedioUIController::Path)

static AdTaskManager& Ladder() { return AdTaskManager::Instance(); }

// Countdown gives milliseconds and the format takes seconds: 90,000 becomes 90 and reads 01:30.
static std::string WaitText(int64_t milliseconds) {
    return Localized("UI_WatchAds_ColdDown2", Ferrunkit::Utils::GetTimeString("%mm:%ss", milliseconds / 1000));
}

static std::string ResetText(int64_t milliseconds) {
    return Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", milliseconds / 1000);
}

void WatchVedioUIController::Open() { UIManager::Instance().OpenWindow(Path, UIWindowType::Normal); }

void WatchVedioUIController::PrivateAwake() {
    _closeButton = OnClick("Root/BGGroup/CloseButton", {this, &WatchVedioUIController::OnClickClose});
    _watchButton = OnClick("Root/Button/WatchButton", {this, &WatchVedioUIController::OnClickWatch});
    _loadingButton = FindObj("Root/Button/LoadingButton");
    _waitButton = FindObj("Root/Button/UnavailableButton");
    _row = FindObj("Root/MainGroup/ScrollView")->Add<WatchVideoRow>();
    AdRewardedVideoPlacementMonitor::Bind(_watchButton, AdTaskManager::AdPlaceId);
    AddEvent(EventEnum::HOTEL_ADSTASK_FINISH_ONE, {this, &WatchVedioUIController::OnVideoEnd});
    // Sent when the red point lights up, for example once a video has loaded, which turns the
    // loading button into the watch button.
    AddEvent(EventEnum::HOTEL_ADSTASK_NEW, {this, &WatchVedioUIController::UpdateButtons});
}

void WatchVedioUIController::OnOpenWindow(const Args&) {
    ApplyTheme();
    Appear();
    HideTip();
    Rebuild();
    Countdown::Start(*GetItem<Label>("Root/TimerGroup/TimerText"),
                     [] { return Ladder().NextResetTime() * int64_t(1000); }, {.Text = &ResetText});
}

// It is the model that begins anew; the window follows.
void WatchVedioUIController::Tick(float) {
    // A reset in the middle of a reward waits, or the row would change under the animation. The
    // two times still differ afterwards, so the first tick that isn't busy rebuilds.
    if (!_isBusy && _shownReset != Ladder().Storage().AdsTaskResetTime) Rebuild();
}

void WatchVedioUIController::OnClickClose() {
    _safetyTimer.Kill();
    PlayCancelSound();
    Dismiss();
}

// --- What it shows --------------------------------------------------------------------------------------------------

void WatchVedioUIController::Rebuild() {
    constexpr float layoutSeconds = 0.1f;
    _shownReset = Ladder().Storage().AdsTaskResetTime;
    ShowSteps();
    // The steps have only just been filled in, so the row gets a moment for its layout before it
    // is moved.
    Tween::Call(layoutSeconds, {this, [this] { _row->FocusOn(Ladder().Idx()); }});
    UpdateButtons();
}

void WatchVedioUIController::ShowSteps() {
    std::vector<WatchVideoRow::Step> steps;
    for (int i = 0; i < Ladder().StepCount(); ++i) steps.push_back({Ladder().RewardOf(i), Ladder().IsSpecial(i)});
    _row->Show(steps, Ladder().Count());
}

void WatchVedioUIController::ShowOnly(Ref<Node> button) {
    // With null no button matches, and all three are hidden.
    for (auto& one : {_watchButton, _loadingButton, _waitButton}) one->SetActive(one == button);
}

void WatchVedioUIController::UpdateButtons() {
    // Returns before the description is touched, so the text under the buttons stays as it was
    // during a video.
    if (_isBusy) return ShowOnly(nullptr);
    auto show = [this](Ref<Node> button, const char* description) {
        ShowOnly(button);
        SetTerm(*GetItem<Label>("Root/Button/DescribeText"), description);
    };
    // Asked before the wait, because the last step can start one too, and a finished ladder should
    // not show a countdown.
    if (Ladder().IsFinishALL()) {
        show(nullptr, "UI_adstask_desc_04");
    } else if (Ladder().InCD()) {
        show(_waitButton, "UI_adstask_desc_03");
        // The end of the countdown calls this method again, so the wait button gives way without a
        // tap or an event.
        Countdown::Start(*_waitButton->Get<Label>("Label"), [] { return Ladder().CDNeedTime() * int64_t(1000); },
                         {.Text = &WaitText, .OnEnd = {this, &WatchVedioUIController::UpdateButtons}});
    } else if (Ladder().CanWatch()) {
        show(_watchButton, "UI_adstask_desc_01");
    } else {
        show(_loadingButton, "UI_adstask_desc_02");
    }
}

void WatchVedioUIController::ShowTip(const std::string& nameTerm, const std::string& descriptionTerm, Vec3 position) {
    Node& box = *FindObj("Root/TipBox");
    box.SetPosition(position);
    SetTerm(*box.Get<Label>("Image/NameText"), nameTerm);
    SetTerm(*box.Get<Label>("Image/DescribeText"), descriptionTerm);
    box.SetActive(true);
}

// --- A video --------------------------------------------------------------------------------------------------------

void WatchVedioUIController::SetBusy(bool isBusy) {
    // Set before UpdateButtons, which reads it to choose between no button and the right one.
    _isBusy = isBusy;
    _closeButton->SetActive(!isBusy);
    _row->AllowScrolling(!isBusy);
    UpdateButtons();
}

void WatchVedioUIController::OnClickWatch() {
    constexpr float patience = 1;  // for a video that never answers
    PlayClickSound();
    // Watch returns false when no video has started; the window then stays free and the buttons
    // are chosen anew from the manager's state.
    SetBusy(Ladder().Watch());
    if (!_isBusy) return;
    _row->FocusOn(Ladder().Idx());
    // If no answer comes, this gives the close button back. OnVideoEnd kills it, so it can't
    // unlock the window while a reward is being shown.
    _safetyTimer = Tween::Call(patience, {this, [this] { SetBusy(false); }});
}

void WatchVedioUIController::OnVideoEnd(const BaseEvent& event) {
    bool watched = event.Get<bool>(0);
    _safetyTimer.Kill();
    // The timer may have freed the window already, so a watched video locks it again for the
    // reward. One that wasn't watched frees it, and nothing else follows.
    SetBusy(watched);
    if (!watched) return;
    // The manager has paid and counted before it sends the event, so Idx() is the step just
    // watched: a count that went from 2 to 3 gives 2, the third step.
    int step = Ladder().Idx();
    ItemData reward{event.Get<int>(1), event.Get<int>(2)};
    _row->FillBarTo(step, {this, [this, step, reward] { FlyReward(step, reward); }});
}

void WatchVedioUIController::FlyReward(int step, ItemData reward) {
    constexpr float seconds = 0.6f;
    auto landed = [window = Ref(this)] {
        // The reward was added to the wallet before the flight began, so a window that has gone by
        // now costs the player nothing.
        if (!window) return Ferrunkit::DebugUtil::LogError("广告任务界面异常，飞行后回调");
        window->OnRewardLanded();
    };
    Rewards::Fly({reward}, {.From = _row->PlaceOf(step), .Seconds = seconds, .OnLanded = landed});
}

void WatchVedioUIController::OnRewardLanded() {
    // The row takes the new count only now, after the reward has landed. Freeing the window comes
    // last and brings up the wait, the next video or the final text.
    ShowSteps();
    _row->ScrollTo(Ladder().Idx());
    SetBusy(false);
}

}  // namespace AdTaskV2
