#include "start/entry/QualityMgr.h"

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/draw/Screen.h"

using Ferrunkit::DeviceFacts;
using Ferrunkit::PlatformBridge;

// Facts that a device doesn't tell are 0 and never make it a weak one.
static bool IsWeak(const DeviceFacts& device) {
    constexpr int slow = 1250, small = 1199;
    bool isSlow = device.Megahertz > 0 && device.Megahertz < slow;
    bool isSmall = device.Megabytes > 0 && device.Megabytes <= small;
    switch (device.Kind) {
        case DeviceFacts::Android: return isSlow || isSmall;
        case DeviceFacts::IPhone: return isSmall;
        default: return false;
    }
}

// As many pixels as the game was designed for on such devices, in the shape of the screen.
static void UseFewerPixels() {
    float width = 956, height = 538;
    Vec2 screen = Screen::Instance().Size();
    float shape = screen.X / screen.Y;
    if (width / height < shape) {
        width = float(int(shape * height));
    } else {
        height = float(int(width / shape));
    }
    if (width < screen.X) PlatformBridge::Instance().SetResolution(int(width) ^ 1, int(height));
}

bool QualityMgr::IsSDTexture() { return IsWeak(PlatformBridge::Instance().GetFacts()); }

void QualityMgr::OnCreate() {
    DeviceFacts device = PlatformBridge::Instance().GetFacts();
    bool isWeak = IsWeak(device);
    if (isWeak && device.Kind == DeviceFacts::Android) Ferrunkit::DebugUtil::LogWarning("Arvo 安卓选择低清模式");
    if (isWeak) UseFewerPixels();
    PlatformBridge::Instance().SetFrameRate(isWeak ? 30 : 60);
    Ferrunkit::Asset::ResourcesManager::Instance().UseSDAtlas(isWeak);
}
