/*
 * Draws one task card and answers its buttons. The card keeps little more than a task id and the
 * status it drew last: the values come from the task model, and UpdateStatus turns on the one face
 * that fits and fills it. Bus events for this id either redraw the card at once or turn it over,
 * with the redraw between the two animations. The panel that owns the cards calls OnUpdate for the
 * timers and PlayAnimation for the changes.
 */
#include "events/passes/views/tasks/BTCellTask.h"

#include "app/buses/EventEnum.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"
#include "events/passes/views/tasks/BTWinRefresh.h"
#include "services/ads/AdLogicManager.h"
#include "ui/common/BlockInput.h"

namespace BattleTask {

// Cards stand this far apart: slot 0 is at x 0, slot 2 at 768.
constexpr float CellStep = 384;

void BTCellTask::OnCreate() {
    auto type = _tasks->GetConfigTaskType(_tasks->GetTaskType(_taskId));
    if (_taskId != NoTask && !type->Bg.empty()) {
        Host().Get<Image>("Root/BG")->SetSprite(BattlePass::ThemeSprite(_tasks->Atlas(), type->Bg));
    }
    Host().Get<Image>("Root/Doing/Count/Icon")->SetSprite(_model->GetExpIcon());
    OnTap("Root/Doing/Refresh", {this, &BTCellTask::OnClickRefresh});
    OnTap("Root/Wait/BuyGolden", {this, &BTCellTask::OnClickBuyGolden});
    Host().Get<Button>("Root/Wait/AdSkip")->Clicked.Add({this, &BTCellTask::OnClickAdvert});
    Listen(EventEnum::BattleTaskOnTaskRefresh, {this, &BTCellTask::OnTaskRefresh});
    Listen(EventEnum::BattleTaskOnStatusChanged, {this, &BTCellTask::OnStatusChanged});
    Hear(EventEnum::BattlePassOnStatusChanged, {this, &BTCellTask::UpdateBPState});
    Hear(EventEnum::BattlePassOnPurchaseSuccess, {this, &BTCellTask::UpdateBPState});
}

// OnCreate only wires the card; it is drawn here, so one that took a new task or missed a status
// while hidden catches up when it is shown.
void BTCellTask::OnEnable() { UpdateStatus(); }

// --- Looks ----------------------------------------------------------------------------------------------------------

void BTCellTask::UpdateStatus() {
    // In the order of TaskStatus from value 1 on: i 0 is Empty, i 3 is Doing, tested as
    // TaskStatus(4). A change of order in the enum must be made here too.
    constexpr const char* faces[] = {"Empty", "Locked", "Wait", "Doing", "Expire", "End"};
    _status = _tasks->GetTaskStatus(_taskId, _skipEndStatus);
    for (int i = 0; i < int(std::size(faces)); ++i) {
        Part("Root").Find(faces[i])->SetActive(TaskStatus(i + 1) == _status);
    }
    if (_status == TaskStatus::Locked) Write("Root/Locked/Desc", _tasks->GetTaskLockedString(_taskId));
    if (_status == TaskStatus::Doing) ShowDoing();
    UpdateBPState();
    UpdateTime();
}

void BTCellTask::ShowDoing() {
    Part("Root/Doing/Timer").SetActive(_tasks->GetTaskTimeLeft(_taskId) >= 0);
    RefreshButton()->SetActive(_tasks->CanRefreshDaily(_taskId));
    Write("Root/Doing/Desc", _tasks->GetTaskDesc(_taskId));
    Write("Root/Doing/Count", "x" + std::to_string(_tasks->GetTaskExp(_taskId)));
    // The same value from which PlayAnimation starts its tween, so the bar doesn't jump when an
    // Update plays.
    SetProgress(float(_tasks->GetTaskValue(_taskId, true)));
}

void BTCellTask::SetProgress(float value) {
    int target = _tasks->GetTaskValueTarget(_taskId);
    // A target of 0 divides by 1 instead. With 3 of 4 the slider stands at 0.75.
    Host().Get<Slider>("Root/Doing/Progress")->SetValue(value / float(std::max(target, 1)));
    Write("Root/Doing/Progress/Text", std::to_string(int(value)) + "/" + std::to_string(target));
}

void BTCellTask::UpdateTime() {
    if (_status == TaskStatus::Wait) Write("Root/Wait/Timer/Text", _tasks->GetTaskUnlockTime(_taskId));
    if (_status == TaskStatus::Doing) Write("Root/Doing/Timer/Text", _tasks->GetTaskTimeLeftString(_taskId));
}

void BTCellTask::UpdateBPState() {
    // Both buttons belong to the Wait face, so the other statuses have nothing to set.
    // UpdateStatus has to store _status before it calls this.
    if (_status != TaskStatus::Wait) return;
    bool sellsGolden = _tasks->GetConfigTaskType(_tasks->GetTaskType(_taskId))->BuyGolden == 1;
    Part("Root/Wait/BuyGolden").SetActive(sellsGolden && !_model->IsGolden());
    Part("Root/Wait/AdSkip").SetActive(OffersVideo(_tasks->GetUnlockAdPlaceId()) && _tasks->CanUnlockDaily(_taskId));
}

void BTCellTask::OnUpdate() {
    _tasks->GetTaskStatus(_taskId, _skipEndStatus);  // a change comes back over the bus
    UpdateTime();
}

void BTCellTask::SkipEndStatus(bool skip) {
    _skipEndStatus = skip;
    UpdateStatus();
}

// --- Changes --------------------------------------------------------------------------------------------------------

void BTCellTask::PlayAnimation(TaskUpdate change, float seconds) {
    switch (change) {
        case TaskUpdate::Shown:
            // A hidden card doesn't turn, since OnEnable draws it later. The panel and a bus event
            // can both ask for a turn, so one that runs isn't started again.
            if (IsActive() && !_turning.Running()) _turning = StartRoutine(TurnOver());
            break;
        case TaskUpdate::Update:
            Tween::Change(this, float(_tasks->GetTaskValue(_taskId, true)), float(_tasks->GetTaskValue(_taskId, false)),
                          seconds, [this](float value) { SetProgress(value); })
                .SetEase(Ease::OutCirc);
            break;
        case TaskUpdate::Remove:
        // The card only fades from view here; its row destroys it later, in UpdateSnapshot.
        case TaskUpdate::Expire: GetComponent<Animator>()->Play("disappear"); break;
        case TaskUpdate::Create: break;
    }
}

// The face changes 0.4 seconds in, after the card has left and before it comes back. The whole
// turn takes 0.9 seconds, which fits in the one second the panel waits after a Shown.
Routine BTCellTask::TurnOver() {
    constexpr float leaveSeconds = 0.4f, comeSeconds = 0.5f;
    Hold block = BlockInput();
    _tasks->UpdateSnapshotStatus(_taskId);
    GetComponent<Animator>()->Play("disappear");
    co_await Seconds(leaveSeconds);
    UpdateStatus();
    GetComponent<Animator>()->Play("appear");
    co_await Seconds(comeSeconds);
}

void BTCellTask::FlyExp(float seconds) {
    // BPComExp reads these by position and type, so the fourth has to stay a float: 0.f, not 0.
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnExpFly, _model.Get(),
                               Part("Root/Doing/Count/Icon").Position().Flat(), seconds, 0.f,
                               _tasks->GetTaskExp(_taskId));
}

void BTCellTask::SetPos(int position) { Host().SetAnchoredPosition({CellStep * float(position), 0}); }

void BTCellTask::MoveTo(int slot, float seconds) {
    Tween::MoveAnchored(Host(), {CellStep * float(slot), 0}, seconds).SetEase(Ease::OutCirc);
}

// An advert may end while the card is hidden: it takes its new task all the same.
void BTCellTask::OnTaskRefresh(const BaseEvent& event) {
    if (!_tasks->HasRaised(event) || event.Get<int>(1) != _taskId) return;
    // The id changes before the animation, so that the redraw within the turn reads the new task.
    _taskId = event.Get<int>(2);
    PlayAnimation(TaskUpdate::Shown, 0);
}

void BTCellTask::OnStatusChanged(const BaseEvent& event) {
    if (!IsActive() || !_tasks->HasRaised(event) || event.Get<int>(1) != _taskId) return;
    auto from = event.Get<TaskStatus>(2), to = event.Get<TaskStatus>(3);
    // Leaving Locked, or going from Wait to Doing, turns the card. Other changes, such as Doing to
    // Expire, redraw it at once.
    bool opens = from == TaskStatus::Locked || (from == TaskStatus::Wait && to == TaskStatus::Doing);
    if (opens) return PlayAnimation(TaskUpdate::Shown, 0);
    UpdateStatus();
}

// --- Buttons --------------------------------------------------------------------------------------------------------

void BTCellTask::OnClickBuyGolden() {
    if (!_tasks->IsActivityActive()) return BattlePass::ShowOverTip(Part("Root/Wait/BuyGolden"));
    BattlePass::BPWinPurchase::Open(*_model);
}

void BTCellTask::OnClickRefresh() {
    if (!_tasks->IsActivityActive()) return BattlePass::ShowOverTip(*RefreshButton());
    if (_tasks->CanRefreshDaily(_taskId)) BTWinRefresh::Open(*_tasks, _taskId);
}

void BTCellTask::OnClickAdvert() {
    auto placement = eAdReward(_tasks->GetUnlockAdPlaceId());
    if (!AdLogicManager::Instance().ShouldShowRV(placement, true)) return;
    Ref<Node> button = Part("Root/Wait/AdSkip");
    button->SetActive(false);
    // Holds the button, the model and the id instead of the card, because the answer comes later
    // and the card may have another id by then. Both refs are tested before use, and an advert
    // that wasn't watched brings the button back.
    auto answer = [button, tasks = _tasks, id = _taskId](bool watched, const std::string&) {
        if (watched && tasks) tasks->UnlockDaily(id);
        if (!watched && button) button->SetActive(true);
    };
    AdLogicManager::Instance().TryShowRewardedVideo(placement, answer);
}

}  // namespace BattleTask
