#pragma once
#include "engine/motion/Tween.h"
#include "guide/level/HotelGGConfigManager.h"
#include "guide/overlay/HotelGuideMask.h"

class HotelGameGuideManager;
class HotelLevelCollection;

// A step, and the point of the overlays' canvas at which it points.
struct HotelStepData {
    Row<HotelGGStep> step;
    Vec2 uiCenterPos;
};

// Runs one step of a level's guide: shows it, does what it does to the level, and knows when it is over.
class HotelGameGuideStepExecutor : public Object {
public:
    HotelGameGuideStepExecutor(Row<HotelGGStep> step, HotelGameGuideManager& manager);
    static bool CanEverFinish(const HotelGGStep& step);

    void OnStepBegan();
    void FollowTarget();
    void OnGameEvent(HotelGGEventTypeEnum type, int paramId);
    void OnTouchMaskEvent(HotelGGTouchMaskEnum result);
    bool IsFinished() const;
    void OnStepEnded() const;

    const Row<HotelGGStep> StepInfo;
    bool IsStepFinished = false;  // by a touch or an event

private:
    float Elapsed() const;
    Vec2 HoleCenter() const;
    bool AsksForTap() const;
    void Speak() const;
    void RunAction(HotelGGStepActionTypeEnum action, const std::string& parameter);  // StepActions.cpp

    HotelGameGuideManager& _manager;
    float _startTimestamp = 0;
    float _secondsInVain = 0;
    bool _wasTapped = false;
};

// Where in the world the thing is that a step points at; none while it isn't there (StepTargets.cpp).
std::optional<Vec3> FindStepTarget(const HotelGGStep& step, const HotelLevelCollection& level);
void PressStepButton(const HotelGGStep& step);  // that of the level's display at which it points, if any

// The parts of "1,2.5" as numbers; none for one that is no number.
std::vector<std::optional<float>> ReadStepNumbers(std::string_view text);
