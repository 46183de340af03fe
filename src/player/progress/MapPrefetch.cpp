#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "player/Whereabouts.h"
#include "player/progress/HotelMapModel.h"

static bool TryDownloadMap(int mapId) {
    bool isFetched = false;
    for (const MapKeeper& keeper : Registered<MapKeeper>::All()) {
        if (keeper.Fetch) isFetched |= keeper.Fetch(mapId);
    }
    return isFetched;
}

bool HotelMapModel::TryDownloadCurrentMap() { return TryDownloadMap(Whereabouts::Instance().CurMapId()); }
bool HotelMapModel::TryDownloadLastestMap() { return TryDownloadMap(GetLatestLevelId() / HotelConst::MapGrade); }

bool HotelMapModel::TryDownloadLastestNextMap() {
    const Whereabouts& client = Whereabouts::Instance();
    auto map = WorldConfigModel::GetConfigMap(client.CurMapId());
    if (!map || map->OpenMap < 1 || map->MapId != GetLatestLevelId() / HotelConst::MapGrade) return false;
    if (client.CurLevelId() <= map->DownloadUnlockLevel || !TryDownloadMap(map->OpenMap)) return false;
    Ferrunkit::DebugUtil::Log("Map自动下载机制-2: 当前最新Map{0}的下一个Map{1}资源未下载，触发自动下载Map{2}的资源",
                              map->MapId, map->OpenMap, map->OpenMap);
    return true;
}
