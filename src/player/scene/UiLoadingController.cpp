/*
 * Shows the loading picture and holds back choking tasks while the component is enabled. Each
 * enabling takes the hold, chooses the picture and resets the animation speed; disabling releases
 * the hold. A path set through SetLoadingTemplet waits in a singleton, so it can be given before
 * any loading screen exists.
 */
#include "player/scene/UiLoadingController.h"

#include "app/buses/EventDispatcher.h"
#include "app/platform/DeviceHelper.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Singleton.h"
#include "engine/data/Format.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "player/Whereabouts.h"
#include "player/scene/SceneFsm.h"
#include "ui/tasks/TaskSystem.h"

namespace {
struct NextPicture : Singleton<NextPicture> {
    std::string Path;
};
const bool NAMELESS =
    Template::AddComponent("UiLoadingController", [](Node& node) { node.Add<UiLoadingController>(); });
}  // namespace

void UiLoadingController::SetLoadingTemplet(const std::string& path) { NextPicture::Instance().Path = path; }

void UiLoadingController::OnCreate() {
    EventDispatcher::Instance().AddEventListener(EventEnum::SPEED_UP_LOADING_ANIMATION,
                                                 {this, &UiLoadingController::OnSpeedUp});
    if (auto version = Host().Get<Label>("Version")) {
        version->SetText("v" + Ferrunkit::DeviceHelper::GetAppVersion());
    }
}

static void SetSpeed(const Node& host, float speed) {
    for (auto& animator : host.GetAll<Animator>()) animator->Speed = speed;
}

void UiLoadingController::OnEnable() {
    _queue = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true);
    ReloadFromData();
    SetSpeed(Host(), 1);  // the last load has left it in a hurry
}

void UiLoadingController::OnDisable() { _queue.Release(); }

void UiLoadingController::OnSpeedUp(const BaseEvent& event) { SetSpeed(Host(), event.Get<float>()); }

void UiLoadingController::ReloadFromData() {
    Ref<Node> place = Host().Find("bgNode");
    // Leaving here doesn't use up the path that was set, so it still counts for a later enabling,
    // once the client is initialised.
    if (!place || !SceneFsm::HasInstance() || !SceneFsm::Instance().ClientInited) return;
    // Taking the path empties it, so it serves one loading and the next returns to the world's
    // picture.
    std::string path = std::exchange(NextPicture::Instance().Path, "");
    if (path.empty()) path = Format("Common/World{0}Loading", Whereabouts::Instance().NextWorldId);
    // Compares and remembers in one step: with World3Loading already shown, a second request for
    // it keeps the existing nodes.
    if (std::exchange(_shown, path) == path) return;
    place->DestroyChildren();
    auto picture = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/" + path);
    if (picture) picture->MakeIn(*place);
}
