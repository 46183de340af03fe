/*
 * Runs the window of the video ladder: it draws the steps, keeps one of several button states in
 * view and plays the reward after a video. Opening goes through RefreshAll, which resets a ladder
 * that is due before anything is drawn. A watched video is paid in the model first; the window
 * then fills the bar, lets the item fly and redraws only when it has landed. Countdowns and a
 * polling routine bring the window back to AwaitVideo or RefreshAll when a wait, a rest or the
 * loading of a video is over.
 */
#include "services/ads/ladder/WatchVideoUIController.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "engine/ui/Graphic.h"
#include "meta/present/Rewards.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/ladder/WatchVideoRow.h"
#include "services/ads/ladder/WatchVideoTaskModel.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS(WatchVideoUIController)

static WatchVideoTaskModel& Ladder() { return WatchVideoTaskModel::Instance(); }

static std::string WaitText(int64_t milliseconds) {
    return Localized("UI_WatchAds_ColdDown") + Ferrunkit::Utils::GetTimeString("%mm:%ss", milliseconds / 1000);
}

static std::string ResetText(int64_t milliseconds) {
    return Localized("UI_WatchAds_ResetAfrer") + Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", milliseconds / 1000);
}

void WatchVideoUIController::Open() {
    UIManager::Instance().OpenWindow(UINameConst::WatchVideoUI, UIWindowType::Normal);
}

void WatchVideoUIController::PrivateAwake() {
    _closeButton = OnClick("Root/BGGroup/CloseButton", {this, &WatchVideoUIController::OnClickClose});
    _watchButton = OnClick("Root/Button/WatchButton", {this, &WatchVideoUIController::OnClickWatch});
    _arrow = OnClick("Root/ArrowPointTo", {this, &WatchVideoUIController::OnClickArrowPointTo});
    _loadingButton = FindObj("Root/Button/LoadingButton");
    _waitButton = FindObj("Root/Button/UnavailableButton");
    _waitText = GetItem<Label>("Root/Button/UnavailableButton/Label");
    _description = GetItem<Label>("Root/MainGroup/DescribeText");
    _tipBox = FindObj("Root/TipBox");

    _scrollRect = GetItem<ScrollRect>("Root/MainGroup/ScrollView");
    // A tip is placed at a fixed spot, so it would no longer sit beside its step once the row
    // moves.
    _scrollRect->Changed.Add({this, [this](Vec2) { HideTip(); }});
    _row = _scrollRect->Host().Add<WatchVideoRow>();
}

void WatchVideoUIController::OnOpenWindow(const Args&) {
    ApplyTheme();
    Appear();
    HideTip();
    RefreshAll();
}

void WatchVideoUIController::OnClickClose() {
    PlayCancelSound();
    // Otherwise the delayed call from OnClickWatch could still switch the buttons on while the
    // window is closing.
    _buttonsReturn.Kill();
    Dismiss();
}

// --- What it shows --------------------------------------------------------------------------------------------------

void WatchVideoUIController::RefreshAll() {
    constexpr float layoutSeconds = 0.1f;
    // Has to come first, as the cells, the button and the description all read the count that a
    // reset changes.
    Ladder().TryResetTask();
    UpdateCell();
    // The focus goes by the cells' positions, so it waits a moment for the new cells to be laid
    // out.
    Tween::Call(layoutSeconds, {this, &WatchVideoUIController::FocusOnCurItem});
    AwaitVideo();
    UpdateDesc();
}

void WatchVideoUIController::UpdateCell() {
    std::vector<WatchVideoRow::Step> steps;
    for (int i = 0; i < Ladder().StepCount(); ++i) steps.push_back({Ladder().RewardOf(i), Ladder().IsSpecial(i)});
    _row->Show(steps, Ladder().WatchCount());
}

void WatchVideoUIController::UpdateBtn() {
    // At most one of the wait, watch and loading buttons is on: a running wait comes first, and
    // after it the readiness of a video decides between the other two. A finished ladder shows
    // none of them, only AllDone.
    bool hasSteps = Ladder().IsInit() && !Ladder().IsFinishALL(), mustWait = hasSteps && Ladder().IsRewardedVideoInCD();
    bool isDue = hasSteps && !mustWait, isReady = Ladder().IsRewardVideoReady();
    FindObj("Root/Button/AllDone")->SetActive(Ladder().IsFinishALL());
    _waitButton->SetActive(mustWait);
    _watchButton->SetActive(isDue && isReady);
    // While rewarded videos are locked, the button can be seen but not pressed.
    _watchButton->Get<Button>()->SetInteractable(Ladder().IsRVUnlocked());
    _loadingButton->SetActive(isDue && !isReady);
    if (!mustWait) return;
    Countdown::Start(*_waitText, [] { return Ladder().GetWaitLeftSecond() * 1000; },
                     {.Text = &WaitText, .OnEnd = {this, &WatchVideoUIController::AwaitVideo}});
}

void WatchVideoUIController::AwaitVideo() {
    UpdateBtn();
    // The old routine is stopped so that two never poll side by side. UpdateBtn has to run before
    // the new one starts, because the poll goes on only while the loading button is active.
    _poll.Stop();
    _poll = StartRoutine(PollVideo());
}

Routine WatchVideoUIController::PollVideo() {
    constexpr int mostLooks = 40;
    // At half a second a look, this gives up after about 20 seconds. The loading button then stays
    // until something else calls AwaitVideo or UpdateBtn.
    for (int look = 0; look < mostLooks && _loadingButton->IsActive(); ++look) {
        co_await Seconds(0.5f);
        UpdateBtn();
    }
}

void WatchVideoUIController::UpdateDesc() {
    if (Ladder().IsFinishALL()) {
        // When the rest is over, RefreshAll runs TryResetTask, and the window shows the fresh
        // ladder without being reopened.
        return Countdown::Start(*_description, [] { return Ladder().GetResetLeftTime() * int64_t(1000); },
                                {.Text = &ResetText, .OnEnd = {this, &WatchVideoUIController::RefreshAll}});
    }
    // The label may still carry the reset countdown, which would write over the new text.
    Countdown::Stop(*_description);
    _description->SetText(Localized(Ladder().IsRVUnlocked() ? "UI_WatchAds_WatchDes" : "UI_WatchAds_Locked"));
}

void WatchVideoUIController::ShowTip(const std::string& nameTerm, const std::string& descriptionTerm, Vec3 position) {
    const Vec3 offset{109, -54.5f, 0};
    _tipBox->SetPosition(position);
    // The offset is added in local units after the world position is set, so it scales with the
    // box's parent.
    _tipBox->SetLocalPosition(_tipBox->LocalPosition() + offset);
    SetTerm(*_tipBox->Get<Label>("Image/NameText"), nameTerm);
    Label& description = *_tipBox->Get<Label>("Image/DescribeText");
    description.Host().SetActive(!descriptionTerm.empty());
    SetTerm(description, descriptionTerm);
    _tipBox->SetActive(true);
}

// --- A video --------------------------------------------------------------------------------------------------------

void WatchVideoUIController::OnClickWatch() {
    constexpr float hiddenSeconds = 1;
    PlayClickSound();
    // The step is paid even if this window has gone by then.
    auto answer = [window = Ref<WatchVideoUIController>(this)](bool watched, const std::string&) {
        int step = watched ? Ladder().PayStep() : 0;
        if (window) window->OnRewardWatchResult(watched, step);
    };
    // If no video could be started, the window stays as it is, with its buttons and scrolling
    // untouched.
    if (!AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::AdTask, answer)) return;
    ShowWatchAndClose(false);
    FocusOnCurItem();
    _row->AllowScrolling(false);
    // Brings the buttons back after a second unless an answer has come first; OnRewardWatchResult
    // and OnClickClose cancel it.
    _buttonsReturn = Tween::Call(hiddenSeconds, {this, [this] { ShowWatchAndClose(true); }});
}

void WatchVideoUIController::ShowWatchAndClose(bool areShown) {
    _watchButton->SetActive(areShown);
    _closeButton->SetActive(areShown);
}

void WatchVideoUIController::OnRewardWatchResult(bool watched, int step) {
    Ferrunkit::DebugUtil::Log("OnRewardWatchResult {0}", watched);
    // Without this, the delayed call could bring the buttons back in the middle of the reward
    // animation.
    _buttonsReturn.Kill();
    // After a watched video, both buttons stay hidden and the row stays locked until
    // OnShowRewardEnd. After a failed one, they return at once.
    ShowWatchAndClose(!watched);
    _row->AllowScrolling(!watched);
    if (!watched) return;

    // Fills the place of the watch button while the reward is on its way; AwaitVideo sets the
    // right state at the end.
    _loadingButton->SetActive(true);
    _row->FillBarTo(step, {this, [this, step] { FlyReward(step); }});
}

void WatchVideoUIController::FlyReward(int step) {
    // Only for show: PayStep has already added the item.
    Rewards::Fly(
        {Ladder().RewardOf(step)},
        {.From = _row->PlaceOf(step), .Seconds = 1, .OnLanded = {this, &WatchVideoUIController::OnShowRewardEnd}});
}

void WatchVideoUIController::OnShowRewardEnd() {
    _closeButton->SetActive(true);
    _row->AllowScrolling(true);
    // Only now does the step change to its paid look, so the cell still offers its reward while
    // the bar fills and the item flies.
    UpdateCell();
    // The count has already gone up, so one less is the step that was just paid.
    _row->ScrollTo(Ladder().WatchCount() - 1);
    AwaitVideo();
    UpdateDesc();
}

// --- Scrolling ------------------------------------------------------------------------------------------------------

void WatchVideoUIController::FocusOnCurItem() { _row->FocusOn(std::max(Ladder().WatchCount(), 1) - 1); }

// Glides in 0.2 s to horizontal position 1, the right end of the row.
void WatchVideoUIController::OnClickArrowPointTo() {
    Tween::Change(_scrollRect, _scrollRect->Position().X, 1, 0.2f,
                  [scroll = _scrollRect](float x) { scroll->SetPosition({x, 0}); });
}

// Now and then an arrow tells that there is more to the right.
void WatchVideoUIController::Tick(float seconds) {
    constexpr float nearlyAtEnd = 0.95f;
    bool isWanted = Ladder().CanWatchAd() && _scrollRect->Position().X < nearlyAtEnd;
    _arrowPointToTimer -= seconds;
    // The timer runs from 8 down to 0 and the arrow shows below 3, so it is hidden for 5 s and
    // then visible for 3 s. While it isn't wanted the timer is held at 8, so it returns only after
    // a full pause. On a new window the timer starts at 3, and the arrow can show at once.
    if (!isWanted || _arrowPointToTimer < 0) _arrowPointToTimer = ArrowPointToVisibleTime + ArrowPointToVisibleTimeSpan;
    _arrow->SetActive(_arrowPointToTimer < ArrowPointToVisibleTime);
}
