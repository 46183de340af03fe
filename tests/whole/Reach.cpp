/*
 * Walks both root trees of the world and gathers the nodes that would answer a tap at their
 * centre, together with that point in screen coordinates. Such a node is on, handles taps, sits
 * below a canvas, lies in the safe area and passes the game's own check of clicks.
 */
#include "whole/Reach.h"

#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"

// A node that does something with a tap.
static bool AnswersTap(const Node& node) {
    // A control decides for its node: an unusable one gives false whatever else is on the node.
    if (auto control = node.Get<Control>()) return control->Usable();
    auto takesTaps = [](auto& part) { return dynamic_cast<TakesClick*>(&*part) || dynamic_cast<TakesDown*>(&*part); };
    return std::ranges::any_of(node.Components(), takesTaps) && !node.Get<UIEventDispatcher>();
}

static std::string WindowOf(const Node& node) {
    Ref<UIWindow> window = node.GetAbove<UIWindow>();
    return window ? window->WindowName : "";
}

static void CollectTargets(const TestGame& game, Node& node, std::vector<Target>& targets) {
    // Ends the walk here, so nothing below a node that is off is looked at.
    if (!node.IsOn()) return;
    if (Ref<Canvas> canvas = AnswersTap(node) ? node.GetAbove<Canvas>() : nullptr) {
        const Vec2 point = canvas->RootCanvas().LocalToScreen(node, node.Area().Center());
        const bool isOnScreen = Screen::Instance().SafeArea.Contains(point);
        if (isOnScreen && game.CanClick(node)) targets.push_back({node.Path(), point, WindowOf(node)});
    }
    for (auto& child : node.Children()) CollectTargets(game, *child, targets);
}

std::vector<Target> TargetsInReach(const TestGame& game) {
    std::vector<Target> targets;
    CollectTargets(game, World::Instance().SceneRoot(), targets);
    CollectTargets(game, World::Instance().StayingRoot(), targets);
    return targets;
}
