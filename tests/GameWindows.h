#pragma once
#include "TestEngine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/ui/Controls.h"
#include "ui/window/UIManager.h"

// The game's own windows on their canvases, and a finger that taps what it sees.
struct GameWindows : TestEngine {
    GameWindows() {
        Content::Instance().FindTemplate("UIRoot")->MakeIn(World::Instance().StayingRoot());
        Frames(1);
    }
    static void Tap(Ref<Node> node) {
        REQUIRE(node);
        auto button = node->Get<Button>();
        REQUIRE(button);
        button->Click();
    }
    static void Tap(const Ref<UIWindow>& window, const char* path) { Tap(window->Host().Find(path)); }
};
