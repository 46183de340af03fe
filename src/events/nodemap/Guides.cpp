/*
 * Describes the event's five guides as steps that point at buttons and rewards in its windows, and
 * starts one on request. The steps take their texts and settings from the TutorialList of the
 * config. Where a step acts for the player, it uses the same calls as a tap on the first node.
 */
#include "events/common/offers/RunGuides.h"
#include "events/nodemap/Model.h"
#include "events/nodemap/Popups.h"
#include "events/nodemap/UIMain.h"
#include "meta/levelstart/LevelObjWindow.h"

namespace EventHalloween2022 {

static void TapFirstNode() {
    if (auto window = UIMain::Get()) window->GetFirstNode()->OnClick();
}

static void TapGoldenReward() {
    TapFirstNode();
    // The tap claims what is open or shows a tip. Without the pass the offer opens on top, and
    // that is the window Guide5 speaks about.
    if (Model::Instance().GetStatus(false) == 0) UIPurchase::Open();
}

void Model::OfferGuides() {
    const Activity::RunSteps steps(ConfigMgr().TutorialList);
    auto startLevel = In(&LevelObjWindow::Get, &LevelObjWindow::PlayBtnTrans);
    // The node is looked up through the open window by a function the step keeps. It holds only
    // the pointer to the name, so the name has to be a literal.
    auto ofFirstNode = [](const char* reward) {
        return In(&UIMain::Get, [reward](UIMain& window) { return window.GetFirstNode()->Host().FindDeep(reward); });
    };
    Offer(Guide{.Id = Guide1,
                .Window = UIEnterTip::Path,
                .Steps = {steps.Ask("T1_1", In(UIEnterTip::Path, "StartButton"))
                              .SpeaksOf(In(UIEnterTip::Path, "Desc"))
                              .Radius(0.45f)
                              .CountsAs(1)}});
    Offer(Guide{.Id = Guide2,
                .Steps = {steps.Tell("T2_1").CountsAs(1),
                          steps.Ask("T2_2", In(UIMain::Path, "StartButton")).Radius(0.55f).CountsAs(2)}});
    // The counted steps run on from Guide2, which ends at 2; Guide4 starts again at 1 and Guide5
    // continues it with 3.
    Offer(Guide{.Id = Guide3,
                .Steps = {steps.Show("T3_1", startLevel).Radius(0.55f).CountsAs(3),
                          steps.Ask("T3_2", startLevel).Radius(0.55f).CountsAs(4)}});
    Offer(Guide{
        .Id = Guide4,
        .Steps = {steps.Ask("T4_1", ofFirstNode("NormalReward")).Does(&TapFirstNode).Radius(1.1f).CountsAs(1),
                  steps.Ask("T4_2", ofFirstNode("GoldenReward")).Does(&TapGoldenReward).Radius(1.1f).CountsAs(2)}});
    Offer(Guide{.Id = Guide5,
                .Steps = {steps.Show("T5_1", In(&UIPurchase::Get, &UIPurchase::GetButtonTrans)).CountsAs(3)}});
}

Routine Model::DoGuide(GuideId guide, Action readyAction) {
    return Activity::BeginGuideSoon(*this, guide, std::move(readyAction));
}

}  // namespace EventHalloween2022
