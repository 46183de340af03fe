#include "events/passes/TaskGuides.h"

#include "events/passes/TaskPass.h"
#include "events/passes/views/PassViews.h"
#include "guide/world/GuideSteps.h"
#include "ui/common/CommonUtils.h"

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

constexpr Vec2 FirstRewardBox{118, 140};

constexpr TourStop Tour[] = {
    {"T2_1", 1, std::nullopt},
    {"T2_5", 5, GuideTarget::PassTab, 0.35f},
    {"T2_10", 11, GuideTarget::FirstCell, 0.6f, FirstRewardBox},
};

}  // namespace

static float BoxScale(const PassDescriptor& pass) {
    constexpr float onATablet = 0.7f;
    return pass.Windows.HasOldLayout && CommonUtils::IsLE_16_10() ? onATablet : 1;
}

// What isn't there, such as a task in an empty slot, is only spoken of: the guide must go on.
static std::optional<HotelWorldGuideData> ShowStop(TaskPass& pass, const TourStop& stop) {
    if (!Views::IsMainOpen(pass)) return std::nullopt;
    int tip = pass.GetTutorialId(stop.Tutorial);
    auto find = [&pass, target = stop.Target] { return Views::ShowForGuide(pass, *target); };
    bool isThere = stop.Target && find(), changesTab = stop.Target == GuideTarget::PassTab;

    GuideStep step = Tip(tip);
    if (isThere) step = (changesTab ? Press : Highlight)(tip, find).Radius(stop.Radius);
    if (isThere && stop.Box.X > 0) step = std::move(step).Box(stop.Box * BoxScale(pass.Descriptor));
    if (changesTab) step = std::move(step).Does({&pass, [&pass] { Views::ShowPassTab(pass); }});
    return std::move(step).CountsAs(stop.SubStep)();
}

Activity::Guide MainGuide(TaskPass& pass) {
    Activity::Guide guide{.Id = pass.Descriptor.Guide(2), .Window = pass.Descriptor.Path("UIMain")};
    for (const TourStop& stop : Tour) {
        guide.Steps.push_back([&pass, stop] { return ShowStop(pass, stop); });
    }
    return guide;
}

}  // namespace Passes
