#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/window/FishPoolMainWindow.h"
#include "player/scene/SceneFsm.h"
#include "ui/window/UIManager.h"

namespace FishAndDeco {
namespace {

// The scene of the aquarium: the selected tank, and the main window over it.
class SceneFsmFishPool : public FsmState {
public:
    SceneFsmFishPool() : FsmState(SceneType::Fish) {}

private:
    void Enter(const Args&) override {
        LetTouchesThrough(true);
        auto& save = StorageFishMainManager::Instance();
        FishPoolManager& aquarium = FishPoolManager::Instance();
        aquarium.Init();
        if (!aquarium.GetFishPool(save.GetUserSelectFishPoolID()))
            save.SetUserSelectFishPool(0);  // it has been retired
        aquarium.DealWithPendingItems();
        aquarium.Enter(save.GetUserSelectFishPoolID());
        UIManager::Instance().OpenWindow(FishPoolMainWindow::Path, UIWindowType::Fixed);
    }

    void Update(float seconds) override { FishPoolManager::Instance().UpdateWithTime(seconds); }

    void Exit() override {
        UIManager::Instance().CloseAllOpenWindows(true);
        UIManager::Instance().CloseWindow(FishPoolMainWindow::Path, true);
        FishPoolManager::Instance().Exit();
        LetTouchesThrough(false);
    }

    // What lies behind all windows would take every touch that is meant for the tank.
    static void LetTouchesThrough(bool through) {
        UIRoot::Instance().SetUIEventDispatcherEnable(!through);
        UIRoot::Instance().MapRoot->SetActive(!through);
    }
};
const OfferedScene<SceneFsmFishPool> NAMELESS;

}  // namespace
}  // namespace FishAndDeco
