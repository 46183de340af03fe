/*
 * Draws one day of the level rush as a pot that is locked, in progress, claimed or missed, with a
 * countdown while it is in progress. SetData ties the cell to its task and starts the repeating
 * update of the time; Refresh then works out the state from the model's current day. Grow plays
 * the flower's growth and keeps Refresh out until it has put the cell into the claimed state
 * itself.
 */
#include "events/levelrush/LevelRushFoodCellController.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/tips/CommonBubbleGroup01Controller.h"
#include "player/HotelUtils.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

using DayCell = LevelRushFoodCellController;

void DayCell::SetData(LevelRushTaskPtr task) {
    constexpr float timeInterval = 0.25f;  // so that no second is skipped
    _task = std::move(task);
    const LevelRushTaskRow& row = *Cfg();
    Host().Get<Label>("Lock/DayText")->SetText(Localized("UI_event_LevelRush_taskorder", Day() + 1));
    Host().Get<Label>("UnlockFinish/NameText")->SetText(Localized(row.FlowerName));
    _tip = CommonBubbleGroup01Controller::MakeTip(
        Localized("UI_event_LevelRush_taskbonus"), {row.TaskBonus.begin(), row.TaskBonus.end()},
        {row.BonusNum.begin(), row.BonusNum.end()}, *Host().Find("BubblePoint"));
    _tip->Host().SetActive(false);

    CommonUtils::AddClickListener(Host().Get<Button>("Lock"), {this, &DayCell::OnClickLock});
    for (const char* box : {"Lock/RewardBox", "UnlockDoing/RewardBox"}) {
        CommonUtils::AddClickListener(Host().Get<Button>(box), {this, &DayCell::OnClickReward});
    }
    Tween::Repeat(timeInterval, timeInterval, {this, &DayCell::ShowTime});
    Refresh();
}

void DayCell::Refresh() {
    // The task is already claimed when the flower starts to grow, so a refresh then would jump to
    // the finished flower and cut the growth short.
    if (!_isGrowing) Show(StatusOn(LevelRushActivityModel::Instance().CurDay()));
}

// With day 2 as the current one, day 3 is locked and day 1 is finished or unfinished by its claim.
// Day 2 is in progress until it is claimed or its time runs out.
DayCell::eTaskStatus DayCell::StatusOn(int currentDay) const {
    if (Day() > currentDay) return eTaskStatus::Lock;
    if (_task->IsGetReward()) return eTaskStatus::Finish;
    return Day() == currentDay && !_task->TimeOut() ? eTaskStatus::Doing : eTaskStatus::UnFinish;
}

void DayCell::Show(eTaskStatus status) {
    Host().Find("Lock")->SetActive(status == eTaskStatus::Lock);
    Host().Find("UnlockDoing")->SetActive(status == eTaskStatus::Doing);
    Host().Find("UnlockFinish")->SetActive(status == eTaskStatus::Finish);
    Host().Find("UnlockUnFinish")->SetActive(status == eTaskStatus::UnFinish);
    PlayFlower(status == eTaskStatus::Finish ? "idle_flower" : "idle_empty", true);
    // Follows the switching of the nodes, since ShowTime acts only if the node in progress is
    // active. Without it the label would keep its old text until the next repeat.
    ShowTime();
}

// The flower's name stands for a time that hasn't begun, or doesn't matter any more.
void DayCell::ShowTime() {
    Ref<Node> doing = Host().Find("UnlockDoing");
    if (!doing->IsActive()) return;
    // A full task counts as having no time left, so its label turns to the flower's name.
    // Otherwise 90000 milliseconds are formatted as 90 seconds.
    int64_t left = _task->IsFull() ? 0 : _task->LeftTime();
    doing->Get<Label>("TimeText")
        ->SetText(left > 0 ? HotelUtils::GetFormatTimeString(left / 1000) : Localized(Cfg()->FlowerName));
}

Routine DayCell::Grow() {
    constexpr float growSeconds = 2.5f;
    _isGrowing = true;
    Host().Find("IconImage/LevelRush_Flower_appear")->SetActive(true);
    PlayFlower("grow", false);
    AudioManager::PlaySound("sfx_ui_LevelRush_growing");
    co_await Seconds(growSeconds);
    _isGrowing = false;
    // Sets the state directly rather than through Refresh, so the result doesn't depend on what
    // day the model has reached by now.
    Show(eTaskStatus::Finish);
}

void DayCell::PlayFlower(const std::string& animation, bool loop) {
    Host().Get<FigureGraphic>("IconImage/Flower")->Play(animation, loop);
}

void DayCell::OnClickLock() {
    PlayClickSound();
    Host().Get<Animator>("Lock/LockImage")->Play("LockImage_appear");
}

void DayCell::OnClickReward() {
    PlayClickSound();
    _tip->Show();
}
