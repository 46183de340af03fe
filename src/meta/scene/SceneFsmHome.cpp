#include "app/core/EventDispatcher.h"
#include "config/world/WorldConfigModel.h"
#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "meta/scene/SceneFsm.h"
#include "services/settings/SetModel.h"
#include "ui/common/BackKey.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

namespace {

// The door of home: as long as there is no home behind it, a player can see to the settings here.
class HomeDoorController : public UIWindow {
    void PrivateAwake() override {
        BindClick("Buttons/Settings",
                  {this, [](Node&) { UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed); }});
        BindClick("Buttons/Language",
                  {this, [](Node&) { UIManager::Instance().OpenWindow("TarvikUI/Setting/ChooseLanguage"); }});
        BindClick("Buttons/Quit", {this, [](Node&) { AskToQuit(); }});
    }
};
WINDOW_CLASS(HomeDoorController)

class SceneFsmHome : public FsmState {
public:
    SceneFsmHome() : FsmState(SceneType::Home) {}

private:
    static constexpr const char* DoorPath = "Home/HomeDoor";

    void Enter(const Args&) override {
        NOT_BUILT("home");
        UIManager::Instance().ClearCanvasOrder();
        UIManager::Instance().OpenWindow(DoorPath, UIWindowType::Fixed);
        if (auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId())) {
            AudioManager::PlayMusic(map->HomeMusic);
        }
        HapticsManager::SetActive(SetModel::ShakeEnable() && HapticsManager::Avaiable());
        CommonEvent::DispatchEvent(EventEnum::TarvikOpShow);  // no story comes before it
    }

    void Exit() override {
        UIManager::Instance().CloseWindow(DoorPath, true);
        Tween::CompleteEverything();
    }
};
const OfferedScene<SceneFsmHome> NAMELESS;
const bool NAMELESS = (World::AddScene("DecorationStart", [](Node&) {}), true);

}  // namespace
