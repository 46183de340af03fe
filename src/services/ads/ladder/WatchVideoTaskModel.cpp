/*
 * Decides which video step is paid next, how long the player waits for it and when a finished
 * ladder starts over. The ladder's config is read once the user group is known, and until then the
 * model counts as not initialised. Progress lives in the saved record: a count of paid steps and
 * two times in milliseconds, from which the current step, the wait and the reset are worked out on
 * each call. PayStep moves the count on, and TryResetTask sets it back to zero.
 */
#include "services/ads/ladder/WatchVideoTaskModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "level/ClientMgr.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/groups/UserGroupModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"

using Ferrunkit::DebugUtil;

static const Registered<StartStep> NAMELESS{{"WatchVideoTaskModel", [] { WatchVideoTaskModel::Instance().Init(); }}};

static StorageAdTask& LadderRecord() { return Save::Hotel().AdTaskData; }

static Row<WatchVideoTaskModel::Ladder> GetAdTaskConfig() {
    using namespace Tamberlo::ConfigHub::AdTask;
    auto& module = AdTaskConfigManager::Instance();
    auto mappings = module.GetConfig<Mapping>();
    // The first mapping row names the ladder's group; with no mapping at all, group 1 is used.
    auto ladder = module.GetConfig<AdTask>().First(&AdTask::GroupId, mappings.empty() ? 1 : mappings[0]->AdTask);
    if (!ladder) DebugUtil::LogError("adTaskAll || adTask 数量错误，请检查 AdTask 配置表和 Mapping 配置表");
    return ladder;
}

void WatchVideoTaskModel::Init() {
    ClientMgr::Instance().AddTick({this, &WatchVideoTaskModel::Tick});
    EventDispatcher::Instance().ListenOnce(EventEnum::USER_GROUP_INIT_FINISHED,
                                           {this, &WatchVideoTaskModel::OnUserGroupInited});
}

void WatchVideoTaskModel::OnUserGroupInited() {
    if (IsInit()) return;
    _config = GetAdTaskConfig();
    if (!_config) return DebugUtil::LogError("配置错误，广告任务初始化失败");
    // Runs before the event goes out, so listeners find a record that has been started and, where
    // due, reset.
    TryResetTask();
    CommonEvent::DispatchEvent(EventEnum::HOTEL_ADSTASK_INIT_DONE);
}

void WatchVideoTaskModel::Tick(float seconds) {
    if (!IsInit()) return;
    _refreshTime += seconds;
    if (_refreshTime < 1) return;
    _refreshTime = 0;
    RefreshRedPoint();
}

void WatchVideoTaskModel::RefreshRedPoint() {
    using Tamberlo::RedPointKeys::RedPointType_AdTask;
    auto& points = Tamberlo::RedPointCenter::Instance();
    bool isLit = IsInit() && IsRVUnlocked() && CanWatchAd();
    // Acting only on a change keeps the once-a-second check from sending the event again and
    // again; it goes out when the point turns from dark to lit.
    if (isLit == (points.Get(RedPointType_AdTask) > 0)) return;
    if (isLit) CommonEvent::DispatchEvent(EventEnum::HOTEL_ADSTASK_NEW);
    points.Set(RedPointType_AdTask, isLit);
}

// --- Steps ----------------------------------------------------------------------------------------------------------

static int EntryOf(const List<int>& list, int step) { return size_t(step) < list.size() ? list[size_t(step)] : 0; }

int WatchVideoTaskModel::WatchCount() { return LadderRecord().WatchCnt; }
// Held between 0 and the last step, so a finished ladder still answers its last step and an empty
// one answers 0.
int WatchVideoTaskModel::CurrentStep() const { return std::max(std::min(WatchCount(), StepCount() - 1), 0); }
bool WatchVideoTaskModel::IsSpecial(int step) const { return EntryOf(_config->IsSpecialReward, step) == 1; }
bool WatchVideoTaskModel::IsRewardVideoReady() { return AdLogicManager::IsRewardVideoReady(); }
bool WatchVideoTaskModel::IsRVUnlocked() { return AdLogicManager::Instance().IsRVUnlocked(); }

ItemData WatchVideoTaskModel::RewardOf(int step) const {
    return {EntryOf(_config->RewardIDs, step), EntryOf(_config->RewardNums, step)};
}

Row<HotelItemConfig> WatchVideoTaskModel::GetCurrentReward() const {
    return _config ? HotelItemModel::GetItemConfigByID(RewardOf(CurrentStep()).Id) : nullptr;
}

int64_t WatchVideoTaskModel::GetWaitLeftSecond() const {
    int64_t lastWatched = LadderRecord().LastWatchAdTime / 1000;
    if (!_config || _config->WaitTime.empty() || lastWatched < 1 || WatchCount() < 1) return 0;
    // The number of videos watched is the index, and the last entry serves for all counts past the
    // end. With waits of 0, 60 and 120, the first video is followed by 60 s and the fifth by 120
    // s.
    int wait = EntryOf(_config->WaitTime, std::min(WatchCount(), int(_config->WaitTime.size()) - 1));
    return wait > 0 ? std::max<int64_t>(lastWatched + wait - Ferrunkit::Utils::TotalSeconds(), 0) : 0;
}

int WatchVideoTaskModel::PayStep() {
    // The step is taken before the count goes up, since CurrentStep follows the saved count. The
    // count stops at the number of steps.
    int step = CurrentStep(), count = std::min(WatchCount() + 1, StepCount());
    ItemData reward = RewardOf(step);
    HotelItemModel::Instance().AddItem(reward.Id, reward.Count, ItemChangeReason::Ads);
    LadderRecord().WatchCnt = count;
    LadderRecord().LastWatchAdTime = CommonUtils::GetUtcNow();
    ZovuzAD::SendGameEvent("GAME_EVENT_ADTASK_WATCH", std::to_string(UserGroupModel::GetAdsPredictUserGroup()),
                           std::to_string(count));
    return step;
}

// --- Beginning anew -------------------------------------------------------------------------------------------------

// Never on the day on which it began. From the next day on: two hours after the last video, or with the day after it.
int WatchVideoTaskModel::GetResetLeftTime() const {
    constexpr int64_t day = 86'400, afterMidnight = 5, rest = 2 * 60 * 60;
    const StorageAdTask& record = LadderRecord();
    // A record that was never started is due at once.
    if (record.TaskUserClass == 0) return 0;
    if (WatchCount() < StepCount()) return -1;

    // Five seconds into the next day: 100,000 lies in day 1, so the answer is 2 * 86,400 + 5 =
    // 172,805.
    auto dayAfter = [](int64_t seconds) { return (seconds / day + 1) * day + afterMidnight; };
    int64_t now = CommonUtils::GetUtcNow() / 1000, lastWatched = record.LastWatchAdTime / 1000;
    bool beganToday = Ferrunkit::Utils::IsSameDay(now, record.LastResetTime / 1000);
    // If the last video was at 23:00 on a later day than the start, the rest would end at 01:00,
    // but 00:00:05 comes first, so the ladder is due 3,605 s after that video.
    int64_t due = beganToday ? dayAfter(now) : std::min(lastWatched + rest, dayAfter(lastWatched));
    return int(std::max<int64_t>(due - now, 0));
}

void WatchVideoTaskModel::TryResetTask() {
    // The check for a finished ladder is needed, because an unfinished one answers -1, which would
    // also pass as "no time left".
    if (LadderRecord().TaskUserClass == 0 || (IsFinishALL() && GetResetLeftTime() <= 0)) ResetTask();
}

void WatchVideoTaskModel::ResetTask() {
    StorageAdTask& record = LadderRecord();
    // Marks the record as started; while this is 0, each TryResetTask would wipe the progress.
    record.TaskUserClass = 1;
    record.WatchCnt = 0;
    record.LastResetTime = CommonUtils::GetUtcNow();
    DebugUtil::Log("重置广告任务");
}

// GetWaitLeftSecond takes a time of 0 as "no video yet" and answers no wait.
void WatchVideoTaskModel::ClearWatchVideoCD() { LadderRecord().LastWatchAdTime = 0; }

// Finishes the ladder without paying its steps, and stamps the time so that the rest is counted
// from now.
void WatchVideoTaskModel::DebugFullTask() {
    LadderRecord().WatchCnt = StepCount();
    LadderRecord().LastWatchAdTime = CommonUtils::GetUtcNow();
}
