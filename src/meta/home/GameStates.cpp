/*
 * Opens and closes windows and switches input and scaling as the game moves between home, login
 * and mini-games. The states are singletons, so what is set on one, such as CGVideoPlay, lasts
 * until it is used.
 */
#include "meta/home/GameStates.h"

#include "config/home_tables/DataVisiter.h"
#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "meta/rooms/RoomManager.h"
#include "services/content/PreloadSubSystem.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

namespace Gameplay::GameState {

static void Destroy(std::initializer_list<const char*> windows) {
    for (const char* path : windows) UIManager::Instance().CloseWindow(path, true);
}

void StateInHome::Enter(Framework::Game&) {
    UIManager::Instance().OpenWindowCtrlLayer(UINameConst::UIDecorationMain, UIWindowLayer::Normal0,
                                              UIWindowType::Fixed);
    PreloadSubSystem::Instance().SetExceptTag(0);
}

void StateInHome::Exit(Framework::Game&) {
    RoomManager::Instance().ExitRoom();
    Destroy({UINameConst::UIMainGroup, UINameConst::UIDecorationMain, UINameConst::UICurrencyGroup,
             UINameConst::UIDecorationExpBar});
}

void StateInHome::PlayMapBgMusic(const TableRoom& room) {
    // The flag holds back one call and is cleared by it, so the next room's music plays as usual.
    if (std::exchange(CGVideoPlay, false)) return;
    // Map 2 with a sound named "x" plays "bgm_map2/x".
    AudioManager::PlayMusic(Format("bgm_map{0}/{1}", room.mapId, DataVisiter::Instance().GetSoundName(room.Sound_Id)));
}

void StateLogin::Enter(Framework::Game&) {
    Destroy({UINameConst::UIMainGroup, UINameConst::UICurrencyGroup, UINameConst::UIDecorationExpBar});
}

void StateTinyGame::Enter(Framework::Game&) {
    // Exit sets both of these to false instead of restoring earlier values, so the other states
    // must be able to live with single touch and the normal scaling.
    Input::Instance().MultiTouch = true;
    UIRoot::Instance().SwitchCanvasScaler(true);
}

void StateTinyGame::Exit(Framework::Game&) {
    Input::Instance().MultiTouch = false;
    UIRoot::Instance().SwitchCanvasScaler(false);
    AudioManager::StopAllSound();
}

}  // namespace Gameplay::GameState
