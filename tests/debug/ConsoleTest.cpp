#include <doctest/doctest.h>

#include "TestGame.h"
#include "debug/cheats/DebugModel.h"
#include "debug/cheats/DebugTools.h"
#include "debug/console/DebugConsole.h"
#include "debug/console/DebugConsoleOptions.h"
#include "debug/console/InGameMemInspector.h"
#include "debug/console/ProfilerSystem.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Pointer.h"
#include "meta/rooms/RoomManager.h"
#include "player/scene/SceneFsm.h"
#include "ui/window/UINameConst.h"

static void TapFromTop(TestGame& game, float x, float y) {
    Vec2 place{x, 750 - y};
    Input::Instance().Move(place);
    game.Frames(2);
    game.TapAt(place);
    game.Frames(4);
}

TEST_CASE("F1 shows the console only with the debug tools, and its buttons take the pointer") {
    TestGame game;
    Input::Instance().Tap(Key::Debug);
    game.Frames(3);
    CHECK_FALSE(game.Find("DebugGui/Layer"));

    ShowDebugTools();
    game.Frames(2);
    Input::Instance().Tap(Key::Debug);
    game.Frames(5);
    game.Picture("console");
    auto layer = game.Find("DebugGui/Layer");
    CHECK(Input::Instance().HitTest({1000, 400}).front() == layer);
    CHECK(std::ranges::count(Input::Instance().HitTest({300, 400}), layer) == 0);

    TapFromTop(game, 800, 132);  // the first option
    CHECK(DebugModel::debugui());
    CHECK_FALSE(DebugConsole::Instance().IsShown);
    game.Run(0.5);
    game.Picture("panel");
}

TEST_CASE("the inspector's window takes clicks and keys") {
    using namespace Framework::InGameMemInspector;
    TestGame game;
    SetOn(true);
    SetOn(true);
    game.Frames(3);
    TapFromTop(game, 100, 133);  // Framework.Main
    TapFromTop(game, 80, 303);   // its clock
    TapFromTop(game, 500, 337);  // the scale of time
    Input::Instance().Type(".5");
    game.Frames(3);
    game.Picture("inspector");
    CHECK(Clock::Instance().Scale() == 1.5f);
    SetOn(false);
    CHECK_FALSE(IsOn());
}

TEST_CASE("every option of the console runs without an error") {
    std::optional<TestGame> game(std::in_place);
    size_t categories = DebugConsoleOptions::Instance().Categories.size();
    for (size_t category = 0; category < categories; ++category) {
        for (size_t place = 0; place < DebugConsoleOptions::Instance().Categories[category].Options.size(); ++place) {
            DebugConsoleOptions::Instance().RoomId = Gameplay::RoomManager::Instance().GetCurrentStorageRoomId();
            ConsoleOption option = DebugConsoleOptions::Instance().Categories[category].Options[place];
            CAPTURE(option.DisplayName);
            if (auto* command = std::get_if<ConsoleOption::Command>(&option.Effect)) (*command)();
            if (auto* read = std::get_if<ConsoleOption::Reading>(&option.Effect)) CHECK_FALSE((*read)().empty());
            game->Frames(10);
            Ferrunkit::DebugUtil::LogEnable = true;
            if (SceneFsm::Instance().ClientInited) continue;
            game.reset();
            game.emplace();
        }
    }
}

TEST_CASE("the camera moves while a button is held, and is put back at the exit") {
    TestGame game;
    Vec3 before = Camera::Main()->Host().Position();
    UIManager::Instance().OpenWindow(UINameConst::UICameraDebug);
    game.Run(0.5);
    game.Picture("camera");
    Node& button = *game.Find("ButtonRight");
    Input::Instance().Press(UIRoot::Instance().mUICamera->WorldToScreen(button.ToWorld(Vec3(button.Area().Center()))));
    game.Run(1);
    Input::Instance().Release();
    game.Run(1);
    CHECK(Camera::Main()->Host().Position().X - before.X == doctest::Approx(1).epsilon(0.05));
    game.Click("ButtonExit");
    CHECK(Camera::Main()->Host().Position().X == doctest::Approx(before.X));
}

TEST_CASE("a long stall reads as no frames, and its rest counts to the next second") {
    Framework::ProfilerSystem profiler;
    profiler.Enable = true;
    profiler.Update(2.5f);
    CHECK(profiler.FPS() == 0);
    for (int frame = 0; frame < 3; ++frame) profiler.Update(0.25f);
    CHECK(profiler.FPS() == doctest::Approx(3 / 1.25));
}
