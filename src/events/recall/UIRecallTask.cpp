/*
 * Runs the window that shows the days of the recall and today's task, plays the progress made
 * since the last look and pays a day whose task is reached. Opening draws the old progress first,
 * and once the window has appeared PlayNews counts from there to the present one. PlayNews then
 * either redraws at once or hands over to ShowReward, which fades the window out for the gift
 * chest and returns through ComeBack. The mask goes on at opening and comes off at the end of both
 * ways, so a new way out of these routines has to take it off too.
 */
#include "events/recall/UIRecallTask.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "events/recall/RecallModel.h"
#include "events/recall/RecallViews.h"
#include "events/recall/UIRecallBundle.h"
#include "level/ClientMgr.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/tips/TipBox.h"
#include "player/wallet/HotelEnergyModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/CountTo.h"
#include "ui/window/UIManager.h"

using TaskStatus = RecallModel::TaskStatus;

constexpr float TaskFadeSeconds = 0.2f;

// AutoPopTask is told only on this path. A caller that uses UIRecallTask::Open by itself leaves
// that note in the model untouched.
static void PopUpTask() {
    UIRecallTask::Open();
    RecallModel::Instance().AutoPopTask();
}

static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {UIRecallTask::TaskName, [] { return RecallModel::Instance().CheckAutoPopTask(); }, &PopUpTask}};

// A reached task still counts as today's until it is paid, so its last progress is played before
// the reward.
static bool IsTodays(TaskStatus status) { return status == TaskStatus::Doing || status == TaskStatus::Reach; }
static std::vector<int> AsVector(const List<int>& list) { return {list.begin(), list.end()}; }

void UIRecallTask::Open() { UIManager::Instance().OpenWindow<UIRecallTask>(Path, UIWindowType::PopupTip); }

void UIRecallTask::PrivateAwake() {
    OnClick("Root/CloseButton", {this, &UIRecallTask::OnClose});
    OnClick("Root/ConfirmButton", {this, &UIRecallTask::OnPlay});
    OnClick("Root/UIRecallBundleButton", {this, &UIRecallTask::OnBundle});
    _days = FindObj("Root/Days");
    // A cell's place among its siblings is its day, counted from 0. ShowDay, OnDayClick and
    // ShowReward all rely on that order.
    for (const Ref<Node>& cell : _days->Children()) BindClick(cell, {this, &UIRecallTask::OnDayClick}, false);
    RecallViews::KeepTimeLeft(*GetItem<Label>("Root/Timer/TimerText"));
    RecallViews::KeepTimeLeft(*GetItem<Label>("Root/UIRecallBundleButton/TimeGroup/Timer/Text"));
    AddEvent(EventEnum::HOTEL_PurchaseSuccess_Recall, {this, &UIRecallTask::ShowBundleButton});
}

void UIRecallTask::OnOpenWindow(const Args&) {
    // Has to come before PlayNews: it sets _goal, by which the bar is divided, and puts the bar
    // where the count begins.
    Refresh();
    Appear({this, [this] { StartRoutine(PlayNews()); }});
    EnableMask(true);
}

void UIRecallTask::Refresh() {
    RecallModel& model = RecallModel::Instance();
    bool hasTask = model.TaskGetStatus() != TaskStatus::None;
    FindObj("Root/ProgressGroup")->SetActive(hasTask);
    ShowBundleButton();
    for (const Ref<Node>& cell : _days->Children()) ShowDay(*cell);
    // Without a task today there is no goal or record to show, so the hidden group keeps its
    // former contents.
    if (!hasTask) return;

    _goal = model.GetConfigTask()->ObjectiveValue;
    GetItem<Image>("Root/ProgressGroup/Icon")->SetSprite(model.GetTaskTargetSprite());
    GetItem<Label>("Root/ProgressGroup/DescribeText")->SetText(model.GetTaskTargetString());
    // Shows the progress already seen, not the present one. After PlayNews has moved that mark,
    // the same line shows the latest value.
    ShowProgress(model.GetDataTask()->TaskProgressViewed.Get());
}

void UIRecallTask::ShowBundleButton() {
    FindObj("Root/UIRecallBundleButton")->SetActive(RecallModel::Instance().BundleCanBuy());
}

void UIRecallTask::ShowDay(Node& cell) {
    int day = int(cell.Index());
    TaskStatus status = RecallModel::Instance().TaskGetStatus(day);
    cell.SetActive(bool(RecallModel::Instance().GetConfigTask(day)));
    cell.Get<Label>("Day")->SetText(Localized("UI_dailybonus_day_pic", day + 1));
    cell.Find("Received")->SetActive(status == TaskStatus::Done);
    cell.Find("Current")->SetActive(IsTodays(status));
    // A missed day turns on Locked as well, because the Missed mark sits beneath it and would stay
    // hidden with its parent.
    cell.Find("Locked")->SetActive(status == TaskStatus::Locked || status == TaskStatus::Miss);
    cell.Find("Locked/Missed")->SetActive(status == TaskStatus::Miss);
}

void UIRecallTask::ShowProgress(double progress) {
    // A goal of 0 gives a full bar instead of a division by zero. A progress of 3.7 towards 10
    // fills 0.37 of the bar, while the text drops the fraction and reads 3/10.
    GetItem<Slider>("Root/ProgressGroup/Slider")->SetValue(_goal > 0 ? float(progress / _goal) : 1);
    GetItem<Label>("Root/ProgressGroup/TextProgress")->SetText(Format("{0}/{1}", int(progress), _goal));
}

// The day may end while the bar runs: what was reached when it began is paid.
Routine UIRecallTask::PlayNews() {
    constexpr float fillSeconds = 1.5f, shineSeconds = 0.8f;
    RecallModel& model = RecallModel::Instance();
    TaskStatus status = model.TaskGetStatus();
    int day = model.GetDay();
    if (IsTodays(status)) {
        int progress = model.GetDataTask()->TaskProgress, seen = model.GetDataTask()->TaskProgressViewed;
        // Marked as seen before the first wait, so a window that goes away while the bar runs
        // won't play the same gain again. The old value is already held in seen.
        model.GetDataTask()->TaskProgressViewed = progress;
        if (seen != progress) {
            Ref<Animator> effect = GetItem<Animator>("Root/ProgressGroup");
            effect->Play("fill");
            AudioManager::PlaySound("sfx_boost_hourglass");
            Delegate<void(double)> show{this, &UIRecallTask::ShowProgress};
            co_await CountTo(seen, progress, fillSeconds, show);
            // Sets the exact end value, whatever the count showed last.
            ShowProgress(progress);
            effect->Play("shine");
            co_await Seconds(shineSeconds);
        }
    }
    // TaskGetReward is called only for a reached task. If it declines, the window is redrawn like
    // one without a reward.
    if (status == TaskStatus::Reach && model.TaskGetReward(day)) {
        co_await ShowReward(day);
    } else {
        Refresh();
        EnableMask(false);
    }
}

Routine UIRecallTask::ShowReward(int day) {
    constexpr float shakeSeconds = 0.83f;
    Row<RecallModel::Task> task = RecallModel::Instance().GetConfigTask(day);
    // A day beyond the cells has no box to shake, but its reward is still shown.
    if (auto cells = _days->Children(); size_t(day) < cells.size())
        cells[size_t(day)]->Get<Animator>("Current/Box")->Play("shank");
    AudioManager::PlaySound("sfx_recall_boxshake_big");
    co_await Seconds(shakeSeconds);
    Host().GetOrAdd<CanvasGroup>();  // stays, and keeps it out of sight
    CommonUtils::TweenAlpha(Host(), 0, TaskFadeSeconds);
    Action comeBack{this, &UIRecallTask::ComeBack};
    // When the chest doesn't open, nobody would call comeBack, and the window would stay faded out
    // with its mask on.
    if (!ListGiftBagController::Open(AsVector(task->ItemId), AsVector(task->ItemCount), ChestType::Blue, comeBack))
        ComeBack();
}

void UIRecallTask::ComeBack() {
    CommonUtils::TweenAlpha(Host(), 1, TaskFadeSeconds);
    Refresh();
    EnableMask(false);
}

void UIRecallTask::OnDayClick(Node& cell) {
    PlayClickSound();
    int day = int(cell.Index());
    TaskStatus status = RecallModel::Instance().TaskGetStatus(day);
    // Only a missed day gets the plain hint below. Days that are locked, running or reached show
    // what their box holds.
    if (status == TaskStatus::None || status == TaskStatus::Done) return;
    if (status == TaskStatus::Miss)
        return TipBoxController::ShowTip(Localized("UI_event_recall_task_bonus_tips"), cell, 0, 10);
    Row<RecallModel::Task> task = RecallModel::Instance().GetConfigTask(day);
    TipBoxItemsController::ShowTip(Localized("UI_event_recall_task_bonus", day + 1), AsVector(task->ItemId),
                                   AsVector(task->ItemCount), cell, TipBoxItemsController::TipBoxItemDir::Down,
                                   {33, 10});
}

void UIRecallTask::OnPlay() {
    PlayClickSound();
    DismissNow();
    // Inside a level the button just closes the window. Elsewhere it leads on towards starting
    // one.
    if (ClientMgr::Instance().IsInTheGame) return;
    HotelEnergyModel::Instance().ShowRefillEnergyUI();
    LevelObjWindow::TryOpen(UIWindowType::Fixed);
}

void UIRecallTask::OnBundle() {
    PlayClickSound();
    DismissNow();
    UIRecallBundle::Open();
}

void UIRecallTask::OnClose() {
    PlayCancelSound();
    Dismiss();
}
