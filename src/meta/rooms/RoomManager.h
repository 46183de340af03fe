#pragma once
#include <map>
#include <memory>
#include <string>

#include "app/buses/EventDispatcher.h"
#include "app/core/SubSystem.h"
#include "engine/core/Delegate.h"
#include "engine/core/Math.h"
#include "engine/scene/Routine.h"
#include "save/StorageBase.h"

class Room;

namespace Gameplay {

// The rooms of the home: which one is shown, the way from one to the next, and their cleaning and completion. In the
// challenge cup, "current" and "unlocked" speak of the cup's rooms.
class RoomManager : public Framework::GlobalSystem<RoomManager> {
public:
    static constexpr const char* TypeName = "Gameplay.RoomManager";

    RoomManager();
    ~RoomManager() override;
    void InitRooms();  // afresh at each loading, with the save that is in force then
    void Release() override;
    bool IsInited() const { return _isInited; }

    int PlayingChapterId = 0;  // the world of the room entered last
    int LastEnterRoomId = 0;   // may be an event's: see RoomToReturnTo
    bool FirstEnterRoom = true, FirstUnLockNewRoomCheck = true;

    // --- Which room -------------------------------------------------------------------------------------------------
    Ref<Room> GetRoom(int roomId);
    Ref<Room> CurrentInRoom() const { return _currentInRoom; }
    Ref<Room> CurrentStorageRoom();
    Ref<Room> CurrentInOrStrorageRoom();
    int GetCurrentStorageRoomId() const;
    int GetCurrentStorageChallengeCupRoomId();
    int CurrentMaxUnlockRoom() const;
    int CurrentMaxChallengeCupUnlockRoom() const;
    bool IsRoomUnlock(int roomId) const;
    static bool IsEventRoom(int roomId) { return roomId > 500; }
    static int RoomToStartIn();  // the stored one; where that can't be entered, the last before it that can
    int RoomToReturnTo() const;  // the one entered last; the stored one in place of an event's
    void SetEnterRoomId(int roomId);
    void SetJumpToRoomId(int roomId) { _jumpToRoomId = roomId; }
    int TakeJumpToRoomId();  // the jump, once; else the stored room

    static int GetChapterIdByRoomId(int roomId);
    int GetCurrentChapterId() const { return PlayingChapterId ? PlayingChapterId : GetMaxUnlockChapterId(); }
    int GetMaxUnlockChapterId() const;
    void SetCurrentChapter(int chapterId);  // never lowers it

    // --- Coming and going -------------------------------------------------------------------------------------------
    // Three frames after the room stands, callBack runs and the game enters StateInHome.
    void EnterRoom(int roomId, Action callBack = nullptr);
    void EnterSpecialRoomFromHomeState(int roomId, Action onRoomInitOver) { EnterRoom(roomId, onRoomInitOver); }
    void EnterNormalRoomFromHomeState(int roomId, bool showCutScene, bool needCheckChain);
    void ExitRoom();

    // --- Unlocking (RoomProgress.cpp); true: a room has been unlocked -----------------------------------------------
    void UnLockRoom(int roomId);
    bool TryUnlockNewRoom(int roomId);
    bool UnlockNextNewRoomOrMap(int currentRoomId);
    static void UnlockMap(int mapId);  // the one that this map opens
    bool UnLockNewRoomCheck();

    // --- The room that is shown -------------------------------------------------------------------------------------
    void RoomCompleteTest();
    void OnCompleteRoom();
    void ManualOnCompleteRoom();  // the show alone
    void HideUIForCompleteShow();
    void ExecuteCompleteRoomShow(Action onEnd);
    void OnRoomCompleteShowOver();

    void CheckNeedClean();
    void DeployRoomCleanProcedure(bool show);
    void ExecuteClean(Action callback);
    void ManualExecuteClean();

    int GetDecorLeastCost();
    void RecordDecorLeastCost();
    bool HasItemAffordByWand();
    bool IsNodeUnlock(int nodeId);
    void ShowAllNodes(bool show);
    void ShowNodeForce(int nodeId);
    Ref<Node> GetBubbleByRoomItem(int itemRowId);

    // Takes a photo for a TakesRoomPhoto window, which is opened with {target, Delegate<void(bool)> onShareOver}.
    void CaptureRoom(Vec2 target, Delegate<void(bool)> onShareOver = nullptr, const std::string& newUiPath = "");

private:
    void InitStorage();
    static Saved<int>& HighestUnlocked();
    static void Listen(const char* event, EventListener listener, bool listen);
    bool IsCompletionDue(int leastStatus) const;  // of the nodes that count; and the celebration hasn't been held
    void GoOnAfterFirstStyle(const Action& then);
    bool TellMissingContent(int roomId);
    void Show(Room& room, Action callBack);
    Routine HandOverToHome(Action callBack);
    void ListenToDecoration(bool listen);
    void LockUnseenMapAgain();
    void OpenCompleteWindow(Action onEnd);
    void OnNodeFirstPurchasedDialog(const BaseEvent& event);  // room, node, Action afterwards
    void OnBuyDecoItemSuccess(const BaseEvent& event);        // node
    void OnRewardRoomItem(const BaseEvent& event);            // the row of a style
    void OnBeforeGuideCheck();

    bool _isInited = false;
    std::map<int, std::unique_ptr<Room>> _roomsDic;
    Ref<Room> _currentInRoom;
    int _jumpToRoomId = -1;
    RoutineHandle _handOver;
};

}  // namespace Gameplay
