#include "guide/Learner.h"

#include <array>

#include "TestGame.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/level/HotelGGConfigManager.h"
#include "guide/overlay/GuideOverlays.h"
#include "guide/world/GuideSteps.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

bool Learner::FollowStep() {
    constexpr double Reading = 1.2, UntilGuideEnds = 5;
    auto& inLevel = HotelGameGuideManager::Instance();
    auto& atHome = HotelWorldGuideManager::Instance();
    if (!inLevel.HasMask() && !atHome.IsRunning()) return false;
    _game.Run(Reading);
    if (inLevel.HasMask()) {
        TapHole(inLevel.Overlays(), Format("step-{0}", inLevel.CurrentStep()->StepId));
    } else if (const HotelWorldGuideData* step = atHome.ShownStep()) {
        std::string name = Format("guide-{0}-{1}", int(step->step), step->subStep);
        CHECK_MESSAGE(_game.RunUntil([&] { return !atHome.ShownStep() || PointsAtSomething(); }, UntilGuideEnds),
                      name << " points at what can't be seen");
        if (!atHome.ShownStep()) return true;
        CheckWords(atHome.Overlays(), name);
        CheckTopics(atHome.Overlays(), *atHome.ShownStep(), name);
        TapHole(atHome.Overlays(), name);
    }
    return true;
}

// What it points at may be made anew or slide in; a guide whose target stays away ends by itself.
bool Learner::PointsAtSomething() {
    auto& guides = HotelWorldGuideManager::Instance();
    const Ref<Node> target = guides.ShownStep()->Target();
    GuideOverlays& overlays = guides.Overlays();
    return target && target->IsActive() && overlays.Host().Area().Contains(overlays.Mask->Center());
}

bool Learner::HasWholeHand(const GuideOverlays& overlays) {
    const Node &canvas = overlays.Host(), &hand = *overlays.Arrow->Host().Find("Image");
    const Rect area = hand.Area();
    auto isSeen = [&](Vec2 corner) { return canvas.Area().Contains(canvas.ToLocal(hand.ToWorld(corner)).Flat()); };
    return !overlays.Arrow->IsShown() ||
           std::ranges::all_of(std::array{area.Min(), area.Max(), Vec2(area.X, area.Top()), Vec2(area.Right(), area.Y)},
                               isSeen);
}

static Rect AreaOn(const Node& canvas, const Node& node) {
    Vec2 min = canvas.ToLocal(node.ToWorld(node.Area().Min())).Flat();
    Vec2 max = canvas.ToLocal(node.ToWorld(node.Area().Max())).Flat();
    return {min.X, min.Y, max.X - min.X, max.Y - min.Y};
}

Rect Learner::WordsOf(const GuideOverlays& overlays) {
    return AreaOn(overlays.Host(), *overlays.NpcSay->Host().Find("TextGroup"));
}

// More than a tenth of it.
static bool Covers(const Rect& words, const Rect& area) {
    const float width = std::min(words.Right(), area.Right()) - std::max(words.X, area.X);
    const float height = std::min(words.Top(), area.Top()) - std::max(words.Y, area.Y);
    return width > 0 && height > 0 && width * height > area.Width * area.Height / 10;
}

void Learner::CheckTopics(const GuideOverlays& overlays, const HotelWorldGuideData& step, const std::string& name) {
    for (const auto& topic : step.SpokenOf) {
        REQUIRE_MESSAGE(topic().Width > 0, name << " speaks of what isn't there");
        CHECK_MESSAGE(!Covers(WordsOf(overlays), overlays.FromScreen(topic())), name << " covers what it speaks of");
    }
}

bool Learner::SaysAnywhere(const GuideOverlays& overlays) {
    const Node& speech = overlays.NpcSay->Host();
    return speech.IsOn() &&
           speech.Find("TextGroup/ContinueText")->Get<LocalizeGlyphraPanelo>()->GetTerm() == "UI_button_tap_continue";
}

// They leave free what they are about, and no hand lies on them.
void Learner::CheckWords(const GuideOverlays& overlays, const std::string& name) {
    if (!overlays.NpcSay->Host().IsOn()) return;
    const Rect words = WordsOf(overlays);
    CHECK_MESSAGE(!(overlays.Mask->IsShown() && Covers(words, overlays.Mask->HoleArea())),
                  name << " covers what it is about");
    CHECK_MESSAGE(!(overlays.Arrow->IsShown() && words.Overlaps(overlays.Arrow->Reach())),
                  name << " has a hand over its words");
}

void Learner::TapHole(GuideOverlays& overlays, const std::string& name) {
    auto shownTip = [] {
        const HotelWorldGuideData* step = HotelWorldGuideManager::Instance().ShownStep();
        return step ? std::pair(step->step, step->tutorialId) : std::pair(GuideId::None, 0);
    };
    const auto before = shownTip();
    Picture(name);
    Node& canvas = overlays.Host();
    Vec2 hole = overlays.Mask->Center();
    CHECK_MESSAGE(canvas.Area().Contains(hole), name << " points beyond the screen");
    CHECK_MESSAGE(HasWholeHand(overlays), name << " has a hand that is cut off");
    Node& sign = overlays.Tip->Host();
    Rect shown = sign.Area();
    shown.X += sign.LocalPosition().X, shown.Y += sign.LocalPosition().Y;
    CHECK_MESSAGE((!sign.IsOn() || !overlays.Mask->HoleArea().Overlaps(shown)), name << " lights what the sign covers");
    const bool isAtHome = HotelWorldGuideManager::Instance().IsRunning();
    Vec2 tapped = isAtHome && SaysAnywhere(overlays) ? WordsOf(overlays).Center() : hole;
    _game.TapAt(canvas.Get<Canvas>()->LocalToScreen(canvas, tapped));
    CHECK_MESSAGE((!isAtHome || shownTip() != before), name << " doesn't go on where it says that it would");
    ++Steps;
}

void Learner::FollowLevelGuide() {
    constexpr int MostTurns = 600;
    auto isRunning = [] { return HotelGameGuideManager::Instance().IsRunning(); };
    for (int turn = 0; _game.RunUntil(isRunning, 0.2); ++turn) {
        REQUIRE_MESSAGE(turn < MostTurns,
                        "step " << HotelGameGuideManager::Instance().CurrentStep()->StepId << " doesn't end");
        if (!FollowStep()) _game.Run(0.1);
    }
}

void Learner::Picture(const std::string& name) { _game.Picture(Format("{0}-{1}", 100 + _pictures++, name)); }
