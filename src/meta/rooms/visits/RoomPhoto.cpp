/*
 * Photographs a room and hands the picture to a window that shares it. CaptureRoom opens the
 * window at once but switches it off, and a coroutine takes the photo half a second later, before
 * it switches the window on again. The photo is drawn at screen size, halved, and cropped to the
 * frame of the window's image. The end of the sharing goes through a wrapper that dispatches
 * OnOverRoomCapture before it calls onShareOver.
 */
#include "meta/rooms/visits/RoomPhoto.h"

#include <algorithm>
#include <cstring>

#include "app/core/DebugUtil.h"
#include "app/timers/CoroutineManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "meta/rooms/RoomManager.h"
#include "ui/window/UIManager.h"

TexturePtr TakePhoto(Camera& camera, int width, int height) {
    TexturePtr before = std::exchange(camera.Target, Texture::ForDrawing(width, height));
    camera.Render();
    // Puts the camera's own target back and yields the drawn texture in one step.
    return std::exchange(camera.Target, before);
}

TexturePtr ScreenShotCamera(Camera& camera) {
    Pixels whole = TakePhoto(camera, Screen::Instance().Width, Screen::Instance().Height)->Read();
    Pixels half{whole.Width / 2, whole.Height / 2, {}};
    half.Bytes.resize(size_t(half.Width) * size_t(half.Height) * 4);
    for (int up = 0; up < half.Height; ++up) {
        for (int x = 0; x < half.Width; ++x) {
            // Both rows are counted from the last one: with 8 rows halved to 4, up = 1 copies row
            // 5 to row 2. An odd row or column left over is dropped.
            std::memcpy(half.At(x, half.Height - 1 - up), whole.At(2 * x, whole.Height - 1 - 2 * up), 4);
        }
    }
    return Texture::FromPixels(std::move(half));
}

// As much of its middle as fills the frame. What is shared is the whole texture.
static SpritePtr InFrame(const TexturePtr& photo, Vec2 frame) {
    Sprite sprite = *Sprite::Whole(photo);
    // The smaller ratio keeps the part within the photo. A photo of 960 x 540 in a frame of 300 x
    // 300 gives min(3.2, 1.8) = 1.8, so 540 x 540 is seen, starting at x = 210.
    const Vec2 whole = sprite.Part.Size(), seen = frame * std::min(whole.X / frame.X, whole.Y / frame.Y);
    sprite.Part = {(whole.X - seen.X) / 2, (whole.Y - seen.Y) / 2, seen.X, seen.Y};
    sprite.Size = seen;
    sprite.Inset = {0, 0, seen.X, seen.Y};
    return std::make_shared<const Sprite>(std::move(sprite));
}

// The buttons of home get the time to slide away.
static Routine ShowCaptureAnimation(Ref<UIWindow> window) {
    co_await Seconds(0.5f);
    // The window may have been closed during the wait.
    if (!window) co_return;
    TexturePtr photo = ScreenShotCamera(*Camera::Main());
    Ferrunkit::DebugUtil::LogTagged("开始截图动画", "ShowCaptureAnimation");
    window->Host().SetActive(true);
    auto* taker = dynamic_cast<TakesRoomPhoto*>(window.Get());
    // A window from newUiPath need not be a TakesRoomPhoto. It is then shown without a picture
    // being set.
    if (Ref<Image> image = taker ? taker->CaptureImage() : nullptr)
        image->SetSprite(InFrame(photo, image->Host().Size()));
}

void Gameplay::RoomManager::CaptureRoom(Vec2 target, Delegate<void(bool)> onShareOver, const std::string& newUiPath) {
    Delegate<void(bool)> onOver = [onShareOver](bool success) {
        CommonEvent::DispatchEvent(EventEnum::OnOverRoomCapture);
        onShareOver(success);
    };
    std::string path = newUiPath.empty() ? UINameConst::UIRoomCaptureController : newUiPath;
    Ref<UIWindow> window = UIManager::Instance().OpenWindow(path, UIWindowType::Normal, {target, onOver});
    // Here OnOverRoomCapture is dispatched although OnStartRoomCapture wasn't.
    if (!window) return onOver(false);
    CommonEvent::DispatchEvent(EventEnum::OnStartRoomCapture);
    window->Host().SetActive(false);
    Framework::CoroutineManager::Instance().StartCoroutine(ShowCaptureAnimation(window));
}
