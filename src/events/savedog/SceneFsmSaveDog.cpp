#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "events/savedog/Model.h"
#include "events/savedog/play/Game.h"
#include "meta/scene/SceneFsm.h"
#include "ui/window/UIManager.h"

namespace SaveDog {

// Shows the whole of a level on any screen, and has the interface drawn over it.
class LevelCamera : public Camera {
public:
    LevelCamera() { Layers = 1u << Game::SceneryLayer | 1u << Game::ObstacleLayer; }

private:
    void OnEnable() override {
        Camera::OnEnable();
        _interface = UIRoot::Instance().mUICamera;
        _interface->Layers &= ~Layers;
        OnLateFrame();
    }
    void OnDisable() override {
        Camera::OnDisable();
        if (_interface) _interface->Clears = true;
    }
    void OnLateFrame() override {
        constexpr Vec2 HalfOfLevel{6.6f, 5};
        HalfHeight = std::max(HalfOfLevel.Y, HalfOfLevel.X * ViewSize().Y / ViewSize().X);
        _interface->Clears = false;  // each frame: the camera of the room that was left may go after this one has come
    }

    Ref<Camera> _interface;
};
static const bool NAMELESS = Template::AddComponent("SaveDog.Camera", [](Node& node) { node.Add<LevelCamera>(); });

// A level of the dog, whose id is the scene's argument.
class SceneFsmSaveDog : public FsmState {
public:
    SceneFsmSaveDog() : FsmState(SceneType::SaveDog) {}

    void Enter(const Args& args) override {
        UIManager::Instance().CloseAllOpenWindows(true);
        Model::Instance().LoadGame(args.Get<int>(0));
    }
    void Exit() override {
        Model::Instance().UnloadGame();
        UIManager::Instance().CloseAllOpenWindows(true);
    }
};
static const OfferedScene<SceneFsmSaveDog> NAMELESS;

}  // namespace SaveDog
