#include "events/passes/TaskGuides.h"

#include "events/passes/TaskPass.h"
#include "events/passes/views/PassViews.h"
#include "guide/world/GuideSteps.h"

namespace Passes {

using Views::GuideTarget;

namespace {

// A step through the main window.
struct TourStop {
    const char* Tutorial;
    int SubStep;
    std::optional<GuideTarget> Target;
    float Radius = 0.5f;
    Vec2 Box = {};  // in place of the ring
};

constexpr Vec2 RewardBox{118, 150};  // with the button below it

constexpr TourStop Tour[] = {
    {"T2_1", 1, std::nullopt},
    {"T2_2", 2, GuideTarget::DailyTask, 0.55f},
    {"T2_3", 3, GuideTarget::RefreshButton, 1},
    {"T2_4", 4, GuideTarget::SeasonTask, 0.55f},
    {"T2_5", 5, GuideTarget::PassTab, 0.35f},
    {"T2_6", 6, GuideTarget::FirstFashion, 0.6f, RewardBox},
    {"T2_7", 7, GuideTarget::FirstPortrait, 0.6f, RewardBox},
    {"T2_9", 9, GuideTarget::LastFashion, 0.6f, RewardBox},
    {"T2_11", 10, GuideTarget::RankButton, 0.6f},
    {"T2_10", 11, GuideTarget::FirstCell, 0.6f, RewardBox},
};

}  // namespace

// What isn't there, such as a task in an empty slot, is only spoken of: the guide must go on.
static std::optional<HotelWorldGuideData> ShowStop(TaskPass& pass, const TourStop& stop) {
    if (!Views::IsMainOpen(pass)) return std::nullopt;
    int tip = pass.GetTutorialId(stop.Tutorial);
    auto find = [&pass, target = stop.Target] { return Views::ShowForGuide(pass, *target); };
    bool isThere = stop.Target && find(), changesTab = stop.Target == GuideTarget::PassTab;

    GuideStep step = Tip(tip);
    if (isThere) step = (changesTab ? Press : Highlight)(tip, find).Radius(stop.Radius);
    if (isThere && stop.Box.X > 0) step = std::move(step).Box(stop.Box);
    if (changesTab) step = std::move(step).Does({&pass, [&pass] { Views::ShowPassTab(pass); }});
    return std::move(step).CountsAs(stop.SubStep)();
}

Activity::Guide NoticeGuide(TaskPass& pass) {
    std::string notice = pass.Descriptor.Path("UINotice");
    GuideStep confirm =
        Press(GuideStep::Silent, In(notice, "ConfirmButton")).SpeaksOf(In(notice, "Desc")).Radius(0.45f).Rests(0.2f);
    return {.Id = pass.Descriptor.Guide(1),
            .Window = notice,
            .Steps = {std::move(confirm).Says([&pass] { return pass.GetTutorialId("T1_1"); })}};
}

Activity::Guide MainGuide(TaskPass& pass) {
    Activity::Guide guide{.Id = pass.Descriptor.Guide(2), .Window = pass.Descriptor.Path("UIMain")};
    int leftOut = 0;
    for (TourStop stop : Tour) {
        if (stop.Target == GuideTarget::RankButton && !pass.Descriptor.HasBoard()) {
            ++leftOut;
            continue;
        }
        stop.SubStep -= leftOut;
        guide.Steps.push_back([&pass, stop] { return ShowStop(pass, stop); });
    }
    return guide;
}

}  // namespace Passes
