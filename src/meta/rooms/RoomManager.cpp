#include "meta/rooms/RoomManager.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/timers/CoroutineManager.h"
#include "assets/resources/ResourcesManager.h"
#include "config/home_tables/DataUtils.h"
#include "config/home_tables/DataVisiter.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "meta/home/GameStates.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/RoomSurroundings.h"
#include "meta/rooms/visits/FeatureRoomMode.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/progress/HotelReputationModel.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "services/content/LevelResVisiter.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

namespace Gameplay {

using RoomSurroundings::IsInCup;

static void PreloadStoredRoom() {
    if (Ref<Room> room = RoomManager::Instance().CurrentStorageRoom()) room->PreloadRoomCfg();
}

static const Framework::Offered<RoomManager> NAMELESS;
static const Registered<StartStep> NAMELESS{{RoomManager::TypeName, [] { RoomManager::Instance().InitRooms(); }}};
static const Registered<StartStep> NAMELESS{{"Gameplay.RoomManager.PreloadRoomCfg", &PreloadStoredRoom}};

static int ShownRoomId() {
    Ref<Room> room = RoomManager::Instance().CurrentInRoom();
    return room ? room->Id() : RoomManager::Instance().GetCurrentStorageRoomId();
}

static std::vector<ReputationStyle> StylesBoughtForShownRoom() {
    std::vector<ReputationStyle> styles;
    Ref<Room> room = RoomManager::Instance().CurrentInRoom();
    for (auto& item : room ? room->GetAllItemsOfRoom() : Room::Items()) {
        if (item->IsPurchased()) styles.push_back({room->Data().MapId(), room->Id(), item->Node().Id(), item->Exp()});
    }
    return styles;
}

RoomManager::RoomManager() = default;
RoomManager::~RoomManager() = default;

void RoomManager::InitRooms() {
    ExitRoom();
    Release();
    MethodInjector::I().Reset();  // whoever holds the hooks, it was for the save before
    _isInited = true;
    InitStorage();
    Listen(EventEnum::CheckModelBeforeGuideCheck, {this, &RoomManager::OnBeforeGuideCheck}, true);
    Listen(EventEnum::OnRewardRoomItem, {this, &RoomManager::OnRewardRoomItem}, true);  // gifts come anywhere
    HotelReputationModel::Instance().CurRoomId.Set(&ShownRoomId);
    HotelReputationModel::Instance().PurchasedStyles.Set(&StylesBoughtForShownRoom);
}

void RoomManager::Release() {
    _handOver.Stop();
    _roomsDic.clear();
    _isInited = false;
    FirstEnterRoom = FirstUnLockNewRoomCheck = true;
}

int RoomManager::RoomToStartIn() {
    int saved = Save::Home().CurrentRoom, before = 0;
    for (auto& [id, row] : DataVisiter::Instance().GetRooms()) {
        if (!DataUtils::IsIdValid(row->Start_Node)) continue;
        if (id == saved) return id;
        if (!before || (!IsEventRoom(id) && id < saved && id <= Save::Home().CurrentMaxUnlockRoom)) before = id;
    }
    return before;
}

void RoomManager::InitStorage() {
    StorageHome& home = Save::Home();
    if (home.CurrentRoom <= 0) home.CurrentChapter = WorldConfigModel::FirstMapId / 10;
    home.CurrentRoom = RoomToStartIn();
    if (home.CurrentChallengeCupRoom <= 0) {
        home.CurrentChallengeCupRoom = WorldConfigModel::Instance().DefaultChallengeCupRoomId;
    }
}

void RoomManager::Listen(const char* event, EventListener listener, bool listen) {
    EventDispatcher::Instance().RemoveEventListener(event, listener);
    if (listen) EventDispatcher::Instance().AddEventListener(event, std::move(listener));
}

void RoomManager::ListenToDecoration(bool listen) {
    Listen(EventEnum::ONNodeFirstPurchasedDialogue, {this, &RoomManager::OnNodeFirstPurchasedDialog}, listen);
    Listen(EventEnum::BuyDecoItemSuccess, {this, &RoomManager::OnBuyDecoItemSuccess}, listen);
}

// --- Which room -----------------------------------------------------------------------------------------------------

Ref<Room> RoomManager::GetRoom(int roomId) {
    if (auto known = _roomsDic.find(roomId); known != _roomsDic.end()) return *known->second;
    Row<TableRoom> row = DataVisiter::Instance().GetRoomCfg(roomId);
    if (!row) return nullptr;
    auto type = row->IsExhibitionRoom ? Room::RoomType::Exhibition : Room::RoomType::Normal;
    auto room = std::make_unique<Room>(roomId, row->RoomRes_id, type);
    return *(_roomsDic[roomId] = std::move(room));
}

Ref<Room> RoomManager::CurrentStorageRoom() { return GetRoom(GetCurrentStorageRoomId()); }

Ref<Room> RoomManager::CurrentInOrStrorageRoom() { return _currentInRoom ? _currentInRoom : CurrentStorageRoom(); }

int RoomManager::GetCurrentStorageRoomId() const {
    return _isInited ? int(Save::Home().CurrentRoom) : DataUtils::GetInvalidId();
}

int RoomManager::GetCurrentStorageChallengeCupRoomId() {
    const WorldConfigModel& world = WorldConfigModel::Instance();
    if (!_isInited) return world.DefaultChallengeCupRoomId;
    int roomId = Save::Home().CurrentChallengeCupRoom;
    for (const auto& row : world.ChallengeCupRoomList) {
        if (IsRoomUnlock(row->id)) roomId = std::max(roomId, row->id);
    }
    Save::Home().CurrentChallengeCupRoom = roomId;
    return std::max(roomId, world.DefaultChallengeCupRoomId);
}

int RoomManager::CurrentMaxUnlockRoom() const { return Save::Home().CurrentMaxUnlockRoom; }

int RoomManager::CurrentMaxChallengeCupUnlockRoom() const { return Save::Home().CurrentMaxChallengeCupUnlockRoom; }

bool RoomManager::IsRoomUnlock(int roomId) const { return HighestUnlocked() >= roomId; }

Saved<int>& RoomManager::HighestUnlocked() {
    return IsInCup() ? Save::Home().CurrentMaxChallengeCupUnlockRoom : Save::Home().CurrentMaxUnlockRoom;
}

int RoomManager::RoomToReturnTo() const {
    return LastEnterRoomId <= 0 || IsEventRoom(LastEnterRoomId) ? GetCurrentStorageRoomId() : LastEnterRoomId;
}

void RoomManager::SetEnterRoomId(int roomId) {
    if (_isInited) (IsInCup() ? Save::Home().CurrentChallengeCupRoom : Save::Home().CurrentRoom) = roomId;
}

int RoomManager::TakeJumpToRoomId() {
    if (DataUtils::IsIdValid(_jumpToRoomId)) return std::exchange(_jumpToRoomId, DataUtils::GetInvalidId());
    return IsInCup() ? GetCurrentStorageChallengeCupRoomId() : GetCurrentStorageRoomId();
}

int RoomManager::GetChapterIdByRoomId(int roomId) {
    Row<TableRoom> room = DataVisiter::Instance().GetRoomCfg(roomId);
    auto map = room ? WorldConfigModel::GetConfigMap(room->mapId) : nullptr;
    return map ? map->WorldId : -1;
}

int RoomManager::GetMaxUnlockChapterId() const {
    constexpr int unknown = 1001;
    return _isInited ? int(Save::Home().CurrentChapter) : unknown;
}

void RoomManager::SetCurrentChapter(int chapterId) {
    if (chapterId > Save::Home().CurrentChapter) Save::Home().CurrentChapter = chapterId;
}

// --- Coming and going -----------------------------------------------------------------------------------------------

static void GoToWorldMap() {
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Chapter, {}, {ClientMgr::Instance().CurWorldId()});
}

bool RoomManager::TellMissingContent(int roomId) {
    if (IsInCup() || !SubSystems::LevelResVisiter::Instance().TryShowHomeLackRes(roomId)) return false;
    const auto& texts = LocalizationManager::Instance();
    UIInterface::ShowMsgBox({.TitleString = texts.GetLocalizedString("UI_POPUP_MESSAGE_Title"),
                             .DescString = texts.GetLocalizedString("&key.UI_notice_download_room"),
                             .OKCallback = &GoToWorldMap,
                             .OKButtonText = texts.GetLocalizedString("UI_button_ok"),
                             .HasCloseButton = false});
    DebugUtil::Log("room资源缺失:{0}", roomId);
    return true;
}

void RoomManager::EnterRoom(int roomId, Action callBack) {
    if (!DataUtils::IsIdValid(roomId)) return DebugUtil::LogError("Enter room id Invalid:{0}", roomId);
    if (_currentInRoom && _currentInRoom->Id() == roomId) return;
    try {
        Ref<Room> room = GetRoom(roomId);
        if (!room || room->IsToBeContinuedRoomLevel() || TellMissingContent(roomId)) return;
        Show(*room, std::move(callBack));
    } catch (const std::exception& error) {
        DebugUtil::LogError(error);
        ExitRoom();
    }
}

void RoomManager::Show(Room& room, Action callBack) {
    ExitRoom();
    _currentInRoom = room;
    room.InitGraphic();
    ListenToDecoration(true);
    if (!IsInCup()) LastEnterRoomId = room.Id();
    PlayingChapterId = GetChapterIdByRoomId(room.Id());
    _handOver = Framework::CoroutineManager::Instance().StartCoroutine(HandOverToHome(std::move(callBack)));
    if (!IsEventRoom(room.Id())) SetEnterRoomId(room.Id());
    CommonEvent::DispatchEvent(EventEnum::OnEnterRoom);
    DebugUtil::Log("[{0}] EnterRoom:Chapterid = {1} || roomid = {2},", TypeName, PlayingChapterId, LastEnterRoomId);
}

// A room is loaded in one go: what it lacks by now won't come, and home opens with what there is.
Routine RoomManager::HandOverToHome(Action callBack) {
    Ref<Room> room = _currentInRoom;
    if (!room->IsCurrentRoomReady()) DebugUtil::LogWarning("room {0} is shown with parts missing", room->Id());
    room->InitAlongWithNodeGraphic();
    co_await Frames(3);
    Guarded("entering a room", callBack);
    if (!room || _currentInRoom != room) co_return;
    GameState::StateInHome::Instance().Enter(Framework::Game::Instance());
    if (IsCompletionDue(RoomNode::HaveItemPurchased)) RoomCompleteTest();  // the game has ended just before it
}

void RoomManager::EnterNormalRoomFromHomeState(int roomId, bool showCutScene, bool needCheckChain) {
    if (IsInCup()) return RoomSurroundings::EnterCupRoom(roomId);
    int mapId = DataVisiter::Instance().GetRoomCfg(roomId)->mapId;
    SetEnterRoomId(roomId);
    if (!showCutScene) return SceneFsm::Instance().ChangeScene(SceneType::Home, {needCheckChain});
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home,
                                               {.OnCover = &RoomSurroundings::CloseDialogue,
                                                .BgMapId = mapId == ClientMgr::Instance().CurMapId() ? -1 : mapId});
}

void RoomManager::ExitRoom() {
    _handOver.Stop();
    ListenToDecoration(false);
    Guarded("ending a feature's stay", &FeatureRoomMode::OnRoomLeft);
    if (!_currentInRoom) return;
    Guarded("closing a room's window", &RoomSurroundings::CloseDecorationWindow);
    Ref<Room> room = std::exchange(_currentInRoom, nullptr);
    Guarded("leaving a room", [&] { room->ClearGraphic(); });
    Ferrunkit::Asset::ResourcesManager::Instance().UnLoadAllCache();
}

}  // namespace Gameplay
