/*
 * Stamps a copy of the picture, writes it as a JPEG among the downloads and offers the file to the
 * share sheet. Without a picture, or if the write fails, it stops with a log line; without a
 * watermark it goes on unstamped.
 */
#include "services/share/ShareUtils.h"

#include <algorithm>
#include <filesystem>

#include "app/core/DebugUtil.h"
#include "app/platform/GamePauseManager.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/data/Files.h"
#include "services/share/ShareSheet.h"

using Ferrunkit::DebugUtil;

namespace {

// Two files take turns: another application may still be reading the last one.
struct SharedFiles : Singleton<SharedFiles> {
    int Index = 1;
    // Index starts at 1, so the names run shared_img1, shared_img0, shared_img1 again: exchange
    // returns the old value and stores the other.
    std::string Next() { return Format("Share/shared_img{0}.jpg", std::exchange(Index, 1 - Index)); }
};

}  // namespace

void ShareUtils::ShareImg(const TexturePtr& picture, const std::string& title, const std::string& content,
                          const std::string& subject, const std::string& watermarkPath) {
    constexpr int JpgQuality = 100;
    Pixels pixels = picture ? picture->Read() : Pixels{};
    if (pixels.Empty()) return DebugUtil::LogError("there is no picture to share");
    if (TexturePtr watermark = GetWatermark(watermarkPath)) AddWatermark(pixels, watermark->Read());

    std::string name = SharedFiles::Instance().Next();
    if (Files::Write(Folder::Downloads, name, pixels.EncodeJpeg(JpgQuality)) != FileResult::Done) {
        return DebugUtil::LogError("the picture to share can't be saved as {0}", name);
    }
    std::string file = std::filesystem::absolute(Files::Path(Folder::Downloads, name));
    DebugUtil::Log("file saved : {0}", file);
    GamePauseManager::RegisterPauseReason(GamePauseManager::Share);
    ShareSheet::Offer({title, subject, content, file});
}

TexturePtr ShareUtils::GetWatermark(const std::string& path) {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    return resources.LoadResource<Texture>(path.empty() ? "UI/Basic/Login/logo" : path);
}

static void BlendTowards(uint8_t* below, const uint8_t* above) {
    for (int channel = 0; channel < 4; ++channel) {
        // Weighted by the upper pixel's alpha, with 127 added to round to the nearest value: 100
        // below, 200 above and alpha 127 give 38200, plus 127 is 38327, and / 255 makes 150
        // instead of 149.
        below[channel] = uint8_t((below[channel] * (255 - above[3]) + above[channel] * above[3] + 127) / 255);
    }
}

void ShareUtils::AddWatermark(Pixels& background, const Pixels& watermark, int offsetX, int offsetY) {
    // A width of 100, a mark of 30 and an offset of 10 give left 60 and right 90. A mark of 130
    // without an offset gives left -30, so drawing starts at x 0 with the mark's column 30.
    int left = background.Width - watermark.Width - offsetX, top = background.Height - watermark.Height - offsetY;
    int right = std::min(left + watermark.Width, background.Width);
    int bottom = std::min(top + watermark.Height, background.Height);
    for (int y = std::max(top, 0); y < bottom; ++y) {
        for (int x = std::max(left, 0); x < right; ++x) {
            BlendTowards(background.At(x, y), watermark.At(x - left, y - top));
        }
    }
}
