/*
 * Handles links in two halves: Open turns an address into an event carrying its query, and Follow
 * keeps the route of a given name until OnFrame finds home ready for it. There is one slot, so a
 * later known route replaces a waiting one, while an unknown name leaves it alone.
 */
#include "services/sdk/LinkRoutes.h"

#include "app/buses/SdkEvents.h"
#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "app/util/TextUtils.h"
#include "player/scene/SceneFsm.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskSystem.h"

bool LinkRoutes::IsLinkIntoGame(const std::string& address) { return address.starts_with("hotel://"); }

void LinkRoutes::Open(const std::string& address) {
    size_t mark = address.find('?');
    if (!IsLinkIntoGame(address) || mark == address.npos) return;
    auto query = Ferrunkit::Utils::ParseQueryString(address.substr(mark + 1));
    Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::DeepLinkEvent>().Data(query).Trigger();
}

void LinkRoutes::Follow(const std::string& route) {
    for (const LinkRoute& known : Registered<LinkRoute>::All()) {
        if (known.Name == route) _next = &known;
    }
}

void LinkRoutes::OnFrame() {
    if (!_next || SceneFsm::Instance().GetCurrSceneType() != SceneType::Home || SceneFsm::Instance().IsChanging())
        return;
    constexpr int lastGuidedLevel = 11007;
    const auto& queue = TaskSystem::Model::Instance();
    bool isNewcomer = !CommonUtils::IsPassedLevel(lastGuidedLevel);
    // The slot is emptied before the call, so a route that calls Follow itself keeps its new
    // entry.
    if (isNewcomer ? queue.IsHomeQuiet() : queue.IsHomeFree()) std::exchange(_next, nullptr)->Open();
}
