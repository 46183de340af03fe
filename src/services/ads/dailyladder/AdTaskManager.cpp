/*
 * Runs a daily ladder of rewarded videos on a saved record of steps watched, end of the wait and
 * last reset. Init tries the tables at once and again on each config update until they are there;
 * from then on Tick looks for the daily reset and keeps the red point. Watch starts a video, its
 * answer goes through OnWatch to PayStep, and HOTEL_ADSTASK_FINISH_ONE tells the rest of the game.
 * The saved count is also the index of the next step, so whatever belongs to that step has to be
 * read before the count goes up.
 */
#include "services/ads/dailyladder/AdTaskManager.h"

#include <algorithm>

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "level/ClientMgr.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "ui/redpoints/RedPointCenter.h"

namespace AdTaskV2 {

using Ferrunkit::DebugUtil;
using Ferrunkit::Utils::TotalSeconds;
using Tamberlo::ConfigHub::CacheOperate;
using Tamberlo::ConfigHub::AdTaskV2::AdTaskV2ConfigManager;

static const Registered<StartStep> NAMELESS{{AdTaskManager::TypeName, [] { AdTaskManager::Instance().Init(); }}};

// Null when the table has no rows, so callers have to check before they use the row.
template <class T>
static Row<T> FirstRow(CacheOperate pin = CacheOperate::None) {
    auto rows = AdTaskV2ConfigManager::Instance().GetConfig<T>(pin);
    return rows.empty() ? nullptr : rows.front();
}

StorageAdTaskV2& AdTaskManager::Storage() { return Save::Hotel().AdTaskDataV2; }

void AdTaskManager::Init() {
    // Cleared first so that a second Init doesn't listen twice.
    _listening.Clear();
    _listening.Add(EventEnum::OnConfigHubUpdated, {this, &AdTaskManager::InitData});
    InitData();
}

void AdTaskManager::InitData() {
    if (_isInit) return;
    StorageAdTaskV2& record = Storage();
    if (record.AdsTaskResetTime == 0) {
        record.AdsTaskResetTime = TotalSeconds();
        record.AdsTaskCount = 0;
        record.AdsTaskCDFinishTime = 0;
    }
    auto base = FirstRow<Tamberlo::ConfigHub::AdTaskV2::Base>();
    _config = FirstRow<AdTask>(CacheOperate::UseCache);
    // The listening stays in place on this way out, so the next config update tries again.
    if (!base || !_config) return DebugUtil::LogError("配置错误，广告任务初始化失败");

    _resetOffset = base->ResetTime;
    // Comes after _resetOffset and _config are set: the time of the reset needs the first, and a
    // reset that follows a change of group reads the second.
    CheckReset();
    if (!InCD()) record.AdsTaskCDFinishTime = 0;
    ClientMgr::Instance().AddTick({this, &AdTaskManager::Tick});
    _isInit = true;
    CommonEvent::DispatchEvent(EventEnum::HOTEL_ADSTASK_INIT_DONE);
    _listening.Clear();
}

void AdTaskManager::Dispose() {
    // With _isInit down, a later Init reads the tables and adds the tick again.
    _isInit = false;
    ClientMgr::Instance().RemoveTick({this, &AdTaskManager::Tick});
    _listening.Clear();
}

void AdTaskManager::Tick(float seconds) {
    if (!_isInit) return;
    _sinceRedPoint += seconds;
    if (_sinceRedPoint >= 1) {
        _sinceRedPoint = 0;
        RefreshRedPoint();
    }
    CheckReset();
}

void AdTaskManager::RefreshRedPoint() {
    using Tamberlo::RedPointKeys::RedPointType_AdTaskV2;
    auto& points = Tamberlo::RedPointCenter::Instance();
    // Nobody has asked for a video here, so analytics don't hear each second that there is none.
    bool isLit = _isInit && !IsFinishALL() && !InCD() && AdLogicManager::Instance().ShouldShowRV(AdPlaceId, false);
    // Only a change goes on from here, so HOTEL_ADSTASK_NEW is sent once when the point lights up
    // and not every second.
    if (isLit == (points.Get(RedPointType_AdTaskV2) > 0)) return;
    if (isLit) CommonEvent::DispatchEvent(EventEnum::HOTEL_ADSTASK_NEW);
    points.Set(RedPointType_AdTaskV2, isLit);
}

// --- Steps ----------------------------------------------------------------------------------------------------------

static int EntryOf(const List<int>& list, int step) { return size_t(step) < list.size() ? list[size_t(step)] : 0; }

int AdTaskManager::Count() { return Storage().AdsTaskCount; }
// Kept within the ladder at both ends. With 7 steps, a count of 0 gives 0, 3 gives 2, and 9 gives
// 6.
int AdTaskManager::Idx() const { return std::max(std::min(Count(), StepCount()) - 1, 0); }
bool AdTaskManager::IsSpecial(int step) const { return _isInit && EntryOf(_config->IsSpecialReward, step) == 1; }
// Count() is the index of the next step: after 2 videos this is the third entry. A list that is
// too short gives 0, so no wait.
int AdTaskManager::WaitTime() const { return _isInit ? EntryOf(_config->WaitTime, Count()) : 0; }
int AdTaskManager::CDNeedTime() { return int(Storage().AdsTaskCDFinishTime - TotalSeconds()); }
bool AdTaskManager::CanWatch() { return AdLogicManager::Instance().ShouldShowRV(AdPlaceId, true); }

// Item and number are paired by their place in two lists. Beyond the end of a list its part is 0,
// and PayStep takes an item of 0 as an error.
ItemData AdTaskManager::RewardOf(int step) const {
    if (!_isInit) return {};
    return {EntryOf(_config->RewardIDs, step), EntryOf(_config->RewardNums, step)};
}

bool AdTaskManager::BigReward() const {
    if (!_isInit) DebugUtil::Log("未初始化");
    return IsSpecial(Count());
}

static bool Refuse(const char* why) {
    DebugUtil::Log("{0}", why);
    return false;
}

// The refusals come in order and the first one that applies is logged. True means that a video has
// started, not that it was watched.
bool AdTaskManager::Watch() {
    if (!_isInit) return Refuse("未初始化");
    if (IsFinishALL()) return Refuse("已经完成所有任务");
    if (!CanWatch()) return Refuse("广告没准备好");
    if (InCD()) return Refuse("CD中");
    auto answer = [this](bool watched, const std::string&) { OnWatch(watched); };
    return AdLogicManager::Instance().TryShowRewardedVideo(AdPlaceId, {this, answer});
}

void AdTaskManager::OnWatch(bool watched) {
    // Read before PayStep raises the count, or the event would name the reward of the following
    // step.
    ItemData reward = RewardOf(Count());
    if (watched) PayStep(reward);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_ADSTASK_FINISH_ONE, watched, reward.Id, reward.Count);
}

void AdTaskManager::PayStep(ItemData reward) {
    using std::to_string;
    // A step without an item is logged but still counted, so a bad row can't hold the player on
    // the same step.
    if (reward.Id == 0) {
        DebugUtil::LogError("Error: RewardID is 0");
    } else {
        ItemChangeReasonArgs reason{ItemChangeReason::Ads, "AdTask", to_string(reward.Id), to_string(reward.Count)};
        HotelItemModel::Instance().AddItem(reward.Id, reward.Count, reason, false);
    }
    StorageAdTaskV2& record = Storage();
    // The wait is that of the step just watched, so it is worked out before the count goes up on
    // the next line.
    record.AdsTaskCDFinishTime = TotalSeconds() + WaitTime();
    record.AdsTaskCount = Count() + 1;
    record.AdsTaskFinishTime = TotalSeconds();
    ZovuzAD::SendGameEvent("GAME_EVENT_ADTASK_WATCH", to_string(ConfigID()), to_string(Count()));
}

// --- Beginning anew -------------------------------------------------------------------------------------------------

int AdTaskManager::NextResetTime() const {
    constexpr int64_t day = 86'400;
    // Whole days are cut from the last reset. For a reset at 200,000 s and an offset of 3,600, day
    // 2 gives 3 * 86,400 + 3,600 = 262,800; at 260,000 that leaves 2,800 s.
    return int((Storage().AdsTaskResetTime / day + 1) * day + _resetOffset - TotalSeconds());
}

void AdTaskManager::CheckReset() {
    // However many days the player was away, one reset is enough, since it moves AdsTaskResetTime
    // to now.
    if (NextResetTime() <= 0) Reset();
}

void AdTaskManager::Reset() {
    StorageAdTaskV2& record = Storage();
    record.AdsTaskCount = 0;
    record.AdsTaskResetTime = TotalSeconds();
    record.AdsTaskCDFinishTime = 0;
    // Comes last, so a ladder that is switched here starts with a count of 0.
    if (AdTaskV2ConfigManager::Instance().IsGroupIdChanged()) FollowUserGroup();
}

void AdTaskManager::FollowUserGroup() {
    constexpr int64_t wait = 259'199'000;  // ms: three days, less a second so that the third reset isn't missed
    StorageAdTaskV2& record = Storage();
    int64_t now = Ferrunkit::Utils::GetTimeStamp();
    // 0 means that no wait is running. The first reset that finds another group only sets the end
    // of the wait and keeps the ladder.
    if (record.AdsTaskCacheCD == 0) {
        record.AdsTaskCacheCD = now + wait;
        return DebugUtil::Log("重置广告任务1:AdsTaskCacheCD({0})", now + wait);
    }
    // Looked at on resets alone. If the wait began at one reset, those 86,400 s and 172,800 s
    // later are too early, and the one at 259,200 s passes by a second.
    if (now < record.AdsTaskCacheCD) return;
    record.AdsTaskCacheCD = 0;
    // The only read with UpdateCache; InitData asks with UseCache. If no row comes back, the old
    // ladder stays, so _config is never emptied here.
    if (auto ladder = FirstRow<AdTask>(CacheOperate::UpdateCache)) _config = ladder;
    DebugUtil::Log("重置广告任务2, Id:{0}", _config->Id);
}

// --- For developers -------------------------------------------------------------------------------------------------

static void PrintList(const char* title, const List<int>& values) {
    std::string line;
    for (int value : values) line += Format("{0},", value);
    DebugUtil::Log("{0}\n{1}", title, line);
}

void AdTaskManager::DEBUG_Print() const {
    DebugUtil::Log("Initialised\n{0}", _isInit);
    // The lists below are read through _config, which may be null until the tables have been read.
    if (!_isInit) return;
    PrintList("Rewards", _config->RewardIDs);
    PrintList("Counts", _config->RewardNums);
    PrintList("Waits", _config->WaitTime);
    PrintList("Big rewards", _config->IsSpecialReward);
    DebugUtil::Log("Watched\n{0}", Count());
    DebugUtil::Log("End of the wait\n{0}", InCD() ? std::to_string(Storage().AdsTaskCDFinishTime) : "no wait");
    DebugUtil::Log("All done\n{0}", IsFinishALL());
    DebugUtil::Log("Next reset\n{0}", Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", NextResetTime()));
}

}  // namespace AdTaskV2
