/*
 * Asks the registered map keepers to fetch a map's resources before they are needed: the map where
 * the player is, the one of the latest level, or the one after it. Each entry point picks a map id
 * and leaves the asking and logging to TryDownloadMap, whose answer tells whether a keeper
 * reported a fetch.
 */
#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "player/Whereabouts.h"
#include "player/progress/HotelMapModel.h"

using Ferrunkit::DebugUtil;

// In the message {0} is that map, and {1} the one where the player is.
static bool TryDownloadMap(int mapId, const char* message) {
    bool isFetched = false;
    for (const MapKeeper& keeper : Registered<MapKeeper>::All()) {
        // The |= doesn't stop at the first success, so each keeper with a Fetch is asked.
        if (keeper.Fetch) isFetched |= keeper.Fetch(mapId);
    }
    if (isFetched) DebugUtil::Log(message, mapId, Whereabouts::Instance().CurMapId());
    return isFetched;
}

bool HotelMapModel::TryDownloadCurrentMap() {
    return TryDownloadMap(Whereabouts::Instance().CurMapId(),
                          "Map自动下载机制-0: 当前所在Map{0}的资源未下载，触发自动下载Map{0}的资源");
}

bool HotelMapModel::TryDownloadLastestMap() {
    return TryDownloadMap(GetLatestLevelId() / HotelConst::MapGrade,
                          "Map自动下载机制-1: 当前最新Map{0}的资源未下载，触发自动下载Map{0}的资源");
}

bool HotelMapModel::TryDownloadLastestNextMap() {
    const Whereabouts& client = Whereabouts::Instance();
    auto map = WorldConfigModel::GetConfigMap(client.CurMapId());
    if (!map || map->OpenMap < 1 || map->MapId != GetLatestLevelId() / HotelConst::MapGrade) return false;
    // The level must lie strictly beyond DownloadUnlockLevel: with 10 there, level 10 asks for
    // nothing and level 11 does.
    return client.CurLevelId() > map->DownloadUnlockLevel &&
           TryDownloadMap(map->OpenMap,
                          "Map自动下载机制-2: 当前最新Map{1}的下一个Map{0}资源未下载，触发自动下载Map{0}的资源");
}
