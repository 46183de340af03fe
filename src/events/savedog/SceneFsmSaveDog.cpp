/*
 * Ties the dog puzzle to the scene machine: entering the scene builds the level named by its
 * argument, leaving it tears the level down, and a camera fits the level to the screen.
 */
#include "engine/content/Template.h"
#include "events/savedog/Model.h"
#include "events/savedog/play/Game.h"
#include "player/scene/SceneFsm.h"
#include "ui/screen/SceneryCamera.h"
#include "ui/window/UIManager.h"

namespace SaveDog {

// Shows the whole of a level on any screen.
class LevelCamera : public SceneryCamera {
public:
    LevelCamera() : SceneryCamera(1u << Game::SceneryLayer | 1u << Game::ObstacleLayer) {}

private:
    void OnLateFrame() override {
        constexpr Vec2 HalfOfLevel{6.6f, 5};
        // On a view of 1000 by 2000 the width decides: 6.6 * 2 = 13.2. On 2000 by 1000 that gives
        // 3.3, so the height of 5 wins.
        HalfHeight = std::max(HalfOfLevel.Y, HalfOfLevel.X * ViewSize().Y / ViewSize().X);
    }
};
static const bool NAMELESS = Template::AddComponent("SaveDog.Camera", [](Node& node) { node.Add<LevelCamera>(); });

// A level of the dog, whose id is the scene's argument.
class SceneFsmSaveDog : public FsmState {
public:
    SceneFsmSaveDog() : FsmState(SceneType::SaveDog) {}

    void Enter(const Args& args) override {
        // Has to come before LoadGame, which opens the level's own window.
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
