/*
 * Sets up the tutorials and starts them on request. OfferGuides registers five guides, with steps
 * looked up by key in TutorialList and many of them tied to nodes of the main or the bundle
 * window. DoCheckGuide then begins one while input is blocked.
 */
#include "events/common/offers/RunGuides.h"
#include "events/egghunt/Model.h"
#include "events/egghunt/UIEasterBundle.h"
#include "events/egghunt/UIMain.h"
#include "ui/common/BlockInput.h"

namespace Easter2022 {

void Model::OfferGuides() {
    const Activity::RunSteps steps(Config::Easter2022ConfigManager::Instance().TutorialList);
    auto inMain = [](const char* name) { return In(UIMain::Path, name); };
    Offer(Guide{.Id = Guide1,
                .Steps = {steps.Tell("T1_1").CountsAs(1), steps.Tell("T1_2").CountsAs(2),
                          steps.Ask("T1_3", inMain("PlayButton")).Radius(0.45f).CountsAs(3)}});
    Offer(Guide{.Id = Guide2,
                .Steps = {steps.Show("T2_1", In(&UIMain::Get, &UIMain::GuideEgg1)).Radius(1).CountsAs(1),
                          steps.Show("T2_2", In(&UIMain::Get, &UIMain::GuideEgg2)).Radius(0.5f).CountsAs(2)}});
    Offer(Guide{.Id = Guide3, .Steps = {steps.Tell("T3_1").SpeaksOf(inMain("ShowGroup")).CountsAs(1)}});
    // Waits until something has been found. Its last step opens the bundle window, which is where
    // Guide5 plays.
    Offer(Guide{
        .Id = Guide4,
        .When = [this] { return !Unclaimed().empty(); },
        .Steps = {
            steps.Show("T4_1", inMain("RewardGroup")).Radius(0.45f).CountsAs(1),
            steps.Show("T4_2", inMain("BonusBox")).Radius(1).CountsAs(2),
            steps.Ask("T4_3", inMain("GiftButton")).OrAnywhere().Does(&UIEasterBundle::Open).Radius(1).CountsAs(3)}});
    Offer(Guide{.Id = Guide5,
                .Window = UIEasterBundle::Path,
                .Steps = {steps.Ask("T5_1", In(UIEasterBundle::Path, "CloseButton")).CountsAs(1)}});
}

Routine Model::DoCheckGuide(GuideId guide) {
    constexpr float secondsAfter = 0.1f;
    // Held by a local until the coroutine ends, so input stays blocked through the short wait
    // after the start as well.
    Hold blocker = BlockInput();
    co_await Activity::BeginGuideSoon(*this, guide);
    co_await Seconds(secondsAfter);
}

}  // namespace Easter2022
