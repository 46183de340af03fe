#pragma once
#include <cstdint>

#include "config/core/FacilityTables.h"
#include "engine/core/Object.h"
#include "save/records/StorageMaps.h"

class HotelUpgradeModel;

// How far one facility is upgraded, and the delivery of its next level. Times are seconds of the device.
class HotelUpgradeItem : public Object {
public:
    HotelUpgradeItem(HotelUpgradeModel& model, Shared<StorageMapUpgradeItem> storage);

    int Id() const { return _storage->Id; }
    int Level() const { return _storage->Level; }
    int MaxLevel() const { return _maxLevel; }
    bool IsMax() const { return Level() == _maxLevel; }
    // The row of its level, which prices the step to the next. None when the table lacks it: then it can't be upgraded.
    const Row<HotelUpgradeConfig>& Config() const { return _config; }

    bool CanUpgrade() const;
    bool IsCoinEnough() const;
    void StartUpgrade();                // pays, when it can
    void UpgradeNow(int newLevel = 0);  // 0: the next one. A running delivery ends

    // --- The delivery -----------------------------------------------------------------------------------------------
    bool IsUpgrading() const { return Lasttime() != 0; }
    int64_t Lasttime() const { return _storage->Lasttime; }  // when it began, earlier by each speed-up
    int64_t RemainingTime() const;                           // 0 when it is due, or none runs
    bool IsDue() const;
    void AfterWatchVideo();
    void OnUnlockAcceleratePack(int64_t paidAt);                 // halves the time that was left then
    int WatchRvTimes() const { return _storage->WatchRvTimes; }  // since the last level was passed
    void ResetWatchRVTimes() { _storage->WatchRvTimes = 0; }

    bool PlaydAnim() const { return _storage->IsPlayAnim; }  // the last one was shown to the player
    void SetPlayedAnim(bool isShown);                        // never while the next one runs

    void DEBUG_timeover();
    void DEBUG_CleanLevel();

private:
    void SetLevel(int level, bool isGain);
    int64_t DeliverySeconds() const;
    void Hasten(int64_t seconds);

    HotelUpgradeModel& _model;
    Shared<StorageMapUpgradeItem> _storage;
    Row<HotelUpgradeConfig> _config;
    int _maxLevel = 0;
};
