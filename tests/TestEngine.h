#pragma once
#include <doctest/doctest.h>

#include <string>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

// An engine without window or sound, on a clock that only the test moves: frames of 0.02 s from time 1 on.
struct TestEngine : Engine {
    static constexpr double Step = 0.02;

    TestEngine() : Engine({.Headless = true}) {
        Clock::Instance().SetUtc(1'700'000'000'000);
        Log::SetSink([](LogLevel level, std::string_view text) {  // a test's output shows what went wrong alone
            if (level >= LogLevel::Warning) std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
        });
    }

    void Frames(int count) {
        for (int i = 0; i < count; ++i) Frame(Step);
    }
    void Run(double seconds) { Frames(int(seconds / Step + 0.5)); }
    Node& Root(std::string name, bool withRect = false) {
        return World::Instance().SceneRoot().Adopt(Node::Make(std::move(name), withRect));
    }
};
