#pragma once
#include "engine/core/Object.h"
#include "level/facilities/TimedService.h"

class HotelBaseComponent;
class OssaController;

enum class eStageStatus { None, Starting, InShowTime, NoShowTime };

// What happens on a stage: its set comes alive for a while, and a dancer and a singer take turns from show to show.
class StageShow {
public:
    // What differs between stages.
    struct Cast {
        const char* SetPath;   // below the look of a level, beside "Dancer" and "Singer"
        int FirstSetNumber;    // N in the set's "LeveN_Idle" and "LeveN_Loop" at level 0
        const char* Dance;     // the dancer's animation
        const char* NoDancer;  // logged, with the level, when a look has none
    };

    explicit StageShow(Cast cast);
    StageShow(const StageShow&) = delete;

    void Bind(const HotelBaseComponent& stage);  // to the figures and the length of a show at its present level
    void Reset() { _service.Reset(); }
    void Prepare() { _service.Prepare(); }
    void Begin() { _service.Serve(ShowTimeDuration); }
    void Advance(float dt) { _service.Advance(dt); }

    eStageStatus Status() const { return eStageStatus(_service.Now()); }
    bool IsOn() const { return _service.IsServing(); }
    bool IsBusy() const { return _service.IsBusy(); }
    float RemainShowTimeDuration() const { return _service.Remaining(); }

    float ShowTimeDuration = 0;
    bool IsDancerShowNext = true;
    Ref<OssaController> stageOssaController, dancerOssaController, singerOssaController;  // each may be missing

private:
    void OnStatusChange();
    void StartDisplay();
    void StopDisplay();
    void LoopSet(const char* mood) const;

    Cast _cast;
    TimedService _service;
    int _level = 0;
};
