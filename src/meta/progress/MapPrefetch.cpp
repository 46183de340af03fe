#include "app/core/DebugUtil.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "meta/progress/HotelMapModel.h"
#include "net/APIManager.h"
#include "services/content/DownloadUtils.h"
#include "services/content/LevelResVisiter.h"

static bool TryDownloadMap(int mapId) {
    if (Gameplay::SubSystems::LevelResVisiter::Instance().IsMapResReady(mapId)) return false;
    if (!Ferrunkit::Network::API::APIManager::Instance().HasNetwork()) return false;
    Ferrunkit::DebugUtil::Log("map {0} is fetched before it is needed", mapId);
    Routines::Start(DownloadUtils::DownloadRes(nullptr, mapId));
    return true;
}

bool HotelMapModel::TryDownloadCurrentMap() { return TryDownloadMap(ClientMgr::Instance().CurMapId()); }
bool HotelMapModel::TryDownloadLastestMap() { return TryDownloadMap(GetLatestLevelId() / HotelConst::MapGrade); }

bool HotelMapModel::TryDownloadLastestNextMap() {
    const ClientMgr& client = ClientMgr::Instance();
    auto map = WorldConfigModel::GetConfigMap(client.CurMapId());
    if (!map || map->OpenMap < 1 || map->MapId != GetLatestLevelId() / HotelConst::MapGrade) return false;
    return client.CurLevelId() > map->DownloadUnlockLevel && TryDownloadMap(map->OpenMap);
}
