#pragma once
#include "TestEngine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Pointer.h"
#include "ui/window/UIManager.h"

// The game's own windows on their canvases.
struct GameWindows : TestEngine {
    GameWindows() {
        Content::Instance().FindTemplate("UIRoot")->MakeIn(World::Instance().StayingRoot());
        Frames(1);
    }
};

// A finger taps on the middle of what it sees. Whatever lies over it takes the tap.
inline void Tap(TestEngine& engine, Ref<Node> node) {
    REQUIRE(node);
    Canvas& canvas = node->GetAbove<Canvas>()->RootCanvas();
    Input::Instance().Press(canvas.LocalToScreen(*node, node->Area().Center()));
    engine.Frames(1);
    Input::Instance().Release();
    engine.Frames(1);
}
inline void Tap(TestEngine& engine, const Ref<UIWindow>& window, const char* path) {
    REQUIRE(window);
    Tap(engine, window->Host().Find(path));
}
