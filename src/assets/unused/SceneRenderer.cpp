/*
 * Lets a camera draw into a texture that an image shows, and switches the camera off between
 * drawings. Render and RenderOnce share one routine handle, so a new call replaces whatever the
 * last one still had to do.
 */
#include "assets/unused/SceneRenderer.h"

#include "assets/objects/TextureFactories.h"

namespace Framework {

SceneRenderer::SceneRenderer(Camera& camera, RawImage& image) : _camera(camera), _image(image) {
    Vec2 size = image.Host().Size();
    image.Picture = camera.Target = RenderTextureFactory::Instance().Create(int(size.X), int(size.Y));
    camera.SetEnabled(false);
}

SceneRenderer::~SceneRenderer() {
    // Stopped first, because the routines use the members of this object.
    _running.Stop();
    if (_camera) _camera->Target = nullptr;
    if (_image) _image->Picture = nullptr;
}

void SceneRenderer::Render(float seconds) {
    // Otherwise the end of an earlier wait would switch the camera off in the middle of this one.
    _running.Stop();
    _image->SetAlpha(1);
    _camera->SetEnabled(true);
    _camera->Render();
    _running = Routines::Start(Rest(seconds));
}

Routine SceneRenderer::Rest(float seconds) {
    co_await Seconds(seconds);
    // The camera may have gone during the wait.
    if (_camera) _camera->SetEnabled(false);
}

void SceneRenderer::RenderOnce(float seconds) {
    _running.Stop();
    _image->SetAlpha(0);
    _camera->SetEnabled(false);
    _running = Routines::Start(Draw(seconds));
}

Routine SceneRenderer::Draw(float seconds) {
    co_await Seconds(seconds);
    co_await EndOfFrame();
    _camera->Render();
    _image->SetAlpha(1);
}

}  // namespace Framework
