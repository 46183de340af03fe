#pragma once
#include "app/buses/EventDispatcher.h"
#include "app/core/Manager.h"
#include "config/hub/AdGiftModules.h"
#include "config/hub/AdPlacements.h"
#include "player/wallet/ItemData.h"

struct StorageAdTaskV2;

namespace AdTaskV2 {

// The daily ladder of videos: each one pays the next step and is followed by a wait. Finished or not, it begins anew at
// a fixed time of the day. A player who is moved to another group keeps the old ladder for three more days. All times
// are the device's.
class AdTaskManager : public Manager<AdTaskManager> {
public:
    static constexpr const char* TypeName = "AdTaskV2.AdTaskManager";
    static constexpr eAdReward AdPlaceId = eAdReward::AdTask;
    using AdTask = Tamberlo::ConfigHub::AdTaskV2::AdTask;

    void Init();
    void Dispose();
    bool IsInit() const { return _isInit; }
    Row<AdTask> Config() const { return _config; }
    int ConfigID() const { return _isInit ? _config->Id : 0; }
    static StorageAdTaskV2& Storage();

    int StepCount() const { return _config ? int(_config->RewardIDs.size()) : 0; }
    static int Count();  // watched today
    int Idx() const;     // the last step that was watched, from 0
    bool IsFinishALL() const { return _config && Count() >= StepCount(); }
    ItemData RewardOf(int step) const;
    bool IsSpecial(int step) const;
    bool BigReward() const;  // the next one is
    int WaitTime() const;    // s after the next one

    static int CDNeedTime();  // s; negative once it is over
    static bool InCD() { return CDNeedTime() > 0; }
    static bool CanWatch();  // a video is to be had
    // False when none has started. Its end is told by HOTEL_ADSTASK_FINISH_ONE: whether it was watched, item, count.
    bool Watch();

    int NextResetTime() const;  // s from now
    void Reset();
    void RefreshRedPoint();
    void DEBUG_Print() const;

private:
    void InitData();
    Listening _listening;  // until there are tables
    void Tick(float seconds);
    void OnWatch(bool watched);
    void PayStep(ItemData reward);
    void CheckReset();
    void FollowUserGroup();

    Row<AdTask> _config;
    int _resetOffset = 0;  // s after 00:00 UTC
    bool _isInit = false;
    float _sinceRedPoint = 0;
};

}  // namespace AdTaskV2
