/*
 * Takes a dirty room from the tap on the broom to being clean. The first tap opens the price
 * board; the next checks the price and starts ExecuteClean, which flies the star and then hands
 * over to RoomManager. OnCleanOver is the callback, where the price is taken and the window
 * returns to its main state. A hold on the EffectFlying status spans the whole way, first in the
 * routine and then in _cleaning.
 */
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/decoration/CleanButton.h"
#include "meta/decoration/Cue.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/decoration/panel/UIItemGroup.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/UserData.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

static ItemData CleaningPrice(Room& room) { return ItemData::Parse(room.Data().RoomConfig().UnlockCost); }

static void SlideHomeButtons(UIMainGroupController::AnimateType how) {
    if (auto home = UIMainGroupController::Instance()) home->PlayMainUIAnimation(how);
}

Ref<Node> UIDecorationMainController::CleanBtn() const { return _cleanBtn->Scenode(); }
void UIDecorationMainController::HideCleanBtn() { _cleanBtn->Hide(); }

bool UIDecorationMainController::ShowingCleanBoard() const {
    // The room is asked only while the board is open, so with a closed board this works without a
    // current room.
    return _cleanBtn->IsBoardShowing() && CurrentRoom()->NeedClean();
}

void UIDecorationMainController::InitCleanBtn() {
    if (auto room = CurrentRoom(); room->NeedClean()) _cleanBtn->ShowFor(room->Data().RoomConfig());
}

void UIDecorationMainController::DeployCleanState(bool isDirty) {
    if (!isDirty) return BackToMainUIState();
    // A dirty room gets its button only in the NeedClean status; in any other nothing changes.
    if (Status() != DecoStatus::NeedClean) return;
    InitCleanBtn();
    HideAllBubbles();
}

void UIDecorationMainController::OnClickCleanBtn() {
    // While the star flies a further tap is dropped, so cleaning isn't started twice.
    if (Status() == DecoStatus::EffectFlying || !CurrentRoom()->NeedClean()) return;
    if (!_cleanBtn->IsBoardShowing()) return _cleanBtn->ShowBoard();
    if (!Gameplay::UserData::CanAfford(CleaningPrice(*CurrentRoom()))) {
        UIManager::Instance().OpenWindow(UINameConst::UILackOfStar, UIWindowType::Normal);
        return;
    }
    StartRoutine(ExecuteClean());
}

Routine UIDecorationMainController::ExecuteClean() {
    Hold flight = Play(DecoStatus::EffectFlying);
    SlideHomeButtons(UIMainGroupController::AnimateType::hide);
    // With nowhere for the star to start from, the flight is left out and cleaning goes on.
    if (auto star = CurrencyTrans()) {
        Cue landed;
        CurrencyUtils::FlyCurrencyItem(_decorResType, star, star->Position(), _cleanBtn->Star(), PriceFlight(1),
                                       landed.Give());
        CurrencyUtils::Show(TopCurrencyType::None);
        co_await landed.Given();
    }
    _cleanBtn->PlayHitEffect();
    co_await RealSeconds(0.3f);
    // If the status has changed in the meantime the routine ends here, before the room is cleaned
    // or anything is paid.
    if (Status() != DecoStatus::EffectFlying) co_return;

    // The hold moves to a member because the routine may end before the callback comes. It has to
    // be there before RoomManager is called, as OnCleanOver releases it.
    _cleaning = std::move(flight);
    const TableRoom& room = CurrentRoom()->Data().RoomConfig();
    Gameplay::RoomManager::Instance().ExecuteClean({this, &UIDecorationMainController::OnCleanOver});
    HotelReputationModel::Instance().SetOtherReputationExp(room.mapId, room.id, "CleanBtnClick", room.Item_Exp);
    if (ClientMgr::Instance().CurMapMode != eMapMode::ChallengeCup) PlayFlyReputationExp(room.Item_Exp);
    HideCleanBtn();
}

void UIDecorationMainController::PlayFlyReputationExp(int exp, Action onEnd) {
    auto home = UIMainGroupController::Instance();
    // In these cases nothing flies, and onEnd isn't called.
    if (!home || !HotelReputationModel::Instance().IsUnlockReputation()) return;
    UIItemGroup::FlyExpForeplay(exp);
    CommonEvent::DispatchEvent(EventEnum::OnFlyReputationExp);
    // The landing is announced at once; onEnd follows two seconds later.
    auto land = [onEnd] {
        CommonEvent::DispatchEvent(EventEnum::OnFlyReputationExpAttach);
        if (onEnd) Tween::Call(2, onEnd, true);
    };
    EffectManager::Instance().FlyRoomItemExp(MethodInjector::I().ExpTrail(), CleanBtn()->Position().Flat(),
                                             home->ReputationTrans(), 1, land);
}

// It is paid in the step that saves the room as clean.
void UIDecorationMainController::OnCleanOver() {
    // Released first, so that the return to the main state doesn't run under this hold.
    _cleaning.Release();
    Room& room = *CurrentRoom();
    Gameplay::UserData::CosumeRes(CleaningPrice(room), ItemChangeReason::Debug);
    CurrencyUtils::Show(TopCurrencyType::AllExceptWand);
    DeployCleanState(false);

    Action goOn = [] { TaskSystem::Model::Instance().CompleteTaskNode("CheckDecoProcessGuide"); };
    auto& story = DialogueModel::Instance();
    // A dialogue that starts takes over goOn, and the home buttons aren't brought back here.
    // Without one, both happen right away.
    if (story.TryShowDialogue(DialogueTriggerType::OnCleanOver, std::to_string(room.Id()), goOn)) return;
    SlideHomeButtons(UIMainGroupController::AnimateType::show);
    goOn();
}
