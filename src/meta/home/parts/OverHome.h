#pragma once
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/HomePaths.h"
#include "meta/home/UIMainGroupController.h"
#include "player/scene/SceneFsm.h"
#include "ui/tasks/TaskSystem.h"

// For what drifts over the home screen, also while that stands over the map.
namespace OverHome {

// Out of sight under windows and guides, and while the player is furnishing.
inline bool StaysAside(Node& drifting) {
    bool isOnMap = SceneFsm::Instance().GetCurrSceneType() == SceneType::Chapter;
    bool isAside = isOnMap ? !UIRoot::Instance().OnlyAssignedUIs()
                           : !TaskSystem::Model::Instance().IsHomeFree() || UIDecorationMainController::IsFurnishing();
    if (isAside) drifting.SetLocalScale(0);
    return isAside;
}

// Where the rewards of an event are seen to go: to its entrance, or from the map to the button that leads back there.
inline Ref<Node> GoalOfRewards(Ref<Node> entrance) {
    auto home = UIMainGroupController::Instance();
    Ref<Node> back = home ? home->Host().Find(HomePaths::RoomReturn) : nullptr;
    return back && back->IsActive() ? back : entrance;
}

}  // namespace OverHome
