#include "app/core/EventDispatcher.h"
#include "config/world/WorldConfigModel.h"
#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeDoorController.h"
#include "meta/progress/HotelMapModel.h"
#include "meta/scene/SceneFsm.h"
#include "services/settings/SetModel.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

namespace {

class SceneFsmHome : public FsmState {
public:
    SceneFsmHome() : FsmState(SceneType::Home) {}

private:
    void Enter(const Args&) override {
        NOT_BUILT("home");
        ClientMgr& client = ClientMgr::Instance();
        UIManager::Instance().ClearCanvasOrder();
        client.IsStartPlay = false;
        if (!client.UpgradeModel) EnterLatestHotel();
        UIManager::Instance().OpenWindow(HomeDoorController::Path, UIWindowType::Fixed);
        if (auto map = WorldConfigModel::GetConfigMap(client.CurMapId())) {
            AudioManager::PlayMusic(map->HomeMusic);
        }
        HapticsManager::SetActive(SetModel::ShakeEnable() && HapticsManager::Avaiable());
        CommonEvent::DispatchEvent(EventEnum::TarvikOpShow);  // no story comes before it
    }

    static void EnterLatestHotel() {
        int mapId = HotelMapModel::Instance().GetLatestLevelId() / 1000;
        ClientMgr::Instance().EnterMap(HomeDoorController::IsHotelHere(mapId) ? mapId : ClientMgr::FirstMapId);
    }

    void Exit() override {
        UIManager::Instance().CloseWindow(HomeDoorController::Path, true);
        Tween::CompleteEverything();
    }
};
const OfferedScene<SceneFsmHome> NAMELESS;
const bool NAMELESS = (World::AddScene("DecorationStart", [](Node&) {}), true);

}  // namespace
