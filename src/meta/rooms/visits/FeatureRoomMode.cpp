#include "meta/rooms/visits/FeatureRoomMode.h"

#include "app/buses/EventEnum.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "meta/home/HomeRows.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/flights/CurrencyUtils.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/ExtendMethods.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

using Gameplay::RoomManager;

namespace {

struct FeatureRooms : Singleton<FeatureRooms> {
    Ref<FeatureRoomMode> Current;
    Delegate<bool()> WaitingEntry;
};

}  // namespace

static const Registered<HomeDetour> NAMELESS{{&FeatureRoomMode::TakeWaitingEntry}};

Ref<FeatureRoomMode> FeatureRoomMode::Current() {
    return FeatureRooms::HasInstance() ? FeatureRooms::Instance().Current : nullptr;
}

// --- Coming and going -----------------------------------------------------------------------------------------------

void FeatureRoomMode::BehindCover(float stay, Action change) const {
    auto onStage = [change](SceneCover::Stage stage) {
        if (stage == SceneCover::CoverScreen) change();
    };
    SceneCover::Kind kind = _terms.CoverRoomId == -1 ? SceneCover::Black : SceneCover::Normal;
    CutSceneCtrl::Instance().Play(kind, onStage, stay, -1, _terms.CoverRoomId);
}

// Home's popups rest from now on, until it is entered anew.
void FeatureRoomMode::Enter(int roomId, Action onReady) {
    TaskSystem::Model::Instance().StopTask();
    BehindCover(IsInRoom() ? _terms.ChangeStay : _terms.EnterStay, {this, [=, this] { OnCovered(roomId, onReady); }});
}

void FeatureRoomMode::OnCovered(int roomId, Action onReady) {
    CupAtHome::ReturnToMainGame();  // its room would bring the cup's prices back, and its levels
    SceneFsm& scenes = SceneFsm::Instance();
    if (scenes.GetCurrSceneType() != SceneType::Home) {
        FeatureRooms::Instance().WaitingEntry = {this, [=, this] { return EnterAtOnce(roomId, onReady); }};
        return scenes.ChangeScene(SceneType::Home, {false});
    }
    if (EnterAtOnce(roomId, std::move(onReady))) return;
    Ref<Room> shown = RoomManager::Instance().CurrentInRoom();
    if (!shown || RoomManager::IsEventRoom(shown->Id())) return GoHome();
    TaskSystem::Model::Instance().StartTask();
}

bool FeatureRoomMode::TakeWaitingEntry() { return std::exchange(FeatureRooms::Instance().WaitingEntry, nullptr)(); }

bool FeatureRoomMode::EnterAtOnce(int roomId, Action onReady) {
    RoomManager& rooms = RoomManager::Instance();
    auto isShown = [&] { return rooms.CurrentInRoom() && rooms.CurrentInRoom()->Id() == roomId; };
    if (!IsInRoom()) Begin();

    _isChangingRoom = true;
    if (isShown()) rooms.ExitRoom();  // its bubbles may bear another feature's prices
    rooms.EnterSpecialRoomFromHomeState(roomId, {this, [=, this] { OnRoomReady(onReady); }});
    _isChangingRoom = false;

    if (!isShown()) DeInit();
    return IsInRoom();
}

void FeatureRoomMode::OnRoomReady(const Action& onReady) {
    UIManager& windows = UIManager::Instance();
    windows.CloseAllOpenWindows(true);
    for (const char* path : {UINameConst::UIMainGroup, UINameConst::UICurrencyGroup}) windows.CloseWindow(path, true);
    OpenWindow();
    onReady();
}

// The room keeps its own prices for as long as it is seen.
void FeatureRoomMode::ReturnNormalRoom() {
    constexpr float stay = 0.5f;
    BehindCover(stay, {this, &FeatureRoomMode::GoHome});
}

void FeatureRoomMode::GoHome() {
    UIManager::Instance().CloseAllOpenWindows(true);
    DeInit();
    RoomManager& rooms = RoomManager::Instance();
    rooms.EnterNormalRoomFromHomeState(rooms.GetCurrentStorageRoomId(), false, true);
}

void FeatureRoomMode::OnRoomLeft() {
    if (Ref<FeatureRoomMode> mode = Current(); mode && !mode->_isChangingRoom && !mode->OutlastsRoom()) mode->DeInit();
}

// --- A stay ---------------------------------------------------------------------------------------------------------

void FeatureRoomMode::Begin() {
    if (Ref<FeatureRoomMode> other = Current()) other->DeInit();
    FeatureRooms::Instance().Current = this;
    DecorationEvent::Instance().CurActivityStatus = _terms.Status;

    MethodInjector& hooks = MethodInjector::I();
    _hooks = hooks.Take(this);
    hooks.ExCanShowSelectUIRepBadge.Set([](auto) { return false; });
    hooks.ExShouldAddExp.Set([](auto, RoomItem&) { return false; });
    hooks.ExItemCompleteAni.Set([](Action, Animator& style) { ExtendMethods::Play(style, "first_confirm"); });
    hooks.ExHideUIForCompleteShow.Set([](auto) {});

    Listen(EventEnum::OnHomeUIInitOver, {this, &FeatureRoomMode::OnHomeUIReady});
    Listen(EventEnum::OnDecorBackToMainUIState, {this, &FeatureRoomMode::OnDecorBackToMainUIState});
    CurrencyUtils::SetOnShowSelectPanelListenerEnable(false);
    InitInjector(hooks);
}

void FeatureRoomMode::DeInit() {
    if (!IsInRoom()) return;
    FeatureRooms::Instance().Current = nullptr;
    DecorationEvent::Instance().CurActivityStatus = ActivityStatus::NoneActivity;
    CurrencyUtils::SetOnShowSelectPanelListenerEnable(true);
    _listening.Clear();
    _hooks.Release();
    if (!_terms.Window.empty()) UIManager::Instance().CloseWindow(_terms.Window, true);
    OnStayEnded();
}

void FeatureRoomMode::OnDecorBackToMainUIState() { CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent); }

// --- Prices ---------------------------------------------------------------------------------------------------------

bool FeatureRoomMode::NodeAffordCheck(RoomNode& node, bool& afford) {
    ItemData price = PriceOf(node);
    afford = HotelItemModel::Instance().AffordItem(price.Id, price.Count);
    return true;
}

bool FeatureRoomMode::BuyNodeCost(RoomNode& node) {
    ItemData price = PriceOf(node);
    HotelItemModel::Instance().CostItem(price.Id, price.Count, {_terms.Reason, _terms.ReasonDetail});
    return true;
}

bool FeatureRoomMode::ReplaceCurrencyIcon(RoomNode&, Node& star) {
    if (_terms.PriceIcon.empty()) return false;
    auto icon = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(_terms.PriceIcon);
    if (!icon) return false;
    icon->MakeIn(*star.Parent()).Name = star.Name;
    star.DestroyNow();
    return true;
}

bool FeatureRoomMode::SetCurrencyCount(RoomNode& node, Node& text) {
    auto label = text.Get<Label>();
    if (label) label->SetText(std::to_string(PriceOf(node).Count));
    return bool(label);
}

// That hand speaks of stars.
bool FeatureRoomMode::ShouldShowDecoTip(bool& show) {
    show = false;
    return true;
}
