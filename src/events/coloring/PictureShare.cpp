/*
 * Cuts a node's rectangle out of a camera's view at half size, and shares such a picture as a
 * JPEG. The JPEG is uploaded first; when that succeeds, the same bytes are written into the
 * player's folder and the caller hears of success. A failed upload writes nothing and is reported
 * with the same level id.
 */
#include "events/coloring/PictureShare.h"

#include <algorithm>
#include <filesystem>

#include "engine/data/Files.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "events/coloring/Model.h"
#include "services/share/PictureUpload.h"
#include "services/share/ShareModel.h"

namespace EventColor {

static Pixels Photograph(Camera& camera) {
    Vec2 size = camera.ViewSize();
    // The camera draws into a texture of its own for one frame; the exchange at the end puts the
    // earlier target back and reads the new one.
    TexturePtr before = std::exchange(camera.Target, Texture::ForDrawing(int(size.X), int(size.Y)));
    camera.Render();
    return std::exchange(camera.Target, before)->Read();
}

Pixels PictureShare::ScreenShotCamera(Camera& camera, const Node& target) {
    Pixels seen = Photograph(camera);
    Rect area = target.Area();
    Vec2 low = camera.WorldToScreen(target.ToWorld(area.Center() - area.Size() / 2));
    Vec2 high = camera.WorldToScreen(target.ToWorld(area.Center() + area.Size() / 2));
    auto within = [](float at, int size) { return std::clamp(int(std::lround(at)), 0, size); };
    int left = within(low.X, seen.Width), right = within(high.X, seen.Width);
    // Screen heights count from the bottom, rows of pixels from the top. In a view 1000 high, a
    // rectangle from 200 to 700 covers the rows 300 to 800.
    int top = seen.Height - within(high.Y, seen.Height), bottom = seen.Height - within(low.Y, seen.Height);

    Pixels half{(right - left) / 2, (bottom - top) / 2};
    half.Bytes.resize(size_t(half.Width) * size_t(half.Height) * 4);
    for (int y = 0; y < half.Height; ++y) {
        // Takes one pixel of four bytes from each block of two by two, without blending. An odd
        // last row or column is dropped.
        for (int x = 0; x < half.Width; ++x) std::copy_n(seen.At(left + 2 * x, top + 2 * y), 4, half.At(x, y));
    }
    return half;
}

static void PostPicture(const Level& level, const std::string& jpeg) {
    ShareModel::ShareStaticColor(level, [&](const std::string& path) {
        // The file name "any" serves only to find the folder. Files::Write wants a path relative
        // to it, so the path received is cut down to that.
        auto playerFolder = std::filesystem::absolute(Files::Path(Folder::Player, "any")).parent_path();
        Files::Write(Folder::Player, std::filesystem::path(path).lexically_relative(playerFolder).string(), jpeg);
    });
}

void PictureShare::ShareColor_Capture(int levelId, const Pixels& picture, OnShare onShare) {
    std::string jpeg = picture.EncodeJpeg();
    auto post = [=](const std::string&) {
        if (Row<Level> level = Model::GetLevelData(levelId)) PostPicture(*level, jpeg);
        onShare(true, levelId);
    };
    UploadPicture("ShareColor_Capture", jpeg, post, [=] { onShare(false, levelId); });
}

}  // namespace EventColor
