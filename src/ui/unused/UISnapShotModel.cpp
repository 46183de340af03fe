/*
 * Builds a small scene of its own with a camera and a canvas, draws the template into a texture,
 * and saves and returns it as JPEG. All of it happens within one call, so the steps that frames
 * would otherwise bring are made by hand.
 */
#include "ui/unused/UISnapShotModel.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Files.h"
#include "engine/draw/Texture.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

std::string UISnapShotModel::SnapShot(const std::string& templet, const std::string& file,
                                      const Delegate<void(Node&)>& fill) {
    constexpr int Quality = 50;
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(templet);
    if (!source) return "";
    Node& studio = World::Instance().SceneRoot().Adopt(Node::Make("SnapShot", true));
    studio.SetLocalPosition({1e4f, 1e4f});  // far from all that is seen
    Camera& camera = studio.AddChild("Camera").Add<Camera>();
    Node& canvas = studio.AddChild("Canvas");
    canvas.Add<Canvas>().View = camera;
    Node& shown = source->MakeIn(canvas);
    // Must come before the size is read and the layout is built, as both may depend on the
    // content.
    fill(shown);

    Vec2 size = shown.Size();
    camera.Target = Texture::ForDrawing(int(size.X), int(size.Y));
    // The canvas is fitted once the camera has its target, and the layout is rebuilt before
    // Render, since no frame passes in between.
    canvas.Get<Canvas>()->Fit();
    Layout::Rebuild(canvas);
    camera.Render();
    std::string jpeg = camera.Target->Read().EncodeJpeg(Quality);
    studio.DestroyNow();
    Files::Write(Folder::Player, file, jpeg);
    Ferrunkit::DebugUtil::Log("Save UI Shot : {0}", file);
    return jpeg;
}
