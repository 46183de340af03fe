#include "app/core/DebugUtil.h"
#include "events/egghunt/Model.h"
#include "events/egghunt/UIEasterBundle.h"
#include "events/egghunt/UIMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "ui/common/BlockInput.h"

namespace Easter2022 {

// What a step says comes with the tables of the run.
static GuideStep Saying(const char* tutorial, GuideStep step) {
    return std::move(step).Says([tutorial] {
        int id =
            Tamberlo::Config::Events::FindTutorial(Config::Easter2022ConfigManager::Instance().TutorialList, tutorial);
        if (id == 0) Ferrunkit::DebugUtil::Log("the tutorial of type:{0} cannot be found", tutorial);
        return id;
    });
}

static GuideStep Tell(const char* tutorial) { return Saying(tutorial, Tip(GuideStep::Silent)); }

static GuideStep Show(const char* tutorial, GuideStep::Finder target) {
    return Saying(tutorial, Highlight(GuideStep::Silent, std::move(target)));
}

static GuideStep Ask(const char* tutorial, GuideStep::Finder button) {
    return Saying(tutorial, Press(GuideStep::Silent, std::move(button)));
}

void Model::OfferGuides() {
    auto inMain = [](const char* name) { return In(UIMain::Path, name); };
    Offer(Guide{.Id = Guide1,
                .Steps = {Tell("T1_1").CountsAs(1), Tell("T1_2").CountsAs(2),
                          Ask("T1_3", inMain("PlayButton")).Radius(0.45f).CountsAs(3)}});
    Offer(Guide{.Id = Guide2,
                .Steps = {Show("T2_1", In(&UIMain::Get, &UIMain::GuideEgg1)).Radius(1).CountsAs(1),
                          Show("T2_2", In(&UIMain::Get, &UIMain::GuideEgg2)).Radius(1).CountsAs(2)}});
    Offer(Guide{.Id = Guide3, .Steps = {Tell("T3_1").CountsAs(1)}});
    Offer(Guide{.Id = Guide4,
                .When = [this] { return !Unclaimed().empty(); },
                .Steps = {Show("T4_1", inMain("RewardGroup")).Radius(0.7f).CountsAs(1),
                          Show("T4_2", inMain("BonusBox")).Radius(1).CountsAs(2),
                          Ask("T4_3", inMain("GiftButton")).OrAnywhere().Does(&UIEasterBundle::Open).CountsAs(3)}});
    Offer(Guide{.Id = Guide5,
                .Window = UIEasterBundle::Path,
                .Steps = {Ask("T5_1", In(UIEasterBundle::Path, "CloseButton")).CountsAs(1)}});
}

Routine Model::DoCheckGuide(GuideId guide) {
    constexpr float secondsBefore = 0.2f, secondsAfter = 0.1f;
    Hold blocker = BlockInput();
    if (HotelWorldGuideManager::Instance().CanDoGuide(guide, 0)) co_await Seconds(secondsBefore);
    BeginGuide(guide);
    co_await Seconds(secondsAfter);
}

}  // namespace Easter2022
