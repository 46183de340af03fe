#include "meta/progress/window/WorldPlanes.h"

#include "assets/resources/ResourcesManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/progress/HotelMapModel.h"
#include "ui/common/UIInterface.h"

Node& WorldPlane::MakeIn(const std::string& path, Node& parent) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path)->MakeIn(parent);
}

void WorldPlane::OnCreate() {
    _animator = Host().GetAll<Animator>().at(0);
    Host().GetAll<Button>().at(0)->Clicked.Add({this, &WorldPlane::PlaneClicked});
}

void WorldPlane::Fly(const std::string& state, Action onEnd) {
    UIMainGroupController::HideOtherUIForPopPanel(false);
    NOT_BUILT("the world's map: it takes no touches while a plane flies");
    _animator->Play(state, std::move(onEnd));
}

float WorldPlane::PlayArrive() {
    Fly("Plane_Appear", {this, [this] { ArriveAction(); }});
    return _animator->Length("Plane_Appear");
}

void WorldPlane::PlaneClicked() {
    if (std::exchange(_isClicked, true)) return;
    NOT_BUILT("the world's map: the choice of rooms closes and the hotel's name goes when a plane leaves");
    Fly("Plane_Disappear", {this, [this] { NextAction(); }});
}

Ref<PreWorldController> PreWorldController::Create(const std::string& path, Node& parent) {
    return MakeIn(path, parent).Add<PreWorldController>();
}

Ref<NextWorldController> NextWorldController::Create(const std::string& path, Node& parent) {
    return MakeIn(path, parent).Add<NextWorldController>();
}

static bool IsWorldOpen(int worldId) {
    constexpr int comingSoon = 999999;
    if (worldId == -1 || worldId == comingSoon || !WorldConfigModel::IsConfigExistWorld(worldId)) return false;
    auto maps = WorldConfigModel::GetConfigMapsByWorld(worldId);
    return !maps.empty() && HotelMapModel::Instance().IsUnlock(maps.front()->MapId);
}

void NextWorldController::PlaneClicked() {
    if (IsWorldOpen(tableChapter->Post_id)) return WorldPlane::PlaneClicked();
    UIInterface::ShowMsgBox({.DescString = tableChapter->LockTip});
}
