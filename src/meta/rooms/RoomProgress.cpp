/*
 * Takes the player from buying styles to a finished room, and from there to the next room or map.
 * A first purchase leads to RoomCompleteTest, which opens the completion window; the room's show,
 * the share window and the reputation rewards follow, and UnlockNextNewRoomOrMap comes last. These
 * steps are chained by callbacks, so a step that doesn't call its callback stops the whole chain.
 * Unlock checks, cleaning and the questions about nodes work on the same rooms. Several methods
 * use _currentInRoom without asking whether it is set, so a room must have been entered before
 * they are called.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/home_tables/DataVisiter.h"
#include "config/world/WorldConfigModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/decoration/windows/UIFinishedRoomSaveShareController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/RoomSurroundings.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelReputationModel.h"
#include "save/Save.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

namespace Gameplay {

// --- Unlocking ------------------------------------------------------------------------------------------------------

void RoomManager::UnLockRoom(int roomId) {
    if (Ref<Room> room = GetRoom(roomId)) room->Unlock();
    // The mark moves only while IsRoomUnlock still denies the room, so a call for a room that is
    // already open leaves it alone.
    if (!IsRoomUnlock(roomId)) HighestUnlocked() = roomId;
}

// The next room sets the count, but this room has to reach it: if room 6 asks for 5 owned nodes,
// room 5 must have at least 5. True means that something new was opened, not just that the count
// was met.
bool RoomManager::TryUnlockNewRoom(int roomId) {
    Ref<Room> room = GetRoom(roomId);
    if (!room) return false;
    Ref<Room> next = GetRoom(roomId + 1);
    return next && room->OwnNodeCount() >= next->Data().UnlockNeedOwnNodeCount() && UnlockNextNewRoomOrMap(roomId);
}

static bool TellOfFinishedRoom(int roomId, Action onEnd, bool autoClose) {
    return DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnRoomComplete, std::to_string(roomId),
                                                     std::move(onEnd), autoClose);
}

// The current room must exist, as it is dereferenced at once. The result says whether the next
// room or its map was new; it is also true for a new room that is still to be continued and so
// isn't entered.
bool RoomManager::UnlockNextNewRoomOrMap(int currentRoomId) {
    DebugUtil::Log("UnlockNextNewRoomOrMap.......{0}", currentRoomId);
    int mapId = GetRoom(currentRoomId)->Data().MapId(), nextId = currentRoomId + 1;
    Ref<Room> next = GetRoom(nextId);
    if (!next) {
        TellOfFinishedRoom(currentRoomId, nullptr, true);
        return false;
    }
    int nextMapId = next->Data().MapId();
    bool opensMap = nextMapId != mapId && !HotelMapModel::Instance().IsUnlock(nextMapId);
    // Both answers have to be taken before UnLockRoom, which marks the next room as unlocked.
    bool isNew = opensMap || !IsRoomUnlock(nextId);
    UnLockRoom(nextId);
    if (opensMap) {
        // UnlockMap is given the map being left, because it reads the map to open from that one's
        // OpenMap. It waits for the end of the dialogue, or runs at once when there is none to
        // show.
        Action openMap = [=] { UnlockMap(mapId); };
        if (!TellOfFinishedRoom(currentRoomId, openMap, true)) openMap();
    } else if (isNew && next->IsToBeContinuedRoomLevel()) {
        TellOfFinishedRoom(currentRoomId, nullptr, true);
    } else if (isNew) {
        DebugUtil::LogTagged("解锁新Room", "UnlockNextNewRoomOrMap");
        TellOfFinishedRoom(currentRoomId, {this, [=, this] { EnterNormalRoomFromHomeState(nextId, true, true); }},
                           false);
    }
    return isNew;
}

void RoomManager::UnlockMap(int mapId) {
    auto map = WorldConfigModel::GetConfigMap(mapId);
    int opened = map ? map->OpenMap : 0;
    // Leaving early for a map that is already open keeps OnUnlockMap for real changes.
    if (!WorldConfigModel::IsConfigExistMap(opened) || HotelMapModel::Instance().IsUnlock(opened)) return;
    HotelMapModel::Instance().UnlockMap(opened);
    CommonEvent::DispatchEvent(EventEnum::OnUnlockMap, opened);
}

// So that a player who has never been there is shown the way once more.
void RoomManager::LockUnseenMapAgain() {
    const ClientMgr& client = ClientMgr::Instance();
    HotelMapModel& maps = HotelMapModel::Instance();
    // The thousands of a level id are its map: 3012 / 1000 gives 3.
    int newest = maps.GetLatestLevelId() / 1000;
    if (!client.IsMapMain() || newest == client.CurMapId() || maps.IsAlreadyShowDialog(newest)) return;
    DebugUtil::Log(
        "Map引导优化v3.0：当前进入Map{0}不是最新解锁的Map{1}"
        "，并且最新解锁Map重未进入过，则锁定最新Map，以便后续逻辑触发解锁流程",
        client.CurMapId(), newest);
    maps.LockMap(newest);
}

bool RoomManager::UnLockNewRoomCheck() {
    if (!_isInited) return false;
    // In the cup the mark starts at the stored cup room if it is still 0, and nothing is unlocked
    // until the main game has been passed.
    if (RoomSurroundings::IsInCup()) {
        if (HighestUnlocked() == 0) HighestUnlocked() = GetCurrentStorageChallengeCupRoomId();
        if (!RoomSurroundings::IsPastAllMain()) return false;
    }
    // The flag is cleared by the first check that gets this far; calls that returned above leave
    // it set.
    if (std::exchange(FirstUnLockNewRoomCheck, false)) LockUnseenMapAgain();
    int highest = HighestUnlocked();
    if (TryUnlockNewRoom(highest)) return true;
    auto mapOf = [&](int roomId) { return GetRoom(roomId) ? GetRoom(roomId)->Data().MapId() : -1; };
    // Needed after LockUnseenMapAgain: the map is locked again, but the mark still stands on its
    // first room. With room 5 in map 1 and the mark on room 6 in map 2, trying 6 asks for room 7;
    // trying 5 finds map 2 locked and opens it again. A missing room counts as map -1.
    return highest > 1 && mapOf(highest) != mapOf(highest - 1) && TryUnlockNewRoom(highest - 1);
}

// --- Completion -----------------------------------------------------------------------------------------------------

void RoomManager::OnNodeFirstPurchasedDialog(const BaseEvent& event) {
    int nodeId = event.Get<int>(1);
    // goOn runs exactly one way: after the dialogue, or directly if none is shown. The guide is
    // checked only after a dialogue.
    Action goOn{this, [this, then = event.Get<Action>(2)] { GoOnAfterFirstStyle(then); }};
    auto afterDialogue = [=] {
        HotelWorldGuideManager::Instance().CheckGuide(HotelWorldGuideStepEnum::ChangeBGGoToGame, nodeId);
        goOn();
    };
    auto trigger = DialogueTriggerType::OnRoomNodeUnlock;
    if (!DialogueModel::Instance().TryShowDialogue(trigger, std::to_string(nodeId), afterDialogue)) goOn();
}

void RoomManager::GoOnAfterFirstStyle(const Action& then) {
    // The purchase's own callback goes first, so the completion test sees whatever it has changed.
    then();
    RoomCompleteTest();
    TaskSystem::Model::Instance().CompleteTaskNode("CheckDecoProcessGuide");
}

// Statuses are compared by their order in the enum: with Own as the least, HaveItemPurchased
// passes and Unlock doesn't. Special nodes and those with a Node_Count never hold a room back.
bool RoomManager::IsCompletionDue(int leastStatus) const {
    if (!_currentInRoom || _currentInRoom->IsComplete()) return false;
    auto isDone = [&](const Ref<RoomNode>& node) {
        return node->Config().is_Specail == 1 || node->Config().Node_Count || node->NodeStatus() >= leastStatus;
    };
    Room::Nodes nodes = _currentInRoom->GetAllNodes();
    // all_of is true for an empty list, so a room without nodes has to be ruled out first.
    return !nodes.empty() && std::ranges::all_of(nodes, isDone);
}

void RoomManager::RoomCompleteTest() {
    // The window check keeps a second show from starting over one that is running.
    // OnRoomNodeComplete goes out below whether the room is finished or not.
    if (IsCompletionDue(RoomNode::Own) && !UIManager::Instance().IsWindowOpen(UINameConst::UIHomeComplete)) {
        CommonEvent::DispatchEvent(EventEnum::OnCompleteRoom, _currentInRoom->Id());
        OnCompleteRoom();
    }
    CommonEvent::DispatchEvent(EventEnum::OnRoomNodeComplete);
}

void RoomManager::OpenCompleteWindow(Action onEnd) {
    MethodInjector::I().ExHideUIForCompleteShow({this, &RoomManager::HideUIForCompleteShow});
    CommonEvent::DispatchEvent(EventEnum::OnRoomCompleteShow);
    Room& room = *_currentInRoom;
    RoomSurroundings::OpenCompleteWindow(room.ResId(), {&room, &Room::ToOriginDisplayState}, std::move(onEnd));
}

static void CloseCompleteWindow() { UIManager::Instance().CloseWindow(UINameConst::UIHomeComplete, true); }

// The window's end starts the room's show, and the show's end closes the window and goes on to
// OnRoomCompleteShowOver.
void RoomManager::OnCompleteRoom() {
    Action afterShow = [this] {
        CloseCompleteWindow();
        MethodInjector::I().ExOnRoomCompleteShowOver({this, &RoomManager::OnRoomCompleteShowOver});
    };
    OpenCompleteWindow({this, [=, this] { ExecuteCompleteRoomShow(afterShow); }});
}

// Plays the same show without its consequences: afterwards the music and the home screen come
// back, but no reputation is raised and no room unlocked.
void RoomManager::ManualOnCompleteRoom() {
    Action afterShow = [] {
        CloseCompleteWindow();
        AudioManager::ResumeAllMusic();
        RoomSurroundings::SlideHomeScreen(true);
    };
    OpenCompleteWindow({this, [=, this] {
                            // This runs later, when the window ends, so the room is asked for
                            // again.
                            if (_currentInRoom) _currentInRoom->ManaulExecuteRoomCompleteShow(afterShow);
                        }});
}

void RoomManager::HideUIForCompleteShow() { RoomSurroundings::SlideHomeScreen(false); }

void RoomManager::ExecuteCompleteRoomShow(Action onEnd) {
    if (_currentInRoom) _currentInRoom->ExecuteRoomCompleteShow(std::move(onEnd));
}

// As far as the room takes it, one star after another: nothing more may be bought here that would bring the next.
static void RaiseReputation(const Action& then) {
    auto& reputation = HotelReputationModel::Instance();
    // The level before the refresh decides whether to go round again: from 3 to 4 there is another
    // round, and if that one stays at 4, then() is called.
    const int mapId = ClientMgr::Instance().CurMapId(), before = reputation.GetCurLv(mapId);
    reputation.RefreshReputationUIAndReward(
        mapId, [=, &reputation] { reputation.GetCurLv(mapId) > before ? RaiseReputation(then) : then(); });
}

void RoomManager::OnRoomCompleteShowOver() {
    // The id is kept now because the share window and the rewards come in between, and the current
    // room may have changed by then.
    auto goOn = [this, roomId = _currentInRoom->Id()] {
        AudioManager::ResumeAllMusic();
        UnlockNextNewRoomOrMap(roomId);
    };
    UIFinishedRoomSaveShareController::Open([then = Action(this, goOn)] { RaiseReputation(then); });
}

// --- Cleaning -------------------------------------------------------------------------------------------------------

void RoomManager::OnBeforeGuideCheck() {
    if (!RoomSurroundings::IsInCup() || RoomSurroundings::HasCupCompletedCheck()) CheckNeedClean();
}

void RoomManager::CheckNeedClean() {
    if (_currentInRoom) DeployRoomCleanProcedure(_currentInRoom->NeedClean());
}

void RoomManager::DeployRoomCleanProcedure(bool show) {
    // The window is asked first: if it is closed or an effect is flying, the dirt in the room
    // stays as it is.
    if (_currentInRoom && RoomSurroundings::DeployCleanState(show)) _currentInRoom->ShowDirtyStuff(show);
}

void RoomManager::ExecuteClean(Action callback) {
    _currentInRoom->ExecuteClean(std::move(callback));
    // Sent without waiting for the callback, so listeners can't take it as the end of the
    // cleaning.
    CommonEvent::DispatchEvent(EventEnum::OnRoomClean);
}

void RoomManager::ManualExecuteClean() {
    RoomSurroundings::SlideHomeScreen(false);
    _currentInRoom->ManualExecuteClean([] { RoomSurroundings::SlideHomeScreen(true); });
    CommonEvent::DispatchEvent(EventEnum::OnRoomClean);
}

// --- Nodes ----------------------------------------------------------------------------------------------------------

void RoomManager::OnBuyDecoItemSuccess(const BaseEvent& event) {
    Ref<RoomNode> node = _currentInRoom ? _currentInRoom->GetNode(event.Get<int64_t>()) : nullptr;
    if (node) node->RefreshNodeStatus();
}

void RoomManager::OnRewardRoomItem(const BaseEvent& event) {
    Row<TableRoom_Item> style = DataVisiter::Instance().GetItemConfig(event.Get<int>());
    Row<TableRoom> room = style ? DataVisiter::Instance().GetRoomCfgByResId(style->RoomRes_id) : nullptr;
    if (!room) return DebugUtil::LogError("no room has the style {0}", event.Get<int>());
    // The room is found through the style, not through _currentInRoom, since a reward may belong
    // to another room.
    GetRoom(room->id)->Data().UnlockNode(NodeOfStyle(style->itemId));
    RoomSurroundings::UpdateBubbles();
}

int RoomManager::GetDecorLeastCost() {
    const RoomData::NodeRows& suggested = _currentInRoom->Data().SuggestNodesDic();
    // Without suggestions the cost is 0. Otherwise 10,000 is the ceiling: costs of 300 and 120
    // give 120, while a single one of 12,000 gives 10,000. Only counts are compared, not which
    // item is to be paid.
    int least = suggested.empty() ? 0 : 10'000;
    for (auto& [id, row] : suggested) least = std::min(least, ItemData::Parse(row->Unlock_Cost).Count);
    return least;
}

void RoomManager::RecordDecorLeastCost() {
    if (_currentInRoom) ClientMgr::Instance().SetDecorCurrentBuyNodeMinNeed(_currentInRoom->Id(), GetDecorLeastCost());
}

bool RoomManager::HasItemAffordByWand() {
    return _currentInRoom && std::ranges::any_of(_currentInRoom->GetAllNodes(),
                                                 [](auto& node) { return node->HaveItemCanDecorByWand(); });
}

bool RoomManager::IsNodeUnlock(int nodeId) {
    Row<TableRoom_Node> row = DataVisiter::Instance().GetNodeConfigById(nodeId);
    // Goes by the node's row, so it also answers for rooms the player isn't in; an unknown node
    // counts as locked.
    Ref<Room> room = row ? GetRoom(row->Nod_Room_ID) : nullptr;
    return room && room->Data().GetNodeStatus(nodeId) != RoomNode::Lock;
}

void RoomManager::ShowAllNodes(bool show) {
    // Hiding spares the nodes with a red point: their bubbles stay.
    for (auto& node : _currentInRoom->GetAllNodes()) node->ShowNodeBubble(show || node->HaveRedPointItem());
}

void RoomManager::ShowNodeForce(int nodeId) {
    if (Ref<RoomNode> node = _currentInRoom->GetNode(nodeId)) node->ShowNodeBubble(true);
}

Ref<Node> RoomManager::GetBubbleByRoomItem(int itemRowId) {
    // Bubbles are set by the decoration window, so without it there is none to hand out.
    if (!UIManager::Instance().IsWindowOpen(UINameConst::UIDecorationMain)) {
        DebugUtil::LogTagged("UIdecorationMain 未找到", "GetBubbleByRoomItem");
        return nullptr;
    }
    Row<TableRoom_Node> row = DataVisiter::Instance().GetNodeConfigByItem(itemRowId);
    Ref<RoomNode> node = row && _currentInRoom ? _currentInRoom->FindNode(row->id) : nullptr;
    return node ? node->Bubble : nullptr;
}

}  // namespace Gameplay
