#include "events/passes/home/HomeGuides.h"

#include "engine/ui/Controls.h"
#include "events/passes/home/HomePass.h"
#include "events/passes/home/UIHomePassMain.h"
#include "events/passes/home/UIMainHome.h"
#include "guide/world/GuideSteps.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "ui/common/CommonUtils.h"

namespace Passes {

using Activity::Guide;
using BattlePass::GuideShowType;

namespace {

constexpr int Silent = GuideStep::Silent;

// The tip is looked up when the step comes, in the tables of that run.
GuideStep Saying(HomePass& pass, const char* tutorial, GuideStep step) {
    return std::move(step).Says([&pass, tutorial] { return pass.GetTutorialId(tutorial); });
}

std::vector<MakeStep> Numbered(std::vector<GuideStep> steps) {
    std::vector<MakeStep> numbered;
    for (GuideStep& step : steps) numbered.push_back(std::move(step).CountsAs(int(numbered.size()) + 1));
    return numbered;
}

GuideStep::Finder InMain(HomePass& pass, GuideShowType what) {
    return [&pass, what]() -> Ref<Node> {
        Ref<UIHomePassMain> window = UIHomePassMain::Get(pass);
        return window ? window->DoGuide(what) : nullptr;
    };
}

GuideStep AtReward(HomePass& pass, GuideShowType what) {
    constexpr Vec2 box{118, 130};
    constexpr float onATablet = 0.8f;
    return Highlight(Silent, InMain(pass, what)).Radius(0.6f).Box(CommonUtils::IsLE_16_10() ? box * onATablet : box);
}

// A tap anywhere presses it.
GuideStep AtButton(HomePass& pass, GuideShowType what) {
    GuideStep::Finder find = InMain(pass, what);
    return Press(Silent, find).OrAnywhere().Does([find] {
        if (Ref<Node> button = find()) button->Get<Button>()->Clicked();
    });
}

Guide NoticeTour(HomePass& pass) {
    std::string notice = pass.Descriptor.Path("UINotice");
    return {.Id = pass.Descriptor.Guide(1),
            .Window = notice,
            .Steps = Numbered({Saying(pass, "T1_1", Press(Silent, In(notice, "ConfirmButton")).Radius(0.45f))})};
}

Ref<UIBubble> OfferedBubble(int nodeId) {
    auto decoration = UIDecorationMainController::Opened();
    Ref<UIBubble> bubble = decoration ? decoration->GetBubble(nodeId) : nullptr;
    return bubble && bubble->IsActive() ? bubble : nullptr;
}

// The tap shows what the place costs; it buys nothing.
Guide RoomTour(HomePass& pass) {
    int nodeId = pass.Traits.GuideNode;
    auto bubble = [nodeId] { return OfferedBubble(nodeId) ? OfferedBubble(nodeId)->Scenode() : nullptr; };
    auto showPrice = [nodeId] {
        if (auto offered = OfferedBubble(nodeId)) offered->ShowBubbleBoard(true);
    };
    auto passButton = [&pass] { return pass.HomeModel.Window() ? pass.HomeModel.Window()->BattlePassBtn() : nullptr; };
    return {.Id = pass.Descriptor.Guide(2),
            .When = [nodeId] { return bool(OfferedBubble(nodeId)); },
            .Steps = Numbered({Saying(pass, "T2_1", Press(Silent, bubble).Does(showPrice).Radius(0.45f).OrAnywhere()),
                               Saying(pass, "T2_2", Press(Silent, passButton).Radius(0.6f))})};
}

Guide TrackTour(HomePass& pass) {
    GuideStep play = AtButton(pass, GuideShowType::StartButton).Radius(0.6f);
    return {.Id = pass.Descriptor.Guide(3),
            .Window = pass.Descriptor.Path("UIMain"),
            .When = [&pass] { return InMain(pass, GuideShowType::StartButton)()->IsActive(); },
            .Steps = Numbered({Saying(pass, "T3_1", AtReward(pass, GuideShowType::FirstCell)),
                               Saying(pass, "T3_2", AtReward(pass, GuideShowType::LastFashion)),
                               Saying(pass, "T3_3", play)})};
}

Guide OlderTrackTour(HomePass& pass) {
    GuideStep help = AtButton(pass, GuideShowType::HelpButton).Radius(1).WithoutArrow();
    return {.Id = pass.Descriptor.Guide(2),
            .Window = pass.Descriptor.Path("UIMain"),
            .Steps = Numbered({Saying(pass, "T2_1", AtReward(pass, GuideShowType::FirstFashion)),
                               Saying(pass, "T2_3", AtReward(pass, GuideShowType::LastFashion)),
                               Saying(pass, "T2_4", help), Saying(pass, "T2_5", Tip(Silent))})};
}

}  // namespace

std::vector<Guide> GuidesOf(HomePass& pass) {
    if (pass.Traits.IsOlder) return {NoticeTour(pass), OlderTrackTour(pass)};
    return {NoticeTour(pass), RoomTour(pass), TrackTour(pass)};
}

}  // namespace Passes
