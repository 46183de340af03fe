/*
 * Runs a stay in a cup room on top of the shared decoration code, by giving it hooks that set the
 * currency, the flying effects and what happens when a room is done. Celebrate holds a mask over
 * the screen while the finished room is shown; OnRoomCompleteShowOver then lifts it, counts the
 * cup and either ends the series or moves on to the next room. The cup's currency id is asked from
 * Model at each use.
 */
#include "meta/cup/ModelHome.h"

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "engine/motion/Tween.h"
#include "meta/cup/Model.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "player/flights/CurrencyUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace ChallengeCup {

ModelHome::ModelHome()
    : FeatureRoomMode(
          {.PriceIcon = "UI/TarvikUI/ChallengeCup/ChallengeCup_FlyCoin", .Reason = ItemChangeReason::Star}) {}

// RoomId is set even when a stay is already running, but a second Begin is avoided.
void ModelHome::EnterRoomNoEffect(int roomId) {
    RoomId = roomId;
    if (!IsInRoom()) Begin();
}

// Only the count of the place's own price is used; the item is replaced by the cup's currency.
ItemData ModelHome::PriceOf(const RoomNode& node) const { return {Model::CurrencyId(), node.Price().Count}; }

static Ref<Node> CupsButtonOr(Ref<Node> otherwise) {
    auto home = UIMainGroupController::Instance();
    return home ? home->ButtonOf(HomeSlot::ChallengeCupShow) : otherwise;
}

void ModelHome::InitInjector(DecorationHooks& hooks) {
    CurrencyUtils::SetOnShowSelectPanelListenerEnable(true);
    hooks.ExShouldAddExp.Set([](auto, RoomItem&) { return true; });
    hooks.ExAddExp.Set([](auto, RoomItem& style) { style.Node().SetCurrentEarnedExp(style.Exp()); });
    hooks.ExFlyExpForeplay.Set([](auto, int) {});
    hooks.ExRoomItemExpEffectPath.Set(
        [](auto, std::string) { return std::string("UI/TarvikUI/ChallengeCup/vfx_Trail_Badge"); });
    // Earned points fly to the cups button; while home isn't there, the usual target is kept.
    hooks.ExFlyExpTarget.Set([](auto, Ref<Node> usual) { return CupsButtonOr(usual); });
    hooks.ExBuyNodeLackRes.Set(
        [](auto, auto, int, Action) { UIManager::Instance().OpenWindow(UINameConst::UILackOfStar); });
    hooks.ExCloseLackRes.Set([](auto) {});
    hooks.ExLackCoinAmount.Set([](auto, ItemData) { return std::pair(0, 0); });
    hooks.ExCantShowSpecialBubbles.Set([](auto, int) { return false; });
    hooks.ExHideUIForCompleteShow.Set([this](auto) { Celebrate(); });
    hooks.ExOnRoomCompleteShowOver.Set([this](auto) { OnRoomCompleteShowOver(); });
}

// Only for the way in behind a black cover.
void ModelHome::OpenWindow() {
    Listen(EventEnum::OnUpdateSuggestNode,
           {&Gameplay::RoomManager::Instance(), &Gameplay::RoomManager::RecordDecorLeastCost});
    UIMainGroupController::Show();
    AudioManager::PlayMusic("bg_activity/bg_Xmas2021");
}

void ModelHome::OnHomeUIReady() {
    if (auto decoration = UIDecorationMainController::Opened()) {
        decoration->SetCurrencyTrans(CurrencyUtils::GetTransform(TopCurrencyType::DecoCoin));
        decoration->SetCurrencyTypeForEffectFly(Model::CurrencyId());
    }
    CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
}

void ModelHome::OnStayEnded() {
    // Takes back what OnHomeUIReady has set, so the decoration window no longer points at the
    // token counter.
    if (auto decoration = UIDecorationMainController::Opened()) decoration->SetCurrencyTrans(nullptr);
    _celebration.Release();
}

// Home's buttons stay in sight, and take no press until the end.
void ModelHome::Celebrate() {
    CommonUtils::OpenGlobalMask();
    // The hold ties closing the mask to its release. OnStayEnded releases it too, so leaving in
    // the middle of the show doesn't keep the screen blocked.
    _celebration = Hold(&CommonUtils::CloseGlobalMask);
}

// The cup is counted before HasAllCups is asked, since that compares the count with the number of
// rooms: with 4 rooms, the fourth cup has to read as 4 here.
void ModelHome::OnRoomCompleteShowOver() {
    constexpr float pause = 0.5f;
    Ferrunkit::DebugUtil::LogTagged("房间装修完成", "OnRoomCompleteShowOver");
    AudioManager::ResumeAllMusic();
    _celebration.Release();
    Model::GetData().CupNumber += 1;
    RoomId = Model::CurrentRoomId();
    if (Model::HasAllCups()) {
        Tween::Call(pause,
                    {this,
                     [this] {
                         // The player may have left during the half second of pause, and then
                         // nothing is told.
                         if (IsInRoom()) Model::TellOfFinishedRoom(RoomId);
                     }},
                    true);
        return;
    }
    Model::Instance().AfterChangeRoom();
    // Relies on the rooms having ids without gaps: after room 12 it stores 13.
    Model::GetData().CurRealRoomId = RoomId + 1;
}

void ModelHome::AddCurrency(int count, ItemChangeReason reason) {
    Ferrunkit::DebugUtil::Log("AddCurrency:CurrencyId-{0}, count-{1}", Model::CurrencyId(), count);
    HotelItemModel::Instance().AddItem(Model::CurrencyId(), count, reason);
    // Sent after the item has been added, so that listeners find the new amount.
    CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
}

void ModelHome::ClearCurrency() { HotelItemModel::Instance().SetItemNumber(Model::CurrencyId(), 0); }

}  // namespace ChallengeCup
