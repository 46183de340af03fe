/*
 * Runs the login scene, whose root stays empty because its screen is the window "HotelUI/Login".
 * Entering disposes of the client's model before that window opens. Both entering and leaving call
 * ShowLoading before anything else.
 */
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "player/scene/SceneFsm.h"
#include "ui/window/UIManager.h"

namespace {

class SceneFsmLogin : public FsmState {
public:
    SceneFsmLogin() : FsmState(SceneType::Login) {}

private:
    void Enter(const Args&) override {
        UIManager::Instance().ShowLoading();
        ClientMgr::Instance().DisposeModel();
        UIManager::Instance().OpenWindow("HotelUI/Login", UIWindowType::Fixed);
    }

    void Exit() override {
        UIManager::Instance().ShowLoading();
        UIManager::Instance().ClearAllWindows();
    }
};
const OfferedScene<SceneFsmLogin> NAMELESS;
const bool NAMELESS = (World::AddScene("LoginScene", [](Node&) {}), true);

}  // namespace
