// The carnival's guide shows the first building, and what its task brings.
#include "events/sevendays/views/RouteNodeItem.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"

namespace SevenDaysCarnival {
namespace {

using GuideData = std::optional<HotelWorldGuideData>;

bool IsOnMainMap() { return ClientMgr::Instance().IsMapMain(); }
Ref<UICarnivalMain> Fairground() { return UICarnivalMain::Instance(); }

GuideData PressFirstBuilding() {
    GuideData step = Press(880203, In(&Fairground, &UICarnivalMain::FirstBuild)).Radius(0.6f).CountsAs(2).Does([] {
        Fairground()->GuideOpenFirstBuildingDetail();
    })();
    if (step) step->PreGuide = [building = step->target] { return UICarnivalMain::Aim(building); };
    return step;
}

void EndTour() {
    Fairground()->GuideCloseBuildingDetail();
    Fairground()->StartRoutine(Fairground()->AimCar(1.0f));
}

const Registered<WorldGuide> NAMELESS{
    {.GuideStep = GuideId::WorldGuide_SevenDaysCarnival_2,
     .Accepts = IsOnMainMap,
     .Steps = {
         PressFirstBuilding,
         Highlight(880204, In(&Fairground, &UICarnivalMain::MissionDesc)).Radius(0.6f).CountsAs(3).Does(&EndTour)}}};

}  // namespace
}  // namespace SevenDaysCarnival
