#include "TestEngine.h"
#include "app/platform/PlatformBridge.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "start/entry/QualityMgr.h"
#include "start/unused/QualitySubSystem.h"

using Ferrunkit::DeviceFacts;
using Ferrunkit::PlatformBridge;

namespace {
struct TestDevice : PlatformBridge {
    TestDevice(const DeviceFacts& facts, std::string& asked) : Facts(facts), Asked(asked) {}
    DeviceFacts GetFacts() override { return Facts; }
    void SetFrameRate(int frames) override { Asked += std::to_string(frames); }
    void SetResolution(int width, int height) override {
        Asked += std::to_string(width) + "x" + std::to_string(height) + " ";
    }
    DeviceFacts Facts;
    std::string& Asked;
};
}  // namespace

TEST_CASE("weak devices draw half the frames, and no more pixels than they can") {
    struct {
        DeviceFacts Device;
        int Width, Height;
        const char* Asked;
    } cases[] = {
        {{DeviceFacts::Android, 1250, 1200}, 2340, 1080, "60"},
        {{DeviceFacts::Android, 1249, 1200}, 2340, 1080, "1164x538 30"},
        {{DeviceFacts::Android, 1250, 1199}, 1024, 768, "957x717 30"},
        {{DeviceFacts::Android, 900, 0}, 950, 540, "30"},
        {{DeviceFacts::Android}, 2340, 1080, "60"},
        {{DeviceFacts::IPhone, 900, 2048}, 2340, 1080, "60"},
        {{DeviceFacts::IPhone, 0, 1000}, 2340, 1080, "1164x538 30"},
        {{DeviceFacts::Desktop, 900, 1000}, 2340, 1080, "60"},
    };
    for (auto& [device, width, height, expected] : cases) {
        CAPTURE(device.Kind);
        CAPTURE(device.Megahertz);
        CAPTURE(device.Megabytes);
        TestEngine engine;
        std::string asked;
        PlatformBridge::Use(std::make_unique<TestDevice>(device, asked));
        Screen::Instance().Resize(width, height);
        engine.Root("Quality").Add<QualityMgr>();
        CHECK(asked == expected);
    }
}

TEST_CASE("a level of quality fits the device, and a black world is noticed") {
    using Gameplay::QualitySubSystem;
    for (bool isWeak : {false, true}) {
        TestEngine engine;
        std::string asked;
        PlatformBridge::Use(
            std::make_unique<TestDevice>(DeviceFacts{DeviceFacts::IPhone, 0, isWeak ? 1000 : 4000}, asked));
        QualitySubSystem quality;
        static_cast<Framework::SubSystem&>(quality).Start();
        quality.SetLevel(QualitySubSystem::QualityLevel::High);
        quality.AdjustForHome(25);
        CHECK(asked == (isWeak ? "304025" : "604025"));
        CHECK_FALSE(quality.Check());  // no world at all
        Camera& camera = engine.Root("camera").Add<Camera>();
        CHECK(quality.Check());
        camera.Background = Color::Hex(0x202020);
        CHECK_FALSE(quality.Check());
        CHECK_FALSE(camera.Target);
    }
}
