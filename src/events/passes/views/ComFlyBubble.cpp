/*
 * Sends a bubble across the home screen that gives points of a pass for a watched advert. Opening
 * the home screen, or ShowSoon, starts a routine that waits, checks the conditions again and
 * creates the component. OnFrame then moves the bubble until its time is up, and a press asks for
 * the advert, whose answer comes to OnAnswer. BubbleRest holds the time of the next bubble for
 * each pass in memory only.
 */
#include "events/passes/views/ComFlyBubble.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/core/AnyOf.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"
#include "events/common/frame/Utils.h"
#include "events/passes/TaskPass.h"
#include "events/passes/views/PassWidget.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/parts/OverHome.h"
#include "services/ads/AdLogicManager.h"
#include "ui/window/PointerListeners.h"

namespace Passes {

constexpr const char* BubbleIcon = "Root/ItemImage/Icon";

namespace {

// Until when there is no further bubble, by the server's time. A restart forgets it.
struct BubbleRest : Singleton<BubbleRest> {
    std::map<std::string, uint64_t> Until;  // by the name of the pass
};

}  // namespace

static bool CanShowFlyBubble(TaskPass& pass, bool ignoreCD) {
    if (!HotelWorldGuideManager::Instance().IsFinished(pass.Descriptor.Guide(2))) return false;
    if (!pass.IsActivityActiveWithRes()) return false;
    // This skips the check for an available advert as well as the rest, but not the guide or the
    // active pass.
    if (ignoreCD) return true;
    return AdLogicManager::Instance().ShouldShowRV(eAdReward::FlyBubble, true) &&
           BubbleRest::Instance().Until[pass.Descriptor.Name] < Activity::Utils::GetServerTime();
}

static bool ShowsBubble(const Node& home) {
    return std::ranges::any_of(home.Children(), [](const Ref<Node>& child) {
        return child->IsOn() && (child->Name == ComFlyBubble::NodeName || child->Name == "UIXmasMapFlyBubble");
    });
}

static Routine ShowFlyBubble(Ref<TaskPass> pass, Ref<Node> home, bool ignoreCD) {
    constexpr float delaySeconds = 4;
    co_await Seconds(delaySeconds);
    // Checked again because in these four seconds the pass can go or end, and another routine can
    // have put up a bubble.
    if (!pass || !CanShowFlyBubble(*pass, ignoreCD) || ShowsBubble(*home)) co_return;
    const auto& rows = pass->ConfigMgr().FlyBubbleList;
    if (rows.empty()) co_return;
    const auto& row = *AnyOf(rows);
    // The points are drawn between BpExp[0] and BpExp[1], so both must exist.
    if (row.BpExp.size() < 2) co_return Log::Error("FlyBubbleList ItemNumber count < 2");

    Node& bubble = BattlePass::LoadCell(pass->Descriptor.Path("ComFlyBubble"))->MakeIn(*home);
    bubble.Name = ComFlyBubble::NodeName;
    bubble.Add<ComFlyBubble>(*pass, Random::Instance().Range(row.BpExp[0], row.BpExp[1]), float(row.FlyTime));
    // The rest begins when the bubble appears, not when it goes, and also after one that ignored
    // it. Cd is in seconds: 300 adds 300000 ms to the server's time.
    BubbleRest::Instance().Until[pass->Descriptor.Name] = Activity::Utils::GetServerTime() + uint64_t(row.Cd) * 1000;
}

// True means that the wait has begun; the later check can still end it without a bubble.
bool ComFlyBubble::ShowSoon(TaskPass& pass, bool ignoreCD) {
    auto home = UIMainGroupController::Instance();
    if (!home || !CanShowFlyBubble(pass, ignoreCD)) return false;
    home->StartRoutine(ShowFlyBubble(pass, home->Host(), ignoreCD));
    return true;
}

static void LetBubbleFly(UIMainGroupController& home) {
    for (const auto& pass : TaskPass::All()) {
        // Several passes can start a wait at once. The first to finish puts up its bubble, and
        // ShowsBubble turns the others away.
        if (CanShowFlyBubble(*pass, false)) home.StartRoutine(ShowFlyBubble(pass, home.Host(), false));
    }
}

static const Registered<HomeListener> NAMELESS{{.OnOpen = &LetBubbleFly}};

ComFlyBubble::ComFlyBubble(TaskPass& pass, int points, float seconds)
    : _pass(pass), _points(points), _seconds(seconds) {}

void ComFlyBubble::OnCreate() {
    Host().Find(BubbleIcon)->Add<PaneloEventListener>().onDown = {this, &ComFlyBubble::OnPress};
}

void ComFlyBubble::OnFrame() {
    constexpr float wave = 0.2f, wavePace = 0.9f, popSeconds = 0.3f;
    Node& bubble = *Host().Find("Root/ItemImage");
    // The age stands still while an advert is awaited, so the bubble can't expire before the
    // answer.
    if (_waitsForAdvert) return;
    _age += Clock::Instance().Delta();
    if (_age >= _seconds || !_pass || !_pass->IsActivityActive()) return Host().Destroy();
    // Comes after the age is counted, so a bubble that stays aside still runs out of time.
    if (OverHome::StaysAside(bubble)) return;
    bubble.Get<Slider>("Icon/Countdown")->SetValue(_age / _seconds);
    // Crosses from left to right as it ages, swaying around mid-height. With 10 seconds to live,
    // at age 5 it is at x 0.5, and y stays between 0.3 and 0.7.
    Vec2 place{_age / _seconds, 0.5f + wave * std::sin(_age * wavePace)};
    bubble.SetAnchors(place, place);
    // Grows during the first 0.3 seconds and shrinks during the last: at age 0.15 the scale is
    // 0.5.
    bubble.SetLocalScale(std::min({1.f, _age / popSeconds, (_seconds - _age) / popSeconds}));
}

void ComFlyBubble::OnPress() {
    if (_waitsForAdvert) return;
    Ferrunkit::DebugUtil::Log("准备播放广告");
    // Holds references that can be tested, as the bubble or the pass may be gone when the answer
    // comes. The points are copied, so they don't depend on the bubble.
    auto answer = [pass = _pass, bubble = Ref(this), points = _points](bool watched, const std::string&) {
        if (pass) OnAnswer(*pass, bubble, watched ? points : 0);
    };
    // If no advert starts, the flag stays false and the bubble drifts on, ready for another press.
    _waitsForAdvert = AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::FlyBubble, answer);
}

void ComFlyBubble::OnAnswer(TaskPass& pass, Ref<ComFlyBubble> bubble, int points) {
    constexpr float flightSeconds = 1;
    if (bubble) bubble->_waitsForAdvert = false;
    // An advert that wasn't watched leaves the bubble in flight, with its flag cleared above so
    // that it can be pressed again.
    if (points <= 0 || !pass.IsActivityActive()) return;
    pass.BP.AddExp(points, true, true);
    // The points are already added; without a bubble there is only no flight to show.
    if (!bubble) return;
    if (auto entrance = OverHome::GoalOfRewards(pass.EntranceNode())) {
        Vec2 from = bubble->Host().Find(BubbleIcon)->Position().Flat();
        BattlePass::FlyPoints(pass.BP, from, entrance->Position().Flat(), flightSeconds, 0, points);
    }
    bubble->Host().Destroy();
}

}  // namespace Passes
