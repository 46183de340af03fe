#include "events/passes/home/ModelHome.h"

#include <cmath>

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "events/common/frame/ActivityMusic.h"
#include "events/passes/home/HomePass.h"
#include "events/passes/home/UIHomePassMain.h"
#include "events/passes/home/UIMainHome.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/postcards/PostCardModel.h"
#include "meta/present/Rewards.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"
#include "services/store/window/UIStore.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UINameConst.h"

namespace Passes {

using Gameplay::RoomManager;
using Gameplay::UserData;

static bool TellOfRoom(DialogueTriggerType moment, int roomId, Action afterwards = nullptr) {
    return DialogueModel::Instance().TryShowDialogue(moment, std::to_string(roomId), std::move(afterwards));
}

ModelHome::ModelHome(HomePass& pass)
    : FeatureRoomMode({.Window = pass.Descriptor.Path("UIMainHome"),
                       .PriceIcon = "UI/" + pass.Descriptor.Path("UICurrency"),
                       .Reason = ItemChangeReason::Star,
                       .Status = ActivityStatus(pass.Traits.DecorationStatus),
                       .EnterStay = 0.2f,
                       .ChangeStay = 0}),
      _pass(pass) {}

Ref<UIMainHome> ModelHome::Window() const {
    return UIManager::Instance().GetOpenedWindowByPath<UIMainHome>(WindowPath());
}

bool ModelHome::IsBusy() const {
    return _isDialog || _isCelebrating || CutSceneCtrl::IsPlaying() || SceneFsm::Instance().IsChanging() ||
           UIManager::Instance().IsWindowOpen(UINameConst::UIHomeComplete);
}

// --- Coming and going -----------------------------------------------------------------------------------------------

void ModelHome::EnterRoom(bool popBP, Action onRoomInitOver) {
    _pass.RefreshCurrentRoom();
    _roomId = _pass.CurrentRoom();
    Enter(_roomId, [=, this] { OnEnterRoomInit(popBP, onRoomInitOver); });
}

void ModelHome::EnterRoomNoEffect() {
    EnterAtOnce(_roomId, [this] { OnEnterRoomInit(false, nullptr); });
}

void ModelHome::ChangeRoom(int roomId, bool popBP, Action onRoomInitOver) {
    if (std::exchange(_roomId, roomId) == roomId) return;
    _pass.RefreshCurrentRoom();
    Enter(roomId, [=, this] { OnEnterRoomInit(popBP, onRoomInitOver); });
}

void ModelHome::ChangeNextRoom() {
    auto card = PostCardModel::GetConfigByRoomId(_roomId);
    if (!card || !IsInRoom() || card->RoomId.back() == _roomId) return;
    ChangeRoom(*std::next(std::ranges::find(card->RoomId, _roomId)));
    if (Ref<UIMainHome> window = Window()) window->IsCanChangeRoom = true;
}

// A new room tells its story over all that is open. An older pass's main window follows it, a newer one's guide.
void ModelHome::OnEnterRoomInit(bool popBP, const Action& onRoomInitOver) {
    if (popBP) UIHomePassMain::Open(_pass);
    onRoomInitOver();
    PlayMusic();
    auto goOn = [this] {
        if (!Window()) return;
        if (_pass.Traits.IsOlder) return UIHomePassMain::Open(_pass);
        Window()->StartGuide();
    };
    if (!TellOfNewRoom({this, goOn}) && !_pass.Traits.IsOlder) goOn();
}

void ModelHome::PlayMusic() const {
    if (*_pass.Traits.Music) return AudioManager::PlayMusic(_pass.Traits.Music);
    ActivityBGMDownLoad::Model::PlayMusic(_pass.ActivityType());
}

bool ModelHome::TellOfNewRoom(Action afterwards) const {
    StorageRoom& room = RoomManager::Instance().CurrentInRoom()->Data().GetStorageRoom();
    if (room.AlreadyUnlockDialogue) return false;
    room.AlreadyUnlockDialogue = true;
    return TellOfRoom(DialogueTriggerType::OnRoomUnlockEnter, _roomId, std::move(afterwards));
}

// On the way into a level the mark stays: there it means that one.
void ModelHome::OnStayEnded() {
    if (!SceneFsm::Instance().IsChanging()) ClientMgr::Instance().IsStartPlay = false;
    _isDialog = false;
    if (!std::exchange(_isCelebrating, false)) return;
    CommonUtils::CloseGlobalMask();
    UIManager::Instance().CloseWindow(UINameConst::UIRoomCaptureController, true);
}

// --- What is different there ----------------------------------------------------------------------------------------

ItemData ModelHome::PriceOf(const RoomNode& node) const { return {_pass.CurrencyId(), node.Price().Count}; }

void ModelHome::InitInjector(DecorationHooks& hooks) {
    ClientMgr::Instance().IsStartPlay = true;
    _pass.CatchUpWithRooms();
    hooks.ExShouldAddExp.Set([this](auto, RoomItem&) { return _isFirst; });
    hooks.ExAddExp.Set([this](auto, RoomItem& style) { AddRoomItemExp(style); });
    hooks.ExFlyExpForeplay.Set([](auto, int) {});
    hooks.ExRoomItemExpEffectPath.Set([this](auto, auto) { return "UI/" + _pass.Descriptor.Path("vfx_Trail_Badge"); });
    hooks.ExFlyExpTarget.Set([this](auto, auto) { return Window() ? Window()->GetBattlePassTransform() : nullptr; });
    hooks.ExBuyNodeLackRes.Set([this](auto, auto, int price, Action buyNode) { BuyNodeLackRes(price, buyNode); });
    hooks.ExCloseLackRes.Set([](auto) {});
    hooks.ExLackCoinAmount.Set([this](auto, ItemData price) {
        Lack lack = LackFor(price.Count);
        return std::pair(lack.Tokens, lack.Diamonds);
    });
    hooks.ExOnRoomCompleteShowOver.Set([this](auto) { OnRoomCompleteShowOver(); });
    ListenToRoom();
}

void ModelHome::ListenToRoom() {
    Listen(EventEnum::OnUpdateSuggestNode,
           {this, [](const BaseEvent&) { RoomManager::Instance().RecordDecorLeastCost(); }});
    Listen(EventEnum::OnApplicationPause, {this, &ModelHome::CompleteDialogueTest});
    Listen(EventEnum::OnRoomCompleteShow, {this, &ModelHome::OnCompleteShow});
    Listen(EventEnum::IsFirstDecoItem, {this, [this](const BaseEvent& event) { _isFirst = event.Get<bool>(); }});
    Listen(EventEnum::OnDialogueEnter, {this, [this](const BaseEvent&) { _isDialog = true; }});
    Listen(EventEnum::OnDialogueExit, {this, [this](const BaseEvent&) { _isDialog = false; }});
}

void ModelHome::OpenWindow() { _pass.Open<UIMainHome>(WindowPath(), UIWindowType::Fixed); }

void ModelHome::OnHomeUIReady() {
    auto decoration = UIDecorationMainController::I();
    if (!decoration || !Window()) return;
    decoration->SetCurrencyTrans(Window()->GetCurrencyTransform());
    decoration->SetCurrencyTypeForEffectFly(UserData::Star);
    if (!_isDialog || !_pass.Traits.HidesInDialogues) CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
}

void ModelHome::OnDecorBackToMainUIState() {
    constexpr int rewardsWorthALook = 3;
    FeatureRoomMode::OnDecorBackToMainUIState();
    if (_pass.Traits.IsOlder || _pass.PopBPMainCount > 0 || IsBusy() || UIHomePassMain::Get(_pass)) return;
    if (_pass.GetLevelRewardCount() < rewardsWorthALook) return;
    ++_pass.PopBPMainCount;
    UIHomePassMain::Open(_pass);
}

void ModelHome::AddRoomItemExp(RoomItem& style) {
    _pass.BP.AddLevel(1, false);
    style.Node().SetCurrentEarnedExp(style.Exp());
}

// --- Tokens ---------------------------------------------------------------------------------------------------------

ModelHome::Lack ModelHome::LackFor(int price) const {
    constexpr double tolerance = 1e-6;  // the table's rate is a float
    int missing = std::max(price - _pass.Tokens(), 0);
    double rate = _pass.ConfigBase().CurrencyDiamondRate;
    return {missing, rate > 0 ? int(std::ceil(missing / rate * (1 - tolerance))) : 0};
}

// Whole diamonds are changed, which may bring more than is missing.
void ModelHome::BuyNodeLackRes(int price, const Action& buyNode) {
    HotelItemModel& wallet = HotelItemModel::Instance();
    Lack lack = LackFor(price);
    if (lack.Diamonds < 1) return;
    if (!wallet.AffordItem(UserData::Diamond, lack.Diamonds)) {
        ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "ActivityNotEnough");
        Store::UIStore::Open(true);
        return;
    }
    int bought = std::max(lack.Tokens, int(lack.Diamonds * double(_pass.ConfigBase().CurrencyDiamondRate)));
    wallet.AddItem(_pass.CurrencyId(), bought, ItemChangeReason::EasterdayExchange);
    wallet.CostItem(UserData::Diamond, lack.Diamonds, ItemChangeReason::EasterdayExchange);
    buyNode();
}

void ModelHome::AddCurrency(int count, ItemChangeReason reason) {
    constexpr float flightSeconds = 0.65f;
    Action recount = [] { CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency); };
    Ferrunkit::DebugUtil::Log("AddCurrency:CurrencyId-{0}, count-{1}", _pass.CurrencyId(), count);
    HotelItemModel::Instance().AddItem(_pass.CurrencyId(), count, reason);
    if (!Window()) return recount();
    Rewards::Fly(
        {{_pass.CurrencyId(), count}},
        {.To = Window()->GetCurrencyTransform()->Position().Flat(), .Seconds = flightSeconds, .OnLanded = recount});
}

void ModelHome::ClearCurrency() { HotelItemModel::Instance().SetItemNumber(_pass.CurrencyId(), 0); }

// --- A furnished room -----------------------------------------------------------------------------------------------

// The photo's window takes the mask away when it has come.
void ModelHome::OnCompleteShow() {
    _isCelebrating = true;
    _shareOK = false;
    CommonUtils::OpenGlobalMask();
}

void ModelHome::OnRoomCompleteShowOver() {
    AudioManager::ResumeAllMusic();
    RoomManager::Instance().CaptureRoom(_pass.GetFlyPos(eBoosterType::Diamond), {this, &ModelHome::OnShareOver});
}

void ModelHome::OnShareOver(bool) {
    CommonUtils::CloseGlobalMask();
    _isCelebrating = false;
    _shareOK = true;
    if (!Window()) return;
    Window()->IsCanChangeRoom = false;
    bool tells = TellOfRoom(DialogueTriggerType::OnRoomComplete, _roomId, {this, &ModelHome::ChangeNextRoom});
    if (!tells && !_pass.Traits.IsOlder) ChangeNextRoom();
}

// A story that couldn't be told when the photo was put away is told when the player comes back to the game.
void ModelHome::CompleteDialogueTest(const BaseEvent& pause) {
    Ref<Room> room = RoomManager::Instance().GetRoom(_roomId);
    if (pause.Get<bool>() && _shareOK && room && room->IsComplete()) {
        TellOfRoom(DialogueTriggerType::OnRoomComplete, _roomId);
    }
}

}  // namespace Passes
