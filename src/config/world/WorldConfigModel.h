#pragma once
#include "config/home_tables/HomeTables.h"
#include "config/world/WorldTables.h"
#include "engine/core/Delegate.h"
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

// What belongs to a map beyond its row.
struct MapsExtend {
    int MapId = 0;
    Rows<TableRoom> HomeRoomList;
};

// Knows the worlds, their maps and the order of these. What isn't there is none; `onlyMain` leaves out those of events.
class WorldConfigModel : public Singleton<WorldConfigModel> {
public:
    using Worlds = Tamberlo::ConfigHub::World::Worlds;
    using Maps = Tamberlo::ConfigHub::World::Maps;
    using MapThemes = Tamberlo::ConfigHub::World::MapThemes;
    using MapsUserGroup = Tamberlo::ConfigHub::World::MapsUserGroup;

    static constexpr int FirstMapId = 11;

    void Init();

    static Row<Worlds> GetConfigWorld(int worldId, bool onlyMain = false);
    static Row<Worlds> GetConfigWorldByCoinId(int coinId);
    static bool IsConfigExistWorld(int worldId) { return bool(GetConfigWorld(worldId)); }
    static bool IsTheLastWorld(int worldId);

    static Row<Maps> GetConfigMap(int mapId, bool onlyMain = false);
    static Rows<Maps> GetConfigMaps(bool onlyMain);
    static Rows<Maps> GetConfigMapsByWorld(int worldId);
    static Row<Maps> GetConfigMapWithType(int mode);
    static Row<MapThemes> GetConfigMapTheme(int mapId);
    static Row<MapsUserGroup> GetConfigMapUserGroup(int mapId);  // how the map is balanced for this player
    static Row<MapsExtend> GetConfigMapExtend(int mapId);
    static bool IsConfigExistMap(int mapId) { return bool(GetConfigMap(mapId)); }

    static Row<Maps> GetNextHotelMapConfig(int mapId);
    static bool IsTheLastMap(int mapId) { return !GetNextHotelMapConfig(mapId); }
    static bool IsTheLastMapInGame(int mapId);
    static int GetTheLastMapInGame();

    static bool IsLoopLevel(int levelId);
    static int GetMapLevelCount(int mapId);

    int MaxMainLineMapId = 0;
    Rows<TableRoom> AllRoomList;
    Rows<TableRoom> ChallengeCupRoomList;  // by id
    Rows<TableRoom> ChallengeCupTodayRoomList;
    int DefaultChallengeCupRoomId = 0;
    bool NeedReloadMapConfig = false;  // the player's balancing has changed since the map's tables were loaded

    // Answered by the feature that knows. Init asks it, so it must be set by a start step that comes before.
    Hook<void()> RoomDataTransferCheck{[] {}};

private:
    void LoadUserGroups(bool isReload);
    void ReloadUserGroups() { LoadUserGroups(true); }

    // As they were at the start of the game.
    OrderedMap<int, Row<Worlds>> _worlds;
    OrderedMap<int, Row<Maps>> _maps;
    Rows<Maps> _mainMaps;
    OrderedMap<int, Rows<Maps>> _mapsOfWorlds;
    OrderedMap<int, Row<MapThemes>> _themes;
    OrderedMap<int, Row<MapsExtend>> _extends;
    OrderedMap<int, Row<MapsUserGroup>> _userGroups;
};
