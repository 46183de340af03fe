/*
 * Turns a quality level into a frame rate for the platform, and can test whether the main camera
 * draws only black. Start picks Medium for SD textures and MobileHigh otherwise.
 */
#include "start/unused/QualitySubSystem.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "engine/draw/Camera.h"
#include "start/entry/QualityMgr.h"

using Ferrunkit::PlatformBridge;

namespace Gameplay {

void QualitySubSystem::Start() {
    SetLevel(QualityMgr::IsSDTexture() ? QualityLevel::Medium : QualityLevel::MobileHigh);
}

void QualitySubSystem::SetLevel(QualityLevel level) {
    // Indexed by the enum's value, so the rows must keep the order of QualityLevel.
    static constexpr struct {
        const char* Name;
        int Frames;
    } levels[] = {{"VeryLow", 30}, {"Low", 30}, {"Medium", 30}, {"High", 40}, {"MobileHigh", 60}, {"Ultra", 100}};
    _level = level;
    Ferrunkit::DebugUtil::Log("{0}.Init, set quality level [{1}]", TypeName, levels[int(level)].Name);
    PlatformBridge::Instance().SetFrameRate(levels[int(level)].Frames);
}

void QualitySubSystem::AdjustForHome(int framesPerSecond) { PlatformBridge::Instance().SetFrameRate(framesPerSecond); }

bool QualitySubSystem::Check() const {
    constexpr int size = 20, black = 25;
    Ref<Camera> camera = Camera::Main();
    if (!camera) return false;
    TexturePtr before = std::exchange(camera->Target, Texture::ForDrawing(size, size));
    camera->Render();
    // The camera gets its former target back before the pixels are read.
    Pixels seen = std::exchange(camera->Target, before)->Read();
    // Four bytes a pixel, of which the fourth is ignored. A single channel of 26 is enough to
    // return false.
    for (size_t i = 0; i < seen.Bytes.size(); i += 4) {
        if (std::max({seen.Bytes[i], seen.Bytes[i + 1], seen.Bytes[i + 2]}) > black) return false;
    }
    return true;
}

}  // namespace Gameplay
