#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "config/world/WorldTables.h"
#include "engine/core/Object.h"
#include "save/records/StorageMaps.h"

class HotelMapTimeRewardModel;

// What a hotel earns by itself: there to be claimed each time a wait is over. Waiting longer brings no more.
class HotelMapTimeReward {
public:
    using Maps = Tamberlo::ConfigHub::World::Maps;
    HotelMapTimeReward(HotelMapTimeRewardModel& model, Row<Maps> config, Shared<StorageMap> storage);

    static bool IsThere(int mapId);  // to be collected, as the save has it: also while no hotel is built

    int MapID() const { return _config->MapId; }
    int RewardID() const { return _config->IdleItem; }
    int RewardCount() const { return _config->IdleItemNum; }
    int NeedTime() const { return _config->IdleDuration; }     // seconds
    int64_t BeginTime() const { return _storage->BeginTime; }  // milliseconds of the device

    bool IsLock() const { return _isLock; }
    int64_t TimeRemaining() const { return _timeRemaining; }  // seconds
    std::string TimeRemainingFormat() const;
    bool IsTimeOn() const { return _timeRemaining == 0; }

    void GetReward();       // whoever calls it has asked IsLock and IsTimeOn
    void DebugClearCD() {}  // the wait can't be cut short

private:
    friend class HotelMapTimeRewardModel;
    void Begin();
    void CheckLock();
    void Tick();
    int64_t SecondsLeft() const;

    HotelMapTimeRewardModel& _model;
    Row<Maps> _config;
    Shared<StorageMap> _storage;
    bool _isLock;
    int64_t _timeRemaining = 0;
};

// The idle rewards of the hotels of a world. It ticks and listens for as long as it is there.
class HotelMapTimeRewardModel : public Object {
public:
    explicit HotelMapTimeRewardModel(int worldId);
    // The one with this hotel's: that of the built hotel's world, or one for the asker alone. None for an unknown
    // hotel.
    static std::shared_ptr<HotelMapTimeRewardModel> Of(int mapId);

    HotelMapTimeReward* GetMapTimeRewardByMapID(int mapId);
    void CheckRed() const;
    void DebugClearCD();

private:
    void Tick();
    void OnLevelPass();

    std::map<int, HotelMapTimeReward> _rewards;
};
