#include "app/util/SceneUtils.h"

#include "engine/content/Template.h"
#include "engine/core/Nameless.h"
#include "engine/draw/Texture.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

void PositionFollower::OnFrame() {
    if (Reference) Host().SetPosition(Reference->Position());
}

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

bool MBDrag::IsInTarget() const { return Target && Target->Area().Contains(Target->ToLocal(Host().Position()).Flat()); }

void MBDrag::OnDrag(PointerEvent& event) {
    auto canvas = Host().GetAbove<Canvas>();
    if (!canvas) return;
    Host().SetPosition(Vec3(canvas->ScreenToWorld(event.Position), Host().Position().Z));
    bool isIn = IsInTarget();
    if (std::exchange(_wasInTarget, isIn) != isIn) OnEnterExitTarget(isIn);
}

void MBDrag::OnEndDrag(PointerEvent&) {
    if (Target) OnDragEnd(IsInTarget());
    Host().SetLocalPosition(Vec3());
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
