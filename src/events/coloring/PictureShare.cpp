#include "events/coloring/PictureShare.h"

#include <algorithm>
#include <filesystem>

#include "app/core/DebugUtil.h"
#include "engine/data/Files.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "events/coloring/Model.h"
#include "helpers.pb.h"
#include "net/APIManager.h"
#include "services/share/ShareModel.h"
#include "ui/window/WaitingManager.h"

namespace EventColor {

static Pixels Photograph(Camera& camera) {
    Vec2 size = camera.ViewSize();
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
    int top = seen.Height - within(high.Y, seen.Height), bottom = seen.Height - within(low.Y, seen.Height);

    Pixels half{(right - left) / 2, (bottom - top) / 2};
    half.Bytes.resize(size_t(half.Width) * size_t(half.Height) * 4);
    for (int y = 0; y < half.Height; ++y) {
        for (int x = 0; x < half.Width; ++x) std::copy_n(seen.At(left + 2 * x, top + 2 * y), 4, half.At(x, y));
    }
    return half;
}

static void PostPicture(const Level& level, const std::string& jpeg) {
    ShareModel::ShareStaticColor(level, [&](const std::string& path) {
        auto playerFolder = std::filesystem::absolute(Files::Path(Folder::Player, "any")).parent_path();
        Files::Write(Folder::Player, std::filesystem::path(path).lexically_relative(playerFolder).string(), jpeg);
    });
}

void PictureShare::ShareColor_Capture(int levelId, const Pixels& picture, OnShare onShare) {
    namespace API = Ferrunkit::Network::API;
    constexpr float timeOut = 30;
    std::string jpeg = picture.EncodeJpeg();
    API::Protocol::CUploadFile request;
    request.mutable_file()->set_file_type("jpg");
    request.mutable_file()->set_file_data(jpeg);

    auto onUploaded = [=](const API::Protocol::SUploadFile&) {
        WaitingManager::CloseWindow();
        Ferrunkit::DebugUtil::Log("On Send Back");
        if (Row<Level> level = Model::GetLevelData(levelId)) PostPicture(*level, jpeg);
        onShare(true, levelId);
    };
    auto onError = [=](auto, const std::string&, auto*) {
        WaitingManager::CloseWindow();
        Ferrunkit::DebugUtil::Log("分享失败！");
        onShare(false, levelId);
    };
    WaitingManager::OpenWindow(timeOut);
    API::APIManager::Instance().Send<API::Protocol::CUploadFile, API::Protocol::SUploadFile>(request, onUploaded, onError);
}

}  // namespace EventColor
