/*
 * Runs the home scene: it chooses a room, enters the map of its hotel, then the room, and shows
 * the main screen when the room is ready. Control passes from Enter through EnterNormalRoom and
 * EnterHotel to RoomManager, which calls back OnRoomReady. The class holds no state of its own;
 * the current map, levels and rooms live in ClientMgr, HotelMapModel and RoomManager. Leaving
 * closes home's windows, completes the tweens, aborts the downloads and stops the tasks.
 */
#include "app/core/DebugUtil.h"
#include "app/core/Game.h"
#include "assets/download/DownloadManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "meta/home/GameStates.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "services/content/LevelResVisiter.h"
#include "services/settings/SetModel.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

using Gameplay::RoomManager;
using Gameplay::SubSystems::LevelResVisiter;

namespace {

// The room that the player is furnishing, with its hotel built behind it and ready to be played.
class SceneFsmHome : public FsmState {
public:
    SceneFsmHome() : FsmState(SceneType::Home) {}

private:
    // Rooms on map 9999 have no hotel, so EnterHotel leaves the current level alone for them.
    static constexpr int FirstRoomId = 1, MapOfEventRooms = 9999;

    void Enter(const Args&) override {
        ClientMgr& client = ClientMgr::Instance();
        RoomManager& rooms = RoomManager::Instance();
        if (!client.IsHomeUser) client.UpdateHomeUserTag();
        UIManager::Instance().ClearCanvasOrder();
        client.IsStartPlay = false;

        // FirstEnterRoom is cleared only when the main map is current, because && doesn't reach
        // the exchange otherwise. An entry from another kind of map thus leaves the first visit
        // for later.
        bool isFirstVisit = client.IsMapMain() && std::exchange(rooms.FirstEnterRoom, false);
        int roomId = rooms.TakeJumpToRoomId();
        // On a first visit the newest room wins even over one that TakeJumpToRoomId has named.
        if (isFirstVisit && IsNewHotelWaiting()) {
            Ferrunkit::DebugUtil::Log(
                "Map引导优化v3.0：即将进入Map{0}及Room{1}不是最新解锁的Map及房间，并且最新解锁Map{2}未通过第一关"
                "，直接进入最新Map的Room{3}",
                client.CurMapId(), roomId, HotelMapModel::Instance().GetLatestLevelId() / 1000,
                rooms.CurrentMaxUnlockRoom());
            roomId = rooms.CurrentMaxUnlockRoom();
        }
        EnterNormalRoom(roomId);
        if (isFirstVisit) {
            HotelMapModel::Instance().TryDownloadCurrentMap();
            HotelMapModel::Instance().TryDownloadLastestNextMap();
        }
        HapticsManager::SetActive(SetModel::ShakeEnable() && HapticsManager::Avaiable());
    }

    void Exit() override {
        Ferrunkit::DebugUtil::Log("Home Close");
        using namespace UINameConst;
        for (const char* path : {LevelProgressRewardUI, DeliveryUI, MapFinishUI, UpgradeUI}) {
            UIManager::Instance().CloseWindow(path, true);
        }
        Gameplay::GameState::StateInHome::Instance().Exit(Framework::Game::Instance());
        Tween::CompleteEverything();
        Ferrunkit::Asset::DownloadManager::Instance().AbortAllDownloadTask();
        // Also runs when no StartTask came before, as when a detour was taken in OnRoomReady.
        TaskSystem::Model::Instance().StopTask();
    }

    // The player has been welcomed to it, and has then gone back without playing there.
    static bool IsNewHotelWaiting() {
        HotelMapModel& progress = HotelMapModel::Instance();
        int levelId = progress.GetLatestLevelId(), mapId = HotelUtils::GetMapIdByLevelId(levelId);
        return HotelUtils::GetLevelCntByLevelId(levelId) == 1 && mapId != ClientMgr::Instance().CurMapId() &&
               progress.IsAlreadyShowDialog(mapId);
    }

    static void EnterNormalRoom(int roomId) {
        TryFixErrorMaxLevel();
        RoomManager& rooms = RoomManager::Instance();
        // An unknown id falls back to room 1, which has to exist, since its data is read right
        // after.
        if (!rooms.GetRoom(roomId)) roomId = FirstRoomId;
        int mapId = rooms.GetRoom(roomId)->Data().MapId();
        Ferrunkit::DebugUtil::Log("[EnterNormalRoom] 当前MapId: {0} RoomId: {1}", mapId, roomId);
        // The map comes from the room and not from the client, so a jump to a room of another
        // hotel changes the hotel too. It is entered before the room.
        EnterHotel(mapId);
        if (roomId == FirstRoomId) rooms.UnLockRoom(roomId);
        rooms.EnterRoom(roomId, &OnRoomReady);
        if (!rooms.CurrentInRoom()) OnRoomReady();  // a room that can't be shown doesn't keep home shut
    }

    static void EnterHotel(int mapId) {
        ClientMgr& client = ClientMgr::Instance();
        int before = client.CurMapId();
        // In the cup the room's map is ignored: the current one stays, and is entered again only
        // if there is no UpgradeModel.
        if (client.CurMapMode == eMapMode::ChallengeCup) {
            if (!client.UpgradeModel) client.EnterMap(before, false, eMapMode::ChallengeCup);
            return;
        }
        // Taken before mapId may change below, so that it speaks of the map that was asked for.
        bool hasHotel = mapId != MapOfEventRooms;
        // A hotel whose files aren't here is replaced by the first map, and the level below is
        // then chosen from that one.
        if (hasHotel && !LevelResVisiter::Instance().IsMapResReady(mapId)) mapId = ClientMgr::FirstMapId;
        if (hasHotel) {
            // A map's levels start at its id times 1000 plus 1. For map 12 with 12007 as its
            // latest level this gives 12007; if the latest is 0, max gives 12001, which keeps the
            // level within the map.
            client.SetCurLevelId(std::max(mapId * 1000 + 1, HotelMapModel::Instance().GetLatestLevelByMap(mapId)));
        }
        Ferrunkit::DebugUtil::Log("当前hotelmap:{0}", client.CurMapId());
        // CurMapId is read again because the new level can have changed it. If it is the same as
        // before and an UpgradeModel exists, the map isn't entered twice. For event rooms no level
        // was set, so only a missing model leads to EnterMap.
        if (client.CurMapId() != before || !client.UpgradeModel) client.EnterMap(client.CurMapId());
    }

    static void OnRoomReady() {
        // The first detour that takes the player ends this: neither the main screen nor the tasks
        // start then.
        for (const HomeDetour& detour : Registered<HomeDetour>::All()) {
            if (detour.TryTake()) return;
        }
        const ClientMgr& client = ClientMgr::Instance();
        auto screen = UIMainGroupController::Show();
        if (client.ShouldShowLevelReward()) screen->SetAllUIToOut();
        const CupAtHome* cup = CupAtHome::Find();
        if (cup && client.CurMapMode == eMapMode::ChallengeCup) cup->OnRoomReady();
        // Comes last, so that tasks start when the main screen and the cup are set up.
        TaskSystem::Model::Instance().StartTask();
    }

    static bool IsOfMainLine(int mapId) {
        return WorldConfigModel::IsConfigExistMap(mapId) && !HotelMapModel::IsActivityMap(mapId);
    }

    // Old saves may name a level of an event, or of no map at all, as their highest.
    static void TryFixErrorMaxLevel() {
        ClientMgr& client = ClientMgr::Instance();
        int maxLevel = client.MaxLevel();
        // A highest level of 0 is left as it is, and so is one whose map belongs to the main line.
        if (maxLevel == 0 || IsOfMainLine(HotelUtils::GetMapIdByLevelId(maxLevel))) return;
        // The first main line map in the list decides, whatever levels follow. If there is none,
        // the highest level stays unchanged.
        for (const auto& map : HotelMapModel::Instance().GetAllUnlockMap()) {
            if (!IsOfMainLine(map->MapId)) continue;
            Ferrunkit::DebugUtil::Log("修复maxLevel成功: old：{0}，new:{1}", maxLevel, int(map->LevelId));
            return client.SetMaxLevel(map->LevelId);
        }
    }
};
const OfferedScene<SceneFsmHome> NAMELESS;
// The comma expression turns the call into a value for a constant, so the scene is added during
// static initialization.
const bool NAMELESS = (World::AddScene("DecorationStart", [](Node& root) { root.AddChild("HomeMain"); }), true);

}  // namespace
