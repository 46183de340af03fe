#include "app/util/SceneUtils.h"

#include "engine/content/Template.h"
#include "engine/core/Nameless.h"
#include "engine/draw/Texture.h"
#include "engine/scene/World.h"

static const bool NAMELESS =
    Template::AddComponent("DistanceWatcher", [](Node& node) { node.GetOrAdd<DistanceWatcher>(); });
static const bool NAMELESS = Template::AddAttribute(
    "hidenear", [](Node& node, const std::string& path) { node.GetOrAdd<DistanceWatcher>().ReferencePath = path; });

void DistanceWatcher::OnStart() {
    if (!ReferencePath.empty() && Host().Parent()) Reference = Host().Parent()->Find(ReferencePath);
}

void DistanceWatcher::OnFrame() {
    constexpr float closest = 1.414f;
    if (!Reference || Distance(Reference->Position(), Host().Position()) < closest) Host().SetActive(false);
}

std::string CamCapture(Camera& camera) {
    if (!camera.Target) return "";
    camera.Render();
    return camera.Target->Read().EncodeJpeg();
}

Camera& CreateCamera(std::string name) {
    return World::Instance().StayingRoot().AddChild(std::move(name)).Add<Camera>();
}

void DestroyCamera(const Ref<Camera>& camera) {
    if (camera) camera->Host().Destroy();
}

void ReRenderAll() {
    for (auto& camera : Camera::All()) camera->Render();
}
