#pragma once
#include <doctest/doctest.h>
#include <unistd.h>

#include <functional>
#include <string>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

// An engine without window or sound, on a clock that only the test moves: frames of 0.02 s from time 1 on.
struct TestEngine : Engine {
    static constexpr double Step = 0.02;

    // The folder is that of a TestFolder that several games in a row share.
    explicit TestEngine(const std::string& playerFolder = "")
        : Engine({.Headless = true, .PlayerFolder = playerFolder}) {
        Clock::Instance().SetUtc(1'700'000'000'000);
        Log::SetSink([](LogLevel level, std::string_view text) {  // a test's output shows what went wrong alone
            if (level >= LogLevel::Warning) std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
        });
    }

    std::function<void()> AfterFrame;  // of those that Frames and Run make

    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            Frame(Step);
            Preferences::Instance().WaitForDisk();  // a second of the game is over here before a file is written
            if (AfterFrame) AfterFrame();
        }
    }
    void Run(double seconds) { Frames(int(seconds / Step + 0.5)); }
    // Until it holds; false when so much time of the game has gone by before.
    bool RunUntil(const std::function<bool()>& holds, double seconds = 20) {
        for (double passed = 0; passed < seconds && !holds(); passed += Step) Frames(1);
        return holds();
    }
    // The same for what comes from another thread or process: each frame leaves it a moment.
    bool WaitUntil(const std::function<bool()>& holds, double frameTime = Step) {
        for (int i = 0; i < 5000 && !holds(); ++i) {
            Frame(frameTime);
            usleep(1000);
        }
        return holds();
    }
    Node& Root(std::string name, bool withRect = false) {
        return World::Instance().SceneRoot().Adopt(Node::Make(std::move(name), withRect));
    }
};
