// What the game adds to the tasks.
#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "events/passes/engine/BattleTaskModel.h"
#include "level/run/HotelLevelCollection.h"
#include "player/HotelUtils.h"

using Ferrunkit::DebugUtil;

namespace BattleTask {

// --- Levels ---------------------------------------------------------------------------------------------------------

void BattleTaskModel::OnLevelStart(const BaseEvent& event) {
    _curLevelId = HotelUtils::IsPassLevel(_openLevel) ? event.Get<int>(0) : NoLevel;
}

void BattleTaskModel::OnLevelEnd(int levelId, bool won) {
    using Fact = LevelMetaData::DataType;
    if (levelId != _curLevelId) return;
    _curLevelId = NoLevel;
    const LevelMetaData& facts = HotelLevelCollection::Instance().metaData;
    CountLevel(facts);
    if (!won) return;
    CountGift(TargetTypeLevelGift::LG1, facts.GetData(Fact::LevelGift1));
    CountGift(TargetTypeLevelGift::LG2, facts.GetData(Fact::LevelGift2));
    CountGift(TargetTypeLevelGift::LG3, facts.GetData(Fact::LevelGift3));
}

void BattleTaskModel::OnLevelQuit() {
    if (std::exchange(_curLevelId, NoLevel) != NoLevel) CountLevel(HotelLevelCollection::Instance().metaData);
}

static int AmountIn(const LevelMetaData& facts, const BTTarget& target) {
    try {
        return facts.CalExpression(target.Condition) ? facts.GetData(target.Type2).value_or(0) : 0;
    } catch (const ExpressionError& error) {
        DebugUtil::LogError("the condition of the task target {0}: {1}", target.Id, error.what());
        return 0;
    }
}

void BattleTaskModel::CountLevel(const LevelMetaData& facts) {
    Count(TargetType::LevelData, [&](const BTTarget& target) { return AmountIn(facts, target); });
}

void BattleTaskModel::CountGift(TargetTypeLevelGift gift, int count) {
    if (count < 1) return;
    std::string name = Format("LG{0}", int(gift));
    DebugUtil::Log("OnLevelGiftChanged:{0}, {1}", name, count);
    Count(TargetType::LevelGift, [&](const BTTarget& target) {
        if (target.Type2 != name) return 0;
        DebugUtil::Log("Add TaskValue LevelGift:{0}", count);
        return count;
    });
}

// --- All else -------------------------------------------------------------------------------------------------------

void BattleTaskModel::OnLevelGiftChanged(const BaseEvent& event) {
    CountGift(event.Get<TargetTypeLevelGift>(0), event.Get<int>(1));
}

void BattleTaskModel::OnDiamondChanged(const BaseEvent& event) {
    int spent = -event.Get<int>(1);
    if (spent > 0) Count(TargetType::CostDiamonds, [=](const BTTarget&) { return spent; });
}

void BattleTaskModel::OnUpgrade() {
    Count(TargetType::UpgradeTimes, [](const BTTarget&) { return 1; });
}

void BattleTaskModel::Count(TargetType kind, const Amount& amountFor) {
    if (!IsActivityActive()) return;
    for (const Task& task : LiveTasks()) {
        Row<BTTarget> target = GetConfigTaskTarget(GetConfigTask(task->Id)->TargetId);
        if (target && target->Type1 == ToString(kind)) AddTargetValue(*task, amountFor(*target));
    }
    CommonEvent::DispatchEvent(EventEnum::BattleTaskOnProgressChanged, this);
}

void BattleTaskModel::AddTargetValue(StorageBattleTaskData& task, int amount) {
    if (amount == 0 || GetTaskStatus(task.Id, true) != TaskStatus::Doing) return;
    task.CurValue += std::min(amount, GetTaskValueTarget(task.Id) - task.CurValue);
}

std::string BattleTaskModel::Debug_AddProgress(const std::string& arg) {
    if (!IsActivityActive()) return "cannot add task progress: activity is not available";
    auto amount = ToNumber<int>(arg);
    if (!amount) return "bad arg";
    for (const Task& task : LiveTasks()) AddTargetValue(*task, *amount);
    CommonEvent::DispatchEvent(EventEnum::BattleTaskOnProgressChanged, this);
    return "ok";
}

}  // namespace BattleTask
