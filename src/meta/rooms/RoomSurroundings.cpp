/*
 * Passes the rooms' requests on to the home screen, the decoration and completion windows,
 * dialogues and the challenge cup, so that room code needn't know their controllers. It keeps no
 * state of its own: each call looks up the window or model afresh. Callers have to heed the result
 * of DeployCleanState, and OpenCompleteWindow runs its callbacks even when no window opens.
 */
#include "meta/rooms/RoomSurroundings.h"

#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/cup/Model.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/decoration/windows/UIHomeCompleteController.h"
#include "meta/home/UIMainGroupController.h"
#include "ui/window/UIManager.h"

namespace RoomSurroundings {

void SlideHomeScreen(bool isIn) {
    if (!isIn) return UIMainGroupController::HideOtherUIForPopPanel();
    UIMainGroupController::TryAnimShow();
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

// True means that the window has taken the state over; on false the caller must leave the dirt in
// the room unchanged.
bool DeployCleanState(bool isDirty) {
    auto window = UIDecorationMainController::Opened();
    if (!window || window->Status() == DecoStatus::EffectFlying) return false;  // it may be being cleaned just now
    window->DeployCleanState(isDirty);
    return true;
}

void UpdateBubbles() {
    if (auto window = UIDecorationMainController::Opened()) window->UpdateBubbles();
}

bool IsBusyShowing() {
    DecoStatus status = UIDecorationMainController::CurrentStatus();
    return status == DecoStatus::Decorating || status == DecoStatus::ItemAniPlaying ||
           UIManager::Instance().IsWindowOpen(UINameConst::UIHomeComplete);
}

void OpenCompleteWindow(int roomResId, Action onStartDisappear, Action onEnd) {
    auto window = UIManager::Instance().OpenWindow<UIHomeCompleteController>(UINameConst::UIHomeComplete);
    if (!window) {
        // Without a window both steps still run, in their usual order, so that the completion of
        // the room doesn't get stuck.
        onStartDisappear();
        return onEnd();
    }
    // Both callbacks are in place before InitBluePrint, so nothing it sets off can miss them.
    window->OnStartDisappear = std::move(onStartDisappear);
    window->OnEnd = std::move(onEnd);
    window->InitBluePrint(roomResId);
}

void CloseDialogue() { DialogueModel::ExitDialogue(); }

bool IsInCup() { return ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup; }

bool IsPastAllMain() { return ChallengeCup::Model::IsPastAllMain(); }
bool HasCupCompletedCheck() { return ChallengeCup::Model::Instance().CompletedCheck; }
void EnterCupRoom(int roomId) { ChallengeCup::Model::Instance().OnEnterNormalRoomFromHomeState(roomId); }

}  // namespace RoomSurroundings
