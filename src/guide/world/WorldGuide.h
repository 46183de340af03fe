#pragma once
#include <optional>
#include <vector>

#include "app/core/Registered.h"
#include "guide/world/HotelWorldGuideData.h"

// What the number means that a guide is offered. All but None want it to be the guide's own.
enum class HotelWorldCondition { None, ArrivedLevel, PassMap, UnlockDecoNode };

// Makes a step when it is due; none while its window isn't open.
using MakeStep = std::function<std::optional<HotelWorldGuideData>()>;

// A guide outside of levels. A feature adds its own from its own file, with the steps of GuideSteps.h:
//   static const Registered<WorldGuide> NAMELESS{{.GuideStep = Garden_1, .Steps = {Tip(7301), Press(Hud, 7302, ...)}}};
struct WorldGuide {
    HotelWorldGuideStepEnum GuideStep = HotelWorldGuideStepEnum::None;
    HotelWorldCondition Condition = HotelWorldCondition::None;
    int Value = 0;
    std::function<bool()> Accepts = nullptr;  // a rule of its own, besides
    std::vector<MakeStep> Steps;
    std::function<void()> AfterEnd = nullptr;  // after its last step
    void (*AfterBreakOff)() = nullptr;         // undoes what a later step would have undone
};

// Leads through the steps of one guide. How far it has got isn't saved: after a new start it begins again.
class BaseHotelWorldGuide : public Object {
public:
    explicit BaseHotelWorldGuide(WorldGuide row) : _row(std::move(row)) {}

    HotelWorldGuideStepEnum GuideStep() const { return _row.GuideStep; }
    bool CanWork(int value) const;
    void CheckGuide(int value);
    void CheckContinue();
    void DoGuide(bool isAtOnce = false);  // its next step
    void ShowAgain(HotelWorldGuideData step);
    void Dispose();  // breaks it off

    static void DirectStartGame();  // into the current level, without the window before it

private:
    void EndGuide();

    WorldGuide _row;
    size_t _idx = 0;
    RoutineHandle _coming;  // a step that waits for its moment
};
