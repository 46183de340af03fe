/*
 * Adds the aquarium's button to the home screen and keeps it up to date. One registration supplies
 * the button's condition and click action. The other puts a component on the screen, which waits
 * for the unlock event and then decides the button's visibility again.
 */
#include "app/core/Game.h"
#include "level/ClientMgr.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"

namespace FishAndDeco {
namespace {

bool IsAquariumOpen() { return FishPoolManager::Instance().IsFunctionOpen(); }

// Stands on the home screen, and shows the aquarium's button as soon as a first fish opens it.
class FishPoolUIEntrance : public Component {
    void OnCreate() override {
        EventDispatcher::Instance().AddEventListener(EventEnum::FISH_POOL_UNLOCKED_BY_ITEM,
                                                     {this, &FishPoolUIEntrance::FishPoolUnlockedByItem});
    }

    void FishPoolUnlockedByItem() {
        // The event alone does not show the button: the player must also be at home and on the
        // main map.
        bool isAtHome = Framework::Game::Instance().IsInHome() && ClientMgr::Instance().IsMapMain();
        auto screen = GetComponent<UIMainGroupController>();
        screen->ButtonOf(HomeSlot::FishPool)->SetActive(isAtHome && IsAquariumOpen());
        // Comes after SetActive, so that the bar is fitted to the new set of visible buttons.
        screen->FitBottomBar();
    }
};

const Registered<HomeButton> NAMELESS{
    {HomeSlot::FishPool, &IsAquariumOpen, [] { FishPoolManager::Instance().OnClickEntrance(); }}};
const Registered<HomeListener> NAMELESS{
    {.OnCreate = [](UIMainGroupController& screen) { screen.Host().Add<FishPoolUIEntrance>(); }}};

}  // namespace
}  // namespace FishAndDeco
