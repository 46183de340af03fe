#include "debug/OpenAtHome.h"

#include "debug/ClickThrough.h"
#include "engine/scene/World.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/scene/SceneFsm.h"
#include "ui/window/UIManager.h"

static Routine OpenWhenHome(std::string window) {
    co_await Until(
        [] { return SceneFsm::HasInstance() && SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; });
    HotelWorldGuideManager::Instance().OpenGuide = false;  // none is to lie over the window
    co_await NextFrame();
    UIManager::Instance().OpenWindow(window);
}

void OpenAtHome(const std::string& window) {
    AgreeAtStart();
    World::Instance().StayingRoot().AddChild("OpenAtHome").StartRoutine(OpenWhenHome(window));
}
