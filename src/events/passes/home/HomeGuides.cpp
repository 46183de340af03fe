#include "events/passes/home/HomeGuides.h"

#include "engine/ui/Controls.h"
#include "events/common/offers/RunGuides.h"
#include "events/passes/home/HomePass.h"
#include "events/passes/home/UIHomePassMain.h"
#include "events/passes/home/UIMainHome.h"
#include "guide/world/GuideSteps.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"

namespace Passes {

using Activity::Guide;
using BattlePass::GuideShowType;

namespace {

Activity::RunSteps StepsOf(const HomePass& pass) { return Activity::RunSteps(pass.ConfigMgr().TutorialList); }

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

GuideStep AtReward(HomePass& pass, const char* tutorial, GuideShowType what) {
    constexpr Vec2 box{118, 150};  // with the button below it
    return StepsOf(pass).Show(tutorial, InMain(pass, what)).Radius(0.6f).Box(box);
}

// A tap anywhere presses it.
GuideStep AtButton(HomePass& pass, const char* tutorial, GuideShowType what) {
    GuideStep::Finder find = InMain(pass, what);
    return StepsOf(pass).Ask(tutorial, find).OrAnywhere().Does([find] {
        if (Ref<Node> button = find()) button->Get<Button>()->Clicked();
    });
}

Guide NoticeTour(HomePass& pass) {
    std::string notice = pass.Descriptor.Path("UINotice");
    return {.Id = pass.Descriptor.Guide(1),
            .Window = notice,
            .Steps = Numbered({StepsOf(pass)
                                   .Ask("T1_1", In(notice, "ConfirmButton"))
                                   .SpeaksOf(In(notice, "Desc"))
                                   .Radius(0.45f)
                                   .Rests(0.5f)})};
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
            .Steps = Numbered({StepsOf(pass).Ask("T2_1", bubble).Does(showPrice).Radius(0.45f).OrAnywhere(),
                               StepsOf(pass).Ask("T2_2", passButton).Radius(0.6f)})};
}

Guide TrackTour(HomePass& pass) {
    GuideStep play = AtButton(pass, "T3_3", GuideShowType::StartButton).Radius(0.6f);
    return {.Id = pass.Descriptor.Guide(3),
            .When = [&pass] { return InMain(pass, GuideShowType::StartButton)()->IsActive(); },
            .Steps = Numbered({AtReward(pass, "T3_1", GuideShowType::FirstCell),
                               AtReward(pass, "T3_2", GuideShowType::LastFashion), play})};
}

Guide OlderTrackTour(HomePass& pass) {
    auto backToStart = [find = InMain(pass, GuideShowType::FirstCell)] { find(); };
    GuideStep help = AtButton(pass, "T2_4", GuideShowType::HelpButton).Radius(1).WithoutArrow().Prepares(backToStart);
    return {.Id = pass.Descriptor.Guide(2),
            .Window = pass.Descriptor.Path("UIMain"),
            .Steps = Numbered({AtReward(pass, "T2_1", GuideShowType::FirstFashion),
                               AtReward(pass, "T2_3", GuideShowType::LastFashion), help, StepsOf(pass).Tell("T2_5")})};
}

}  // namespace

std::vector<Guide> GuidesOf(HomePass& pass) {
    if (pass.Traits.IsOlder) return {NoticeTour(pass), OlderTrackTour(pass)};
    return {NoticeTour(pass), RoomTour(pass), TrackTour(pass)};
}

}  // namespace Passes
