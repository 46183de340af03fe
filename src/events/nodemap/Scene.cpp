/*
 * Moves the player into the event's scene and out of it, and decides what a wish to play leads to.
 * Model::Enter and Model::Quit only start the change; the scene's state then closes old windows,
 * readies the hotel and opens UIMain. TryEnterLevel chooses between the level window, the ticket
 * offer and the notice. IsRetryUINow carries the wish to play across a change of scene.
 */
#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "events/nodemap/Model.h"
#include "events/nodemap/Popups.h"
#include "events/nodemap/UIMain.h"
#include "level/ClientMgr.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/home/HomeRows.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/RoomManager.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"

namespace EventHalloween2022 {

namespace {

// The map of the trail, with the event's hotel built behind it. Its levels lead back here.
class TrailScene : public FsmState {
public:
    TrailScene() : FsmState(SceneType::Halloween2022) {}

private:
    void Enter(const Args&) override {
        ClientMgr& client = ClientMgr::Instance();
        CloseWindows();
        CupAtHome::ReturnToMainGame();
        UIManager::Instance().ClearCanvasOrder();
        client.IsStartPlay = false;
        if (!Model::Instance().IsIn(Activity::Phase::Both)) return PassOnToHome();

        // The hotel comes first, as the music below is chosen by the map the client is on.
        Model::Instance().EnterHotel();
        UIMain::Open();
        AudioManager::PlayMusic(WorldConfigModel::GetConfigMap(client.CurMapId())->HomeMusic);
    }

    void Exit() override {
        Ferrunkit::DebugUtil::Log("Event Close");
        CloseWindows();
        UIMain::Close();
    }

    static void CloseWindows() {
        UIManager::Instance().CloseAllOpenWindows(true);
        UIManager::Instance().CloseWindow(UINameConst::UpgradeUI, true);
        if (auto window = LevelObjWindow::Get()) window->CloseWindowWithinUIMgr(true);
    }

    // The event has ended during a level. The screen is still covered.
    static void PassOnToHome() {
        // A retry asked for in the ended event mustn't open a window at home.
        GameStaticMemberManager::Instance().IsRetryUINow = false;
        ::SceneFsm::Instance().ChangeScene(SceneType::Home);
    }
};
const OfferedScene<TrailScene> NAMELESS;

}  // namespace

bool Model::IsInScene() { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Halloween2022; }

void Model::Enter() {
    if (IsInScene() || !IsIn(Phase::Both)) return;
    TaskSystem::Model::Instance().StopTask();
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Halloween2022, {.BgMapId = _base->MapId});
}

void Model::Quit(bool useLastRoom) {
    auto& rooms = Gameplay::RoomManager::Instance();
    // The room is set before the change starts. Closing the trail returns to the last room, while
    // the notice leads to the newest unlocked one.
    rooms.SetEnterRoomId(useLastRoom ? rooms.RoomToReturnTo() : rooms.CurrentMaxUnlockRoom());
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {});
}

// The trail says which level is next: one that was won after the time of play has moved only the hotel on.
void Model::EnterHotel() {
    ClientMgr& client = ClientMgr::Instance();
    int next = GetNextLevelId();
    HotelMapModel::Instance().UnlockMap(_base->MapId);
    if (next != 0) RewindHotel(next);
    // After the last level only the map has to match. Otherwise the level must too: if the trail
    // is at level 12 and the client already at 13, the record is rewound to 12 and the map entered
    // again.
    bool isReady = client.CurMapId() == _base->MapId && (next == 0 || client.CurLevelId() == next);
    if (!isReady) client.EnterMap(_base->MapId, true, eMapMode::Halloween);
}

void Model::RewindHotel(int levelId) const {
    auto hotel = HotelMapModel::Instance().GetStorageByMapID(_base->MapId);
    // This changes the stored hotel only; a map that is already loaded follows through EnterMap.
    hotel->LevelId = levelId;
    hotel->IsCleanLevel = false;
    hotel->OverLevelCount = 0;
}

// True only if the level window has opened. Offering a ticket or showing the notice still returns
// false, and with showOtherUi off a missing ticket passes silently.
bool Model::TryEnterLevel(bool showOtherUi) {
    constexpr bool showsHomeOnClose = false;
    if (!IsActivityOpened() || HasPassedAllLevel()) return false;
    if (ResEnoughToJoinLevel()) return bool(LevelObjWindow::Open(UIWindowType::PopupTip, {showsHomeOnClose}));
    if (!showOtherUi) return false;
    if (CanBuyTicket()) {
        UIBuyTicket::Open();
    } else {
        UINotice::Open();
    }
    return false;
}

bool Model::TryEnterLevelAgain() {
    // Reading the flag also clears it, so one request is served once. The result is true even if
    // no level window could open, which tells the caller that the request has been dealt with.
    if (!std::exchange(GameStaticMemberManager::Instance().IsRetryUINow, false)) return false;
    TryEnterLevel(true);
    return true;
}

}  // namespace EventHalloween2022
