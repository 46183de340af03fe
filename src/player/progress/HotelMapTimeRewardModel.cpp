/*
 * Runs the idle rewards of a world's hotels. A reward unlocks when its level is arrived at, counts
 * down from a start time kept in the save, and can be claimed at 0, which starts the next wait.
 * The model builds an entry for each map and hands ticks and passed levels on to them; the entries
 * call its CheckRed when a wait ends or a reward is taken. Start times are in milliseconds,
 * remaining times in seconds.
 */
#include "player/progress/HotelMapTimeRewardModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/world/WorldConfigModel.h"
#include "player/HotelUtils.h"
#include "player/Whereabouts.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/redpoints/RedPointCenter.h"

// --- One hotel's ----------------------------------------------------------------------------------------------------

HotelMapTimeReward::HotelMapTimeReward(HotelMapTimeRewardModel& model, Row<Maps> config, Shared<StorageMap> storage)
    : _model(model),
      _config(std::move(config)),
      _storage(std::move(storage)),
      _isLock(!HotelUtils::IsArrivedLevel(_config->IdleUnlockLevel)) {
    // A locked hotel leaves _timeRemaining at 0, so IsTimeOn is true for it: ask IsLock as well.
    if (_isLock) return;
    // A start time of 0 means that no wait has begun. Such a hotel gets a full wait here, unlike
    // one that CheckLock unlocks.
    if (BeginTime() == 0) Begin();
    _timeRemaining = SecondsLeft();
}

static int64_t SecondsLeftOf(const HotelMapTimeReward::Maps& config, int64_t begin) {
    // Part of a second doesn't count: with a duration of 3600 and a start 600500 ms ago, 3000 are
    // left. An overdue wait stays at 0.
    return std::max<int64_t>(0, config.IdleDuration - (Ferrunkit::Utils::GetTimeStamp() - begin) / 1000);
}

int64_t HotelMapTimeReward::SecondsLeft() const { return SecondsLeftOf(*_config, BeginTime()); }

bool HotelMapTimeReward::IsThere(int mapId) {
    auto config = WorldConfigModel::GetConfigMap(mapId);
    if (!config || !HotelUtils::IsArrivedLevel(config->IdleUnlockLevel)) return false;
    int64_t begin = HotelMapModel::Instance().GetStorageByMapID(mapId)->BeginTime;
    // Without the first test, a wait that never began would count from time 0 and seem long over.
    return begin > 0 && SecondsLeftOf(*config, begin) == 0;
}

std::string HotelMapTimeReward::TimeRemainingFormat() const {
    return Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", _timeRemaining);
}

void HotelMapTimeReward::Begin() {
    _storage->BeginTime = Ferrunkit::Utils::GetTimeStamp();
    _timeRemaining = NeedTime();
}

// The first reward needn't be waited for.
void HotelMapTimeReward::CheckLock() {
    if (!_isLock || !HotelUtils::IsArrivedLevel(_config->IdleUnlockLevel)) return;
    _isLock = false;
    CommonEvent::DispatchEvent(EventEnum::HOTEL_MAPTIMEREWARD_UNLOCK, MapID());
    Begin();
    Ferrunkit::DebugUtil::Log("MapTimeReward Unlock {0}", MapID());
    // Moves the start back by the whole wait and 1 ms: for 600 seconds that is 600001 ms, which
    // leaves 0. _timeRemaining still holds the full wait from Begin, so the next Tick sees it drop
    // to 0 and calls CheckRed. The cast keeps long waits from overflowing an int.
    _storage->BeginTime = BeginTime() - int64_t(NeedTime()) * 1000 - 1;
}

void HotelMapTimeReward::Tick() {
    // A finished wait is skipped until Begin sets a new one, so CheckRed runs once at the end of a
    // wait and not at each tick.
    if (_isLock || IsTimeOn()) return;
    _timeRemaining = SecondsLeft();
    if (IsTimeOn()) _model.CheckRed();
}

void HotelMapTimeReward::GetReward() {
    HotelItemModel::Instance().AddItem(RewardID(), RewardCount(), ItemChangeReason::MapPorduce);
    Begin();
    _model.CheckRed();
}

// --- A world's ------------------------------------------------------------------------------------------------------

HotelMapTimeRewardModel::HotelMapTimeRewardModel(int worldId) {
    for (auto& map : WorldConfigModel::GetConfigMapsByWorld(worldId)) {
        // Built in place in a std::map, whose entries don't move, so pointers from
        // GetMapTimeRewardByMapID hold for as long as the model does.
        _rewards.try_emplace(map->MapId, *this, map, HotelMapModel::Instance().GetStorageByMapID(map->MapId));
    }
    Whereabouts::Instance().AddTick({this, &HotelMapTimeRewardModel::Tick});  // which ends with this
    EventDispatcher::Instance().AddEventListener(EventEnum::HOTEL_LEVEL_PASS,
                                                 {this, &HotelMapTimeRewardModel::OnLevelPass});
    // A wait may have ended before this was built, and Tick passes over those.
    CheckRed();
}

std::shared_ptr<HotelMapTimeRewardModel> HotelMapTimeRewardModel::Of(int mapId) {
    const auto& built = Whereabouts::Instance().MapTimeRewardModel;
    if (built && built->GetMapTimeRewardByMapID(mapId)) return built;
    auto config = WorldConfigModel::GetConfigMap(mapId);
    return config ? std::make_shared<HotelMapTimeRewardModel>(config->WorldId) : nullptr;
}

HotelMapTimeReward* HotelMapTimeRewardModel::GetMapTimeRewardByMapID(int mapId) {
    auto found = _rewards.find(mapId);
    return found == _rewards.end() ? nullptr : &found->second;
}

// The point tells of the built hotel's world.
void HotelMapTimeRewardModel::CheckRed() const {
    const auto& built = Whereabouts::Instance().MapTimeRewardModel;
    // While a hotel is built, a model made for one asker must not overwrite the point.
    if (built && built.get() != this) return;
    auto isReady = [](auto& entry) { return !entry.second.IsLock() && entry.second.IsTimeOn(); };
    Tamberlo::RedPointCenter::Instance().Set("mapreward", std::ranges::any_of(_rewards, isReady));
}

void HotelMapTimeRewardModel::DebugClearCD() {
    for (auto& [mapId, reward] : _rewards) {
        if (!reward.IsLock()) reward.DebugClearCD();
    }
}

void HotelMapTimeRewardModel::Tick() {
    for (auto& [mapId, reward] : _rewards) reward.Tick();
}

void HotelMapTimeRewardModel::OnLevelPass() {
    for (auto& [mapId, reward] : _rewards) reward.CheckLock();
}
