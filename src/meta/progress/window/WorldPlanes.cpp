/*
 * Lets planes on the world map arrive and take off, and runs the action set for that flight when
 * its animation is over. Both directions go through Fly, which pauses the map and hides the home
 * screen's other controls. The plane to the next world first checks that the world is open, and
 * otherwise shows why it is locked.
 */
#include "meta/progress/window/WorldPlanes.h"

#include "config/world/WorldConfigModel.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/worldmap/MapParts.h"
#include "meta/worldmap/RoomSelectController.h"
#include "meta/worldmap/WorldMapChapter.h"
#include "meta/worldmap/WorldMapController.h"
#include "player/progress/HotelMapModel.h"
#include "ui/common/BlockInput.h"
#include "ui/common/UIInterface.h"

void WorldPlane::OnCreate() {
    _animator = Host().GetAll<Animator>().at(0);
    Host().GetAll<Button>().at(0)->Clicked.Add({this, &WorldPlane::PlaneClicked});
}

Routine WorldPlane::Fly(std::string state, Action onEnd) {
    auto window = WorldMapController::Opened();
    Hold paused = window ? window->PauseInteractive() : Hold();
    UIMainGroupController::HideOtherUIForPopPanel(false);
    _animator->Play(state);
    {
        Hold blocked = BlockInput();  // the loading window would close what the counters have opened meanwhile
        co_await Seconds(_animator->Length(state));
    }
    // Input is free again at this point, since the inner block has ended, but the map stays paused
    // until the action has returned.
    onEnd();
}

float WorldPlane::PlayArrive() {
    StartRoutine(Fly("Plane_Appear", ArriveAction));
    // Returns at once with the length of the flight, so the caller can time its own steps by it.
    return _animator->Length("Plane_Appear");
}

void WorldPlane::PlaneClicked() {
    // The flag is set and read in one step and isn't reset here, so a plane takes off once however
    // often it is tapped.
    if (std::exchange(_isClicked, true)) return;
    if (auto rooms = RoomSelectController::Opened()) rooms->PlayOutAnima();
    if (auto map = Host().GetAbove<WorldMapChapter>()) map->HideCurMapName();
    StartRoutine(Fly("Plane_Disappear", NextAction));
}

Ref<PreWorldController> PreWorldController::Create(const std::string& path, Node& parent) {
    return MapParts::Make<PreWorldController>(path, parent);
}

Ref<NextWorldController> NextWorldController::Create(const std::string& path, Node& parent) {
    return MapParts::Make<NextWorldController>(path, parent);
}

static bool IsWorldOpen(int worldId) {
    constexpr int comingSoon = 999999;
    // The two special ids are turned away before the tables are asked. A world that has a config
    // counts as open only if it has maps and the first of them is unlocked.
    if (worldId == -1 || worldId == comingSoon || !WorldConfigModel::IsConfigExistWorld(worldId)) return false;
    auto maps = WorldConfigModel::GetConfigMapsByWorld(worldId);
    return !maps.empty() && HotelMapModel::Instance().IsUnlock(maps.front()->MapId);
}

void NextWorldController::PlaneClicked() {
    // A locked world returns without touching the click flag, so the same plane can still take off
    // after the world opens.
    if (IsWorldOpen(tableChapter->Post_id)) return WorldPlane::PlaneClicked();
    UIInterface::ShowMsgBox({.DescString = tableChapter->LockTip});
}
