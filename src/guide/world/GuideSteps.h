#pragma once
#include "guide/world/WorldGuide.h"

class UIMainGroupController;
enum class HomeSlot;
namespace TaskSystem {
struct TaskEntity;
}

using GuideId = HotelWorldGuideStepEnum;
using GuideWhen = HotelWorldCondition;

// Writes down a step of a guide. There are three kinds:
//   Tip(301)                                      words over the dark screen, until a tap anywhere
//   Highlight(6303, In(&Journal, &Journal::Stars))  the same, with a ring around something
//   Press(303, In(&Hud, &Hud::UpgradeBtn))        a hand on a button; a tap there clicks it, or does what Does says
// The number is a row of the table "tutorial".
class GuideStep {
public:
    using Finder = std::function<Ref<Node>()>;  // none: the step has to wait
    static constexpr int Silent = -1;

    GuideStep(HotelWorldGuideData data, Finder find) : _data(std::move(data)), _find(std::move(find)) {}
    std::optional<HotelWorldGuideData> operator()() const;

    GuideStep Does(Action action) && { return Set(_data.callbackInside, std::move(action)); }
    GuideStep Then(Action action) && { return Set(_after, std::move(action)); }        // after that
    GuideStep Prepares(Action action) && { return Set(_prepare, std::move(action)); }  // when it has been made
    GuideStep Needs(std::function<bool()> holds) && { return Set(_needs, std::move(holds)); }
    GuideStep Says(std::function<int()> tip) && { return Set(_tip, std::move(tip)); }  // a number from later tables
    GuideStep SpeaksOf(Finder what) &&;                                                // the words leave it free, too
    GuideStep SpeaksOf(std::function<Rect()> partOfScreen) &&;
    GuideStep WaitsForWindow() && { return Set(_data.waitNextUI, true); }
    GuideStep OrAnywhere() && { return Set(_data.canTouchAnywhere2FinishCurrentSubStep, true); }
    GuideStep NotForced() && { return Set(_data.forceGuide, false); }
    GuideStep LeftOutIf(std::function<bool()> needless) && { return Set(_needless, std::move(needless)); }
    GuideStep CountsAs(int subStep) && { return Set(_data.subStep, subStep); }

    GuideStep Rests(float seconds) &&;  // before anything is shown or can be clicked
    GuideStep After(float seconds) && { return Set(_data.DelaySetTarget, seconds); }
    GuideStep Radius(float ofLongerSide) && { return Set(_data.radiusScale, ofLongerSide); }
    GuideStep Box(Vec2 size) && {  // in place of the ring
        _data.rectMask = true;
        _data.hasCircle = false;
        return Set(_data.rectSize, size);
    }
    GuideStep Wider(float by) && { return Set(_data.radiusOffset, by); }
    GuideStep Shifted(Vec2 by) && { return Set(_data.HoleMarginPos, by); }
    GuideStep HandShifted(Vec2 by) && {  // in units of the world
        _data.arrowOffsetX = by.X;
        return Set(_data.arrowOffsetY, by.Y);
    }
    GuideStep WithoutRing() && { return Set(_data.hasCircle, false); }
    GuideStep WithoutArrow() && { return Set(_data.showArrow, false); }
    GuideStep FromLeft() && { return Set(_data.arrowPointFromLeft2Right, true); }

private:
    template <class T>
    GuideStep Set(T& field, T value) {
        field = std::move(value);
        return std::move(*this);
    }

    HotelWorldGuideData _data;
    Finder _find;
    std::function<bool()> _needs, _needless;
    std::function<int()> _tip;
    Action _prepare, _after;
};

GuideStep Tip(int tutorialId);
GuideStep Highlight(int tutorialId, GuideStep::Finder target);
GuideStep Press(int tutorialId, GuideStep::Finder target);

// A part of a window that is open: by a member or a function of the window, or by its name.
template <class Window, class Part>
GuideStep::Finder In(Ref<Window> (*open)(), Part part) {
    return [=]() -> Ref<Node> { return open() ? Ref<Node>(std::invoke(part, *open())) : nullptr; };
}
GuideStep::Finder In(std::string windowPath, std::string name);

// --- What many guides share -----------------------------------------------------------------------------------------
GuideStep::Finder AtHome(Ref<Node> (UIMainGroupController::*button)() const);
GuideStep::Finder AtHome(HomeSlot button);  // as long as it is shown
GuideStep PressPlayAtHome(int tutorialId);  // opens the window before the level

// A task of home's queue: the guide that leads to a new place by that button.
TaskSystem::TaskEntity WayTask(const char* name, GuideId guide, HomeSlot button);
