/*
 * Carries one day's task from its deadline through collecting to payment. SetEndTime stamps the
 * deadline, AddTarget counts what a level brought, and Claim pays a full task once. Numbers,
 * deadline and claim are written to the save's record, while the timeout flag and the last gain
 * live only in this object. Changes that others must see go out as events.
 */
#include "events/levelrush/LevelRushTask.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/data/Format.h"
#include "events/common/frame/Utils.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/HotelUtils.h"

int64_t LevelRushTask::LeftTime() const { return EndTime() - LevelRushActivityModel::ServerTime(); }

SpritePtr LevelRushTask::FoodIconSprite() const { return LevelRushActivityModel::GetSprite(_row->MaterialIcon); }

// A stored index past the end falls back to 0, and so does a negative one, which becomes huge as
// size_t. The row needs at least one value, since AddNum reads at the result unchecked.
size_t LevelRushTask::QuotaIndex() const {
    auto index = size_t(_record->NumIdx.Get());
    return index < _row->CollectionValueInLevel.size() ? index : 0;
}

int LevelRushTask::AddNum() const { return _row->CollectionValueInLevel[QuotaIndex()]; }

void LevelRushTask::SetEndTime() {
    int64_t duration = _row->TaskDuration * int64_t(Activity::Utils::Second);
    if (EndTime() == 0) {
        _record->EndTime = LevelRushActivityModel::ServerTime() + duration;
        Ferrunkit::DebugUtil::Log("LevelRush 设置活动结束时间 Day {0}", Day());
    }
    // Also runs for a deadline stored earlier, so a task loaded after its end is marked at once.
    CheckTimeOut();
}

void LevelRushTask::CheckTimeOut() {
    // The flag lets the event out once per object. A deadline of 0 means the task hasn't started
    // and can't time out.
    if (_isTimeOut || EndTime() <= 0 || LeftTime() > 0) return;
    _isTimeOut = true;
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_TASKTIMEOUT, Day());
}

void LevelRushTask::AddTarget(int count) {
    // Only what still fits is counted: at 8 of 10, a count of 5 gains 2.
    _lastGain = std::min(count, TargetNum() - GetNum());
    _record->GetNum = GetNum() + _lastGain;
    // Moves to the next quota and wraps round: with three values the index goes 0, 1, 2, 0.
    _record->NumIdx = int((QuotaIndex() + 1) % _row->CollectionValueInLevel.size());
    if (!IsFull()) return;
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
    Ferrunkit::DebugUtil::Log("LevelRush可领奖");
}

Activity::OwedReward LevelRushTask::Reward() const {
    return {.Id = std::to_string(Day()),
            .Items = Rewards::Of(_row->TaskBonus, _row->BonusNum),
            .Reason = {ItemChangeReason::ActivityReward, LevelRushActivityModel::Instance().ActivityId()},
            .Chest = ChestType::Purple,
            .Settle = [task = *this]() mutable { task.OnPaid(); }};
}

bool LevelRushTask::Claim() {
    if (!CanClaim()) return false;
    Activity::OwedReward reward = Reward();
    Rewards::Grant(reward.Items, reward.Reason);
    OnPaid();
    return true;
}

void LevelRushTask::OnPaid() {
    auto& model = LevelRushActivityModel::Instance();
    // Set before the event goes out, so that listeners find the task claimed and CanClaim false.
    _record->IsGetReward = true;
    model.Report(Activity::OpsAction::Reward, {std::to_string(Day()), std::to_string(Id())});
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
    if (model.Mode() == Activity::ActivityMode::CustomMode) model.SetManualEnd(true);  // a chain's run is one task
}

std::string LevelRushTask::ToString() const {
    std::string line = Format("Day[{0}] Id[{1}] {2}/{3} isClaim[{4}] EndTime[{5}]", Day(), Id(), GetNum(), TargetNum(),
                              IsGetReward(), EndTime());
    if (LeftTime() > 0) line += "     [" + HotelUtils::GetFormatTimeString(LeftTime() / 1000) + "]";
    return line;
}
