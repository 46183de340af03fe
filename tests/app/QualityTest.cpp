/*
 * Gives QualityMgr made-up devices and screens and compares what it asks of the platform, written
 * into one text in the order of the calls.
 */
#include "TestEngine.h"
#include "app/entry/QualityMgr.h"
#include "app/platform/PlatformBridge.h"
#include "engine/draw/Screen.h"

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
    // On Android a first number below 1250 or a second below 1200 makes a device weak, but a 0
    // doesn't count against it; on an iPhone the first number of 900 does no harm. A screen of 950
    // by 540 is small enough to stay.
    for (auto& [device, width, height, expected] : cases) {
        CAPTURE(device.Kind);
        CAPTURE(device.Megahertz);
        CAPTURE(device.Megabytes);
        TestEngine engine;
        std::string asked;
        PlatformBridge::Use(std::make_unique<TestDevice>(device, asked));
        Screen::Instance().Resize(width, height);
        // Device and size must be set first, as QualityMgr asks while it is being added: no frame
        // runs before the check.
        engine.Root("Quality").Add<QualityMgr>();
        CHECK(asked == expected);
    }
}
