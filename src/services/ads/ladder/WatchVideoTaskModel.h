#pragma once
#include "app/core/Manager.h"
#include "config/core/GameTables.h"
#include "config/hub/AdGiftModules.h"
#include "player/wallet/ItemData.h"

// The ladder of videos: each one watched pays the next step, with a wait between them. An unfinished ladder stays as it
// is; a finished one begins anew after a rest. Times are the device's, days those of UTC.
class WatchVideoTaskModel : public Manager<WatchVideoTaskModel> {
public:
    static constexpr const char* TypeName = "WatchVideoTaskModel";
    using Ladder = Tamberlo::ConfigHub::AdTask::AdTask;

    void Init();
    bool IsInit() const { return bool(_config); }  // the player's group is known, and has a ladder
    int ConfigID() const { return _config ? _config->Id : 0; }
    Row<Ladder> CurTaskConfig() const { return _config; }

    int StepCount() const { return _config ? int(_config->RewardIDs.size()) : 0; }
    static int WatchCount();
    int CurrentStep() const;  // from 0: the next one to pay, or the last
    ItemData RewardOf(int step) const;
    bool IsSpecial(int step) const;
    Row<HotelItemConfig> GetCurrentReward() const;
    bool IsFinishALL() const { return StepCount() > 0 && WatchCount() >= StepCount(); }

    static bool IsRewardVideoReady();
    static bool IsRVUnlocked();
    int64_t GetWaitLeftSecond() const;
    bool IsRewardedVideoInCD() const { return GetWaitLeftSecond() > 0; }
    bool CanWatchAd() const { return IsRewardVideoReady() && !IsRewardedVideoInCD() && !IsFinishALL(); }
    int PayStep();  // for a video that has been watched; answers which one it was

    int GetResetLeftTime() const;  // s; -1 while there are steps left
    void TryResetTask();
    static void ResetTask();
    void RefreshRedPoint();

    static void ClearWatchVideoCD();
    void DebugFullTask();

private:
    void OnUserGroupInited();
    void Tick(float seconds);

    Row<Ladder> _config;
    float _refreshTime = 0;
};
