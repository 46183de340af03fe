#include "meta/rooms/RoomSurroundings.h"

#include "engine/core/Log.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "ui/window/UIManager.h"

namespace RoomSurroundings {

void SlideHomeButtons(bool isIn) {
    using Way = UIMainGroupController::AnimateType;
    if (auto buttons = UIMainGroupController::Instance()) buttons->PlayMainUIAnimation(isIn ? Way::show : Way::hide);
}

Ref<Node> ReputationIcon() {
    auto buttons = UIMainGroupController::Instance();
    return buttons ? buttons->ReputationTrans() : nullptr;
}

void CloseDecorationWindow() {
    if (UIManager::Instance().IsWindowOpen(UINameConst::UIDecorationMain)) {
        UIManager::Instance().CloseWindow(UINameConst::UIDecorationMain);
    }
}

bool DeployCleanState(bool) {
    NOT_BUILT("decoration: the window's DeployCleanState");
    return false;
}

void UpdateBubbles() { NOT_BUILT("decoration: the window's UpdateBubbles"); }

void OpenCompleteWindow(int, Action onStartDisappear, Action onEnd) {
    NOT_BUILT("decoration: the window that shows a finished room's plan");
    onStartDisappear();
    onEnd();
}

void CloseDialogue() { NOT_BUILT("the story: ExitDialogue"); }

bool IsInCup() { return ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup; }

bool IsPastAllMain() {
    NOT_BUILT("the challenge cup: whether the main game is finished");
    return false;
}

bool HasCupCompletedCheck() {
    NOT_BUILT("the challenge cup: its CompletedCheck");
    return false;
}

void EnterCupRoom(int, bool) { NOT_BUILT("the challenge cup: the way into one of its rooms"); }

}  // namespace RoomSurroundings
