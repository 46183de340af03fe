/*
 * Asks every registered fetcher for a hotel map ahead of need: the current map, the map of the
 * latest level, or the one that opens after it. Each request reports true if at least one fetcher
 * did.
 */
#include "app/core/Registered.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "meta/progress/HotelMapModel.h"

static bool TryDownloadMap(int mapId) {
    bool isFetched = false;
    // The |= doesn't stop at the first success, so later fetchers are asked as well.
    for (const MapFetcher& fetcher : Registered<MapFetcher>::All()) isFetched |= fetcher.Fetch(mapId);
    return isFetched;
}

bool HotelMapModel::TryDownloadCurrentMap() { return TryDownloadMap(ClientMgr::Instance().CurMapId()); }
bool HotelMapModel::TryDownloadLastestMap() { return TryDownloadMap(GetLatestLevelId() / HotelConst::MapGrade); }

bool HotelMapModel::TryDownloadLastestNextMap() {
    const ClientMgr& client = ClientMgr::Instance();
    auto map = WorldConfigModel::GetConfigMap(client.CurMapId());
    // The following map is wanted only while the player is in the newest map.
    if (!map || map->OpenMap < 1 || map->MapId != GetLatestLevelId() / HotelConst::MapGrade) return false;
    return client.CurLevelId() > map->DownloadUnlockLevel && TryDownloadMap(map->OpenMap);
}
