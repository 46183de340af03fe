/*
 * Defines the two guides of the daily missions, one for the notice and one for the main window,
 * and plays them. A window asks IsGuideDue first and then runs PlayGuide, which returns when the
 * guide's mark is gone.
 */
#include "events/activemission/Guides.h"

#include "events/activemission/Model.h"
#include "events/activemission/UIMain.h"
#include "events/activemission/UINotice.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "ui/common/BlockInput.h"
#include "ui/window/UIRoot.h"

namespace ActiveMission {

static constexpr float HoleRadius = 0.45f;

static const Registered<WorldGuide> NAMELESS{
    {.GuideStep = NoticeGuide,
     .Steps = {
         Press(840201, In(&UINotice::Get, &UINotice::BtOk)).SpeaksOf(In(UINotice::Path, "Desc")).Radius(HoleRadius)}}};

static const Registered<WorldGuide> NAMELESS{
    {.GuideStep = MainGuide,
     .Steps = {Highlight(840202, In(&UIMain::Get, &UIMain::SubGroup)).WithoutRing().Radius(HoleRadius),
               Highlight(840203, In(&UIMain::Get, &UIMain::MainGroup)).WithoutRing().Radius(HoleRadius),
               Highlight(840204, In(&UIMain::Get, &UIMain::PlayNextLevelBtn)).Radius(HoleRadius)}}};

bool IsGuideDue(HotelWorldGuideStepEnum guide) {
    const HotelWorldGuideManager& guides = HotelWorldGuideManager::Instance();
    // Only one guide runs at a time, and none while there is no main mission to explain.
    return Model::Instance().IsRunning() && !guides.IsRunning() && guides.CanDoGuide(guide, 0);
}

Routine PlayGuide(HotelWorldGuideStepEnum guide, Ref<Node> window) {
    constexpr float settleSeconds = 0.2f;
    Hold mask = BlockInput();
    co_await Seconds(settleSeconds);
    co_await EndOfFrame();
    // Input must be free again before the guide starts, since the notice's guide waits for a
    // press.
    mask.Release();
    HotelWorldGuideManager::Instance().CheckGuide(guide, 0, window);
    // Without these frames the wait below could find no mark yet and end at once.
    co_await Frames(2);  // it begins at the end of a frame
    co_await Until([guide] { return !HotelWorldGuideManager::Instance().HasMark(guide); });
}

}  // namespace ActiveMission
