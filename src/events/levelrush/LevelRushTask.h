#pragma once
#include <memory>

#include "config/events/LevelRushConfig.h"
#include "engine/draw/Sprite.h"
#include "events/common/frame/OwedRewards.h"
#include "save/Save.h"

using LevelRushTaskRow = Tamberlo::Config::LevelRushTaskConfig;

// One day of the level rush: its record in the save, with the row that was drawn for it.
class LevelRushTask {
public:
    using Record = Shared<StorageLevelRushActivityData>;

    LevelRushTask(Record record, Row<LevelRushTaskRow> row) : _record(std::move(record)), _row(std::move(row)) {}

    const Row<LevelRushTaskRow>& Cfg() const { return _row; }
    int Day() const { return _record->Day; }
    int Id() const { return _record->Id; }
    int GetNum() const { return _record->GetNum; }
    int TargetNum() const { return _record->TargetNum; }
    int64_t EndTime() const { return _record->EndTime; }  // 0 until it has been the current one
    int64_t LeftTime() const;                             // milliseconds
    float Progress() const { return TargetNum() > 0 ? float(GetNum()) / float(TargetNum()) : 1; }
    bool IsGetReward() const { return _record->IsGetReward; }
    bool TimeOut() const { return _isTimeOut; }
    bool IsFull() const { return GetNum() >= TargetNum(); }
    bool CanClaim() const { return IsFull() && !IsGetReward(); }
    int AddNum() const;  // the orders that the next level marks
    SpritePtr FoodIconSprite() const;

    void SetEndTime();  // only the first time
    void CheckTimeOut();
    void AddTarget(int count);
    int LastGain() const { return _lastGain; }  // by the last level that brought any
    bool Claim();                               // quietly: whoever shows the reward announces it
    Activity::OwedReward Reward() const;
    std::string ToString() const;

private:
    size_t QuotaIndex() const;
    void OnPaid();

    Record _record;
    Row<LevelRushTaskRow> _row;
    bool _isTimeOut = false;
    int _lastGain = 0;
};

using LevelRushTaskPtr = std::shared_ptr<LevelRushTask>;  // a window may show one after its run has ended
