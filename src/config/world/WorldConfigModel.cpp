#include "config/world/WorldConfigModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/home_tables/DataVisiter.h"
#include "config/world/WorldConfigManager.h"
#include "save/Save.h"
#include "save/StorageManager.h"

using Ferrunkit::DebugUtil;

static const Registered<StartStep> NAMELESS{
    {"Tamberlo.Config.WorldConfigModel", [] { WorldConfigModel::Instance().Init(); }}};

// The table as it is now, with what the server may have changed since the start.
template <class T>
static Rows<T> Now() {
    return Tamberlo::ConfigHub::World::WorldConfigManager::Instance().GetConfig<T>();
}

void WorldConfigModel::Init() {
    _worlds.clear();
    for (auto& world : Now<Worlds>()) _worlds.Set(world->WorldId, world);

    AllRoomList = std::initializer_list<Row<TableRoom>>();
    for (auto& [id, room] : DataVisiter::Instance().GetRooms()) AllRoomList.push_back(room);

    _mapsOfWorlds.clear();
    _maps.clear();
    _themes.clear();
    _extends.clear();
    Rows<Maps> maps = Now<Maps>();
    for (auto& map : maps) {
        _mapsOfWorlds[map->WorldId].push_back(map);
        _maps.Set(map->MapId, map);
        if (!map->MapTheme.empty()) {
            _themes.Set(map->MapId, Now<MapThemes>().First(&MapThemes::ThemeKey, map->MapTheme));
        }
        auto rooms = AllRoomList.Where([&](auto& room) { return room.mapId == map->MapId; });
        _extends.Set(map->MapId, Row(MapsExtend{map->MapId, rooms}));
    }
    _mainMaps = maps.Where([](auto& map) { return !map.IsActivityMap; });
    MaxMainLineMapId = 0;
    for (auto& map : _mainMaps) {
        if (map->IsInGame) MaxMainLineMapId = std::max(MaxMainLineMapId, map->MapId);
    }

    ChallengeCupRoomList = AllRoomList.Where([](auto& room) { return room.IsChallengeCupRoom; });
    std::ranges::stable_sort(ChallengeCupRoomList, {}, [](auto& room) { return room->id; });
    DefaultChallengeCupRoomId = ChallengeCupRoomList.empty() ? 0 : ChallengeCupRoomList[0]->id;
    auto* save = StorageManager::Instance().GetStorage<StorageHotel>();  // tools have none
    int cupMap = save ? int(save->StorageChallengeCup.CurrentHotelId) : 0;
    ChallengeCupTodayRoomList = AllRoomList.Where([&](auto& room) { return room.mapId == cupMap; });

    LoadUserGroups(false);
    EventDispatcher::Instance().ListenOnce("OnConfigHubUpdated", {this, &WorldConfigModel::ReloadUserGroups});
    RoomDataTransferCheck();
}

void WorldConfigModel::LoadUserGroups(bool isReload) {
    Rows<MapsUserGroup> groups = Now<MapsUserGroup>();
    int group = groups.empty() ? 0 : groups[0]->UserGroup;
    DebugUtil::Log("ABTest: use default MapsUserGroup, userGroup:{0}", group);
    DebugUtil::Log("ABTest: {0} config, UserGroup:{1}", isReload ? "Reload" : "Init", group);
    _userGroups.clear();
    for (auto& row : groups) _userGroups.Set(row->MapId, row);
    if (isReload) NeedReloadMapConfig = true;
}

Row<WorldConfigModel::Worlds> WorldConfigModel::GetConfigWorld(int worldId, bool onlyMain) {
    Row<Worlds> world = Instance()._worlds.Get(worldId);
    return world && onlyMain && world->IsActivityWorld ? nullptr : world;
}

Row<WorldConfigModel::Worlds> WorldConfigModel::GetConfigWorldByCoinId(int coinId) {
    return Now<Worlds>().First(&Worlds::CoinId, coinId);
}

bool WorldConfigModel::IsTheLastWorld(int worldId) {
    return worldId > 0 && std::ranges::none_of(Instance()._worlds, [&](auto& entry) {
               return entry.first > worldId && !entry.second->IsActivityWorld;
           });
}

Row<WorldConfigModel::Maps> WorldConfigModel::GetConfigMap(int mapId, bool onlyMain) {
    Row<Maps> map = Instance()._maps.Get(mapId);
    return map && onlyMain && map->IsActivityMap ? nullptr : map;
}

Rows<WorldConfigModel::Maps> WorldConfigModel::GetConfigMaps(bool onlyMain) {
    return onlyMain ? Instance()._mainMaps : Now<Maps>();
}

Rows<WorldConfigModel::Maps> WorldConfigModel::GetConfigMapsByWorld(int worldId) {
    return Instance()._mapsOfWorlds.Get(worldId);
}

Row<WorldConfigModel::Maps> WorldConfigModel::GetConfigMapWithType(int mode) {
    return Now<Maps>().First(&Maps::ActivityMapType, mode);
}

Row<WorldConfigModel::MapThemes> WorldConfigModel::GetConfigMapTheme(int mapId) {
    return Instance()._themes.Get(mapId);
}

Row<WorldConfigModel::MapsUserGroup> WorldConfigModel::GetConfigMapUserGroup(int mapId) {
    return Instance()._userGroups.Get(mapId);
}

Row<MapsExtend> WorldConfigModel::GetConfigMapExtend(int mapId) { return Instance()._extends.Get(mapId); }

Row<WorldConfigModel::Maps> WorldConfigModel::GetNextHotelMapConfig(int mapId) {
    Row<Maps> map = Now<Maps>().First(&Maps::MapId, mapId);
    return map && map->OpenMap != 0 ? GetConfigMap(map->OpenMap) : nullptr;
}

bool WorldConfigModel::IsTheLastMapInGame(int mapId) {
    Row<Maps> map = Now<Maps>().First(&Maps::MapId, mapId);
    return map && map->IsInGame && !map->IsActivityMap && IsTheLastMap(mapId);
}

int WorldConfigModel::GetTheLastMapInGame() {
    int last = 0;
    for (auto& map : Now<Maps>()) {
        if (IsTheLastMapInGame(map->MapId)) last = map->MapId;
    }
    return last;
}

bool WorldConfigModel::IsLoopLevel(int levelId) {
    Row<Maps> map = levelId > 0 ? GetConfigMap(levelId / 1000) : nullptr;
    return !map || levelId % 1000 > map->LevelCount;
}

int WorldConfigModel::GetMapLevelCount(int mapId) {
    Row<Maps> map = GetConfigMap(mapId);
    return map ? map->LevelCount : 0;
}
