// The carnival's two guides: the welcome leads in, and a tour shows buildings, boxes and the grand prize.
#include "events/sevendays/views/Popups.h"
#include "events/sevendays/views/RouteNodeItem.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"

namespace SevenDaysCarnival {
namespace {

using GuideData = std::optional<HotelWorldGuideData>;

bool IsOnMainMap() { return ClientMgr::Instance().IsMapMain(); }
Ref<UICarnivalMain> Fairground() { return UICarnivalMain::Instance(); }

// A step that needs the main window open, since the tour has nothing to speak about without it.
GuideStep TourTip(int tutorialId) {
    return Tip(tutorialId).Needs([] { return bool(Fairground()); });
}

GuideData PressFirstBuilding() {
    GuideData step = Press(880203, In(&Fairground, &UICarnivalMain::FirstBuild)).Radius(0.6f).CountsAs(2).Does([] {
        // Opens the detail that the next step describes; that step closes it again.
        Fairground()->GuideOpenFirstBuildingDetail();
    })();
    // The step may come back empty, so it is checked first. The target is copied into the
    // function, which outlives this local step.
    if (step) step->PreGuide = [building = step->target] { return UICarnivalMain::Aim(building); };
    return step;
}

// When no box is left, it is only words.
GuideData ShowBox(int tutorialId, int boxIndex, int subStep) {
    Ref<RewardBoxItem> box = Fairground() ? Fairground()->GetRewardBox(boxIndex) : nullptr;
    if (!box) return TourTip(tutorialId).CountsAs(subStep)();
    auto contents = [box] { return box->TipsTransform()->Find("Content"); };
    GuideData step =
        Highlight(tutorialId, contents).Radius(0.7f).CountsAs(subStep).Does({box.Get(), &RewardBoxItem::HideTips})();
    step->PreGuide = [box] {
        // The highlight lies on the content of the box's tips, so these are shown before the step
        // begins and hidden when it is done.
        box->ShowTips(false);
        return UICarnivalMain::Aim(box->Host());
    };
    return step;
}

GuideData BackToTheCar() {
    GuideData step = TourTip(880206).CountsAs(7)();
    // Takes a second to bring the view back to the car, where the player goes on after the tour.
    if (step) step->PreGuide = [] { return Fairground()->AimCar(1.0f); };
    return step;
}

// A single step on the welcome's start button. Pressing it opens the main window, whose opening
// checks for the tour.
const Registered<WorldGuide> NAMELESS{
    {.GuideStep = GuideId::WorldGuide_SevenDaysCarnival_1,
     .Accepts = IsOnMainMap,
     .Steps = {Press(880201, In(&UIWelcomeEnterTip::Instance, &UIWelcomeEnterTip::StartBtnTransform))
                   .SpeaksOf(In(UIWelcomeEnterTip::Path, "Desc"))
                   .Radius(0.45f)
                   .CountsAs(1)}}};

// These steps are registered at startup, before any window exists. Functions in the list therefore
// look up buildings and boxes when they are called, not here. The numbers in CountsAs follow the
// order of the list from 1 to 7, while the tutorial ids do not, so a step moved or added needs its
// count adapted.
const Registered<WorldGuide> NAMELESS{
    {.GuideStep = GuideId::WorldGuide_SevenDaysCarnival_2,
     .Accepts = IsOnMainMap,
     .Steps = {TourTip(880202).CountsAs(1), PressFirstBuilding,
               TourTip(880204).SpeaksOf(In(&Fairground, &UICarnivalMain::MissionDesc)).CountsAs(3).Does([] {
                   Fairground()->GuideCloseBuildingDetail();
               }),
               [] { return ShowBox(880207, 3, 4); }, [] { return ShowBox(880208, 7, 5); },
               Highlight(880205, In(&Fairground, &UICarnivalMain::StageTransform)).Radius(0.5f).CountsAs(6),
               BackToTheCar}}};

}  // namespace
}  // namespace SevenDaysCarnival
