#include "events/activemission/Guides.h"

#include "events/activemission/Model.h"
#include "events/activemission/UIMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "ui/common/BlockInput.h"
#include "ui/window/UIRoot.h"

namespace ActiveMission {

static constexpr GuideId MainGuide = GuideId::WorldGuide_ActiveMission_2;
static constexpr float HoleRadius = 0.45f;

static const Registered<WorldGuide> NAMELESS{
    {.GuideStep = MainGuide,
     .Steps = {Highlight(840202, In(&UIMain::Get, &UIMain::SubGroup)).WithoutRing().Radius(HoleRadius),
               Highlight(840203, In(&UIMain::Get, &UIMain::MainGroup)).WithoutRing().Radius(HoleRadius),
               Highlight(840204, In(&UIMain::Get, &UIMain::PlayNextLevelBtn)).Radius(HoleRadius)}}};

bool IsGuideDue() {
    const HotelWorldGuideManager& guides = HotelWorldGuideManager::Instance();
    return Model::Instance().IsRunning() && !guides.IsRunning() && guides.CanDoGuide(MainGuide, 0);
}

Routine PlayGuide() {
    constexpr float settleSeconds = 0.2f;
    Hold mask = BlockInput();
    co_await Seconds(settleSeconds);
    co_await EndOfFrame();
    mask.Release();
    HotelWorldGuideManager::Instance().CheckGuide(MainGuide, 0);
    co_await Frames(2);  // it begins at the end of a frame
    co_await Until([] { return !HotelWorldGuideManager::Instance().HasMark(MainGuide); });
}

}  // namespace ActiveMission
