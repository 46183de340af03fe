#include "events/nodemap/Model.h"
#include "events/nodemap/Popups.h"
#include "events/nodemap/UIMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "ui/common/BlockInput.h"

namespace EventHalloween2022 {

// What a step says comes with the tables of the run.
static GuideStep Saying(const char* tutorial, GuideStep step) {
    return std::move(step).Says(
        [tutorial] { return Tamberlo::Config::Events::FindTutorial(Model::ConfigMgr().TutorialList, tutorial); });
}

static GuideStep Show(const char* tutorial, GuideStep::Finder target) {
    return Saying(tutorial, Highlight(GuideStep::Silent, std::move(target)));
}

static GuideStep Ask(const char* tutorial, GuideStep::Finder button) {
    return Saying(tutorial, Press(GuideStep::Silent, std::move(button)));
}

static void TapFirstNode() {
    if (auto window = UIMain::Get()) window->GetFirstNode()->OnClick();
}

static void TapGoldenReward() {
    TapFirstNode();
    if (Model::Instance().GetStatus(false) == 0) UIPurchase::Open();
}

void Model::OfferGuides() {
    auto startLevel = In(&LevelObjWindow::Get, &LevelObjWindow::PlayBtnTrans);
    auto ofFirstNode = [](const char* reward) {
        return In(&UIMain::Get, [reward](UIMain& window) { return window.GetFirstNode()->Host().FindDeep(reward); });
    };
    Offer(Guide{.Id = Guide1, .Steps = {Ask("T1_1", In(UIEnterTip::Path, "StartButton")).Radius(0.45f).CountsAs(1)}});
    Offer(Guide{
        .Id = Guide2,
        .Steps = {Saying("T2_1", Tip(GuideStep::Silent)).CountsAs(1),
                  Ask("T2_2", In(UIMain::Path, "StartButton")).Radius(0.55f).HandShifted({0, 0.7f}).CountsAs(2)}});
    Offer(Guide{.Id = Guide3,
                .Steps = {Show("T3_1", startLevel).Radius(0.55f).CountsAs(3),
                          Ask("T3_2", startLevel).Radius(0.55f).CountsAs(4)}});
    Offer(Guide{.Id = Guide4,
                .Steps = {Ask("T4_1", ofFirstNode("NormalReward")).Does(&TapFirstNode).Radius(1.1f).CountsAs(1),
                          Ask("T4_2", ofFirstNode("GoldenReward")).Does(&TapGoldenReward).Radius(1.1f).CountsAs(2)}});
    Offer(Guide{.Id = Guide5, .Steps = {Show("T5_1", In(&UIPurchase::Get, &UIPurchase::GetButtonTrans)).CountsAs(3)}});
}

static bool CanBeginGuide(GuideId guide) {
    const auto& guides = HotelWorldGuideManager::Instance();
    return guides.OpenGuide && !guides.AnyMarked() && guides.CanDoGuide(guide, 0);
}

Routine Model::DoGuide(GuideId guide, Action readyAction) {
    constexpr float secondsBefore = 0.2f;
    Hold block = BlockInput();
    co_await EndOfFrame();
    if (!CanBeginGuide(guide)) co_return;
    co_await Seconds(secondsBefore);
    readyAction();
    co_await EndOfFrame();
    BeginGuide(guide);
    co_await NextFrame();  // it has begun by then
}

}  // namespace EventHalloween2022
