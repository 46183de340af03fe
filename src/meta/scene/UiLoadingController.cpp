/*
 * Ties home's tasks to the loading picture: they are choked while its node is enabled and released
 * when it is disabled. An event can change the speed of its animators meanwhile. Nodes get the
 * component through its template name.
 */
#include "app/core/EventDispatcher.h"
#include "app/platform/DeviceHelper.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "guide/TaskSystem.h"

namespace {

// The picture that covers everything while the game loads. As long as it is seen, home's popups wait.
class UiLoadingController : public Component {
    void OnCreate() override {
        EventDispatcher::Instance().AddEventListener(EventEnum::SPEED_UP_LOADING_ANIMATION,
                                                     {this, &UiLoadingController::OnSpeedUp});
        // The label is optional; a picture without a "Version" node shows none.
        if (auto version = Host().Get<Label>("Version")) {
            version->SetText("v" + Ferrunkit::DeviceHelper::GetAppVersion());
        }
    }

    void OnEnable() override { TaskSystem::Model::Instance().ChangeChokeTaskEvent(true); }
    void OnDisable() override { TaskSystem::Model::Instance().ChangeChokeTaskEvent(false); }

    void OnSpeedUp(const BaseEvent& event) {
        // The value replaces the speed and doesn't multiply it: 2 followed by 3 leaves 3.
        for (auto& animator : Host().GetAll<Animator>()) animator->Speed = event.Get<float>();
    }
};
const bool s_named = Template::AddComponent("UiLoadingController", [](Node& node) { node.Add<UiLoadingController>(); });

}  // namespace
