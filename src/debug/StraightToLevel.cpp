#include "debug/StraightToLevel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/home_tables/DataVisiter.h"
#include "config/world/WorldConfigModel.h"
#include "debug/ClickThrough.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "level/facts/GameBIManager.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelEnergyModel.h"
#include "services/content/DownloadUtils.h"
#include "services/content/LevelResVisiter.h"

static Routine PlayWhenHome(int levelId) {
    co_await Until(
        [] { return SceneFsm::HasInstance() && SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; });
    int mapId = HotelUtils::GetMapIdByLevelId(levelId);
    auto& content = Gameplay::SubSystems::LevelResVisiter::Instance();
    do {  // until all is there: a download may be broken off
        co_await DownloadUtils::DownloadRes(nullptr, mapId);
        co_await NextFrame();
    } while (WorldConfigModel::IsConfigExistMap(mapId) && !content.IsMapResReady(mapId));
    if (StraightToLevel::Prepare(levelId)) StraightToLevel::Enter();
}

void StraightToLevel::MoveInto(int mapId) {
    auto& rooms = Gameplay::RoomManager::Instance();
    if (rooms.CurrentStorageRoom()->Data().MapId() == mapId) return;
    for (const auto& [roomId, room] : DataVisiter::Instance().GetRooms()) {
        if (room->mapId != mapId) continue;
        rooms.UnLockRoom(roomId);
        return rooms.SetEnterRoomId(roomId);
    }
}

bool StraightToLevel::Prepare(int levelId) {
    int mapId = HotelUtils::GetMapIdByLevelId(levelId), number = HotelUtils::GetLevelCntByLevelId(levelId);
    auto hotel = WorldConfigModel::GetConfigMap(mapId);
    if (!hotel || number < 1 || number > hotel->LevelLimit) {
        Ferrunkit::DebugUtil::LogError("there is no level {0}", levelId);
        return false;
    }

    auto& progress = HotelMapModel::Instance();
    for (const auto& earlier : WorldConfigModel::GetConfigMaps(true)) {
        // An event's hotel counts on what the first one teaches.
        if (hotel->IsActivityMap ? earlier->MapId != ClientMgr::FirstMapId : earlier->MapId >= mapId) continue;
        int passed = earlier->MapId * 1000 + std::min(earlier->LevelCount + 1, earlier->LevelLimit);
        progress.UnlockMap(earlier->MapId);
        progress.StorageLevelId(earlier->MapId, std::max(passed, progress.GetLatestLevelByMap(earlier->MapId)));
    }
    progress.UnlockMap(mapId);
    progress.DEBUG_SetCleanMapLevelState(mapId, false);
    progress.StorageLevelId(mapId, levelId);
    MoveInto(mapId);

    ClientMgr& client = ClientMgr::Instance();
    if (!hotel->IsActivityMap && levelId > ClientMgr::FirstLevelId)
        client.SetMaxLevel(std::max(client.MaxLevel(), levelId));
    if (HotelEnergyModel::Instance().IsEnergyEmpty()) HotelEnergyModel::Instance().SetEnergyFull();
    client.EnterMap(mapId, true, HotelMapModel::GetActivityMapType(mapId));
    return client.MapBaseController && client.CurLevelId() == levelId;
}

void StraightToLevel::Enter(const std::vector<int>& boosters) {
    ClientMgr& client = ClientMgr::Instance();
    client.IsStartPlay = true;
    GameBIManager::Instance().EnterLevel(client.CurLevelId(), false);
    SceneCover cover;
    cover.Type = SceneCover::Black;
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::HotelGame, cover, {boosters});
}

void StraightToLevel::AtStart(int levelId) {
    AgreeAtStart();
    World::Instance().StayingRoot().AddChild("StraightToLevel").StartRoutine(PlayWhenHome(levelId));
}
