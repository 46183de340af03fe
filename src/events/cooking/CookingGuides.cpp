// How the cooking event shows a player around: to its entrance, through the first dish, and over the board.
#include "events/common/offers/RunGuides.h"
#include "events/cooking/CookingModel.h"
#include "events/cooking/views/SmallWindows.h"
#include "events/cooking/views/UIMain.h"
#include "events/cooking/views/UIRankComMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"

namespace MarchCooking2022 {

static Activity::RunSteps Steps() { return Activity::RunSteps(Model::ConfigMgr().TutorialList); }

static GuideStep PointAt(GuideStep::Finder target, const char* tutorial, int subStep, float radius) {
    return Steps().Ask(tutorial, std::move(target)).OrAnywhere().CountsAs(subStep).Radius(radius);
}

// The finder is used twice: PointAt gets a copy for the place to point at, and the action calls it
// again when it runs, so a button that can't be found by then is passed over rather than
// dereferenced.
static GuideStep PointAtButton(GuideStep::Finder target, const char* tutorial, int subStep, float radius) {
    return PointAt(target, tutorial, subStep, radius).Does([target] {
        if (Ref<Node> button = target()) button->Get<Button>()->Clicked();
    });
}

void Model::OfferGuides() {
    // CheckGuide decides whether this popup may come, and DOGuide asks IsGuideDue once more when
    // it opens.
    Offer(Popup{.Task = MarchCookingGuide, .Opens = [this] { DOGuide(Guide1); }, .When = {this, &Model::CheckGuide}});
    Offer(Guide{.Id = Guide1,
                .Window = UINotice::Path,
                .Steps = {PointAtButton([this] { return EntranceNode(); }, "T1_1", 1, 0.45f)}});
    Offer(Guide{.Id = Guide2,
                .Steps = {PointAt(In(&UIMain::Get, &UIMain::FindFristCookbook), "T2_1", 1, 0.5f),
                          PointAtButton(In(UIMain::Path, "Cook"), "T2_2", 2, 0.55f).WithoutArrow()}});
    Offer(Guide{.Id = Guide3,
                .Steps = {PointAtButton(In(UIRankComMain::Path, "CloseButton"), "T2_3", 1, 1).WithoutArrow(),
                          Steps().Tell("T2_4").CountsAs(2)}});
}

bool Model::CheckGuide() {
    // The order of the tests matters: the entrance may be null, so it is checked before it is
    // asked whether it is active.
    Ref<Node> entrance = EntranceNode();
    return entrance && entrance->IsActive() && !HotelWorldGuideManager::Instance().IsRunning() && IsGuideDue(Guide1);
}

bool Model::IsGuideDue(HotelWorldGuideStepEnum guide) {
    return HotelWorldGuideManager::Instance().CanDoGuide(guide, 0);
}

void Model::DOGuide(HotelWorldGuideStepEnum guide) {
    // The check sits here so that callers such as OnRankChanged can ask for their guide each time;
    // one that isn't due starts nothing.
    if (IsGuideDue(guide)) StartRoutine(Activity::BeginGuideSoon(*this, guide));
}

}  // namespace MarchCooking2022
