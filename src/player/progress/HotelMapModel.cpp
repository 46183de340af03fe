/*
 * Reads and changes the saved record of each map, and answers questions about a map from its table
 * row. A level id is the map's id times MapGrade plus the level's number, so division gives the
 * map and the remainder the number. Records are kept with the highest map first, which
 * GetLatestLevelId relies on. GetStorageByMapID makes a missing record for a map in the tables,
 * while ExistingRecord just looks; most row getters fall back to a neutral value for a map without
 * a row.
 */
#include "player/progress/HotelMapModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::DebugUtil;
using HotelConst::MapGrade;
using MapRow = WorldConfigModel::Maps;

// --- Records --------------------------------------------------------------------------------------------------------

static Shared<StorageMap> ExistingRecord(int mapId) {
    // Adds nothing to the save, unlike GetStorageByMapID.
    for (auto map : Save::Hotel().Maps) {
        if (map->MapId == mapId) return map;
    }
    return {};
}

// Callers must expect an empty answer: a map that has no record and isn't in the tables gets none.
Shared<StorageMap> HotelMapModel::GetStorageByMapID(int mapId) {
    if (auto map = ExistingRecord(mapId)) return map;
    if (!WorldConfigModel::IsConfigExistMap(mapId)) {
        DebugUtil::Log("请注意，这里出了大问题.mapId={0}", mapId);
        return {};
    }
    auto map = Shared<StorageMap>::New();
    map->MapId = mapId;
    // A new map begins at level number 1.
    map->LevelId = mapId * MapGrade + 1;
    auto& maps = Save::Hotel().Maps;  // the highest first
    auto isHigher = [mapId](const auto& other) { return other->MapId > mapId; };
    // The number of higher maps is the place: with 5, 3 and 1 saved, map 4 has one above it and
    // goes in at 1, giving 5, 4, 3, 1.
    maps.Insert(size_t(std::count_if(maps.begin(), maps.end(), isHigher)), map);
    return map;
}

// A field of the map's record; 0 or false without one.
template <class T>
static T ReadRecord(int mapId, Saved<T> StorageMap::* field) {
    // Even a plain read may add a record here, for a map that is in the tables.
    auto map = HotelMapModel::Instance().GetStorageByMapID(mapId);
    return map ? T((*map).*field) : T();
}

template <class T>
static void WriteRecord(int mapId, Saved<T> StorageMap::* field, T value) {
    if (auto map = HotelMapModel::Instance().GetStorageByMapID(mapId)) (*map).*field = value;
}

std::vector<Shared<StorageMap>> HotelMapModel::GetAllUnlockMap() const {
    std::vector<Shared<StorageMap>> unlocked;
    for (auto map : Save::Hotel().Maps) {
        if (map->Unlock) unlocked.push_back(map);
    }
    return unlocked;
}

bool HotelMapModel::IsUnlock(int mapId) { return ReadRecord(mapId, &StorageMap::Unlock); }
void HotelMapModel::UnlockMap(int mapId) { WriteRecord(mapId, &StorageMap::Unlock, true); }
void HotelMapModel::LockMap(int mapId) {
    WriteRecord(mapId, &StorageMap::Unlock, false);
    DebugUtil::Log("锁定Map：{0}", mapId);
}
bool HotelMapModel::IsAlreadyShowDialog(int mapId) { return ReadRecord(mapId, &StorageMap::AlreadyShowDialog); }

// --- Levels ---------------------------------------------------------------------------------------------------------

int HotelMapModel::GetLatestLevelId() {
    for (auto map : Save::Hotel().Maps) {
        // The highest unlocked map that isn't an activity map wins; MaxMapID is set along the way.
        if (!map->Unlock || IsActivityMap(map->MapId)) continue;
        MaxMapID = map->MapId;
        return map->LevelId;
    }
    DebugUtil::Log("初始化地图:{0}", WorldConfigModel::FirstMapId);
    // Nothing fits, so the first map is unlocked. MaxMapID isn't touched on this path.
    UnlockMap(WorldConfigModel::FirstMapId);  // for a new player
    return GetLatestLevelByMap(WorldConfigModel::FirstMapId);
}

int HotelMapModel::GetLatestLevelByMap(int mapId) {
    if (auto map = GetStorageByMapID(mapId)) return map->LevelId;
    DebugUtil::Log("这里出了大错误，获取指定Map的最新关卡 {0}", mapId);
    return 0;
}

// A level for a map without a record is dropped; no record is made for it.
void HotelMapModel::StorageLevelId(int mapId, int levelId) {
    if (auto map = ExistingRecord(mapId)) map->LevelId = levelId;
}

bool HotelMapModel::IsArrivedLevel(int levelId) {
    auto map = ExistingRecord(levelId / MapGrade);
    // Both ids belong to the same map here, so comparing them compares the level numbers.
    return map && map->Unlock && map->LevelId >= levelId;
}

bool HotelMapModel::IsCompleteNormalLevel(int mapId) {
    // The latest level is the one still to be played: with 40 levels in the table, number 40 isn't
    // complete yet and 41 is.
    return WorldConfigModel::GetMapLevelCount(mapId) < GetLatestLevelByMap(mapId) % MapGrade;
}

bool HotelMapModel::IsMapInLoopLevel(int mapId) { return WorldConfigModel::IsLoopLevel(GetLatestLevelByMap(mapId)); }

bool HotelMapModel::IsCleanLevel(int mapId) { return ReadRecord(mapId, &StorageMap::IsCleanLevel); }
void HotelMapModel::CleanMapLevel(int mapId) {
    WriteRecord(mapId, &StorageMap::IsCleanLevel, true);
    DebugUtil::Log("通关Map{0}所有关卡", mapId);
}
int HotelMapModel::GetOverLevelCount(int mapId) { return ReadRecord(mapId, &StorageMap::OverLevelCount); }

// Adds one to the count; DEBUG_SetOverLevelCount sets it outright.
void HotelMapModel::SetOverLevelCount(int mapId) {
    WriteRecord(mapId, &StorageMap::OverLevelCount, GetOverLevelCount(mapId) + 1);
}

int HotelMapModel::GetGotStartNumber(int mapId) { return ReadRecord(mapId, &StorageMap::GotStartNumber); }
void HotelMapModel::SetGotStartNumber(int mapId, int count) { WriteRecord(mapId, &StorageMap::GotStartNumber, count); }
void HotelMapModel::AddGotStartNumber(int mapId, int count) {
    SetGotStartNumber(mapId, AddCapped(GetGotStartNumber(mapId), count));
}

// --- Tickets --------------------------------------------------------------------------------------------------------

bool HotelMapModel::IsPlayTicket(int mapId) const {
    auto map = ExistingRecord(mapId);
    return map && map->IsPlayTicket;
}

void HotelMapModel::SavePlayTicket(int mapId) {
    // Cleared first, so the mark goes even when the map has no record.
    MarkShowTicket = false;
    DebugUtil::Log("保存船票状态{0}", mapId);
    auto map = ExistingRecord(mapId);
    if (!map) return;
    // The last map has no next one, and its ticket still counts as played. UnlockMap may insert a
    // record into the list; map is a handle of its own and stays valid.
    if (auto next = WorldConfigModel::GetNextHotelMapConfig(mapId)) UnlockMap(next->MapId);
    map->IsPlayTicket = true;
}

// Sets just the mark, for a map whose OpenMap isn't 0 and whose normal levels are complete but
// whose ticket wasn't played. The next map is unlocked later, in SavePlayTicket.
void HotelMapModel::FixOldData() {
    for (auto map : Save::Hotel().Maps) {
        auto config = WorldConfigModel::GetConfigMap(map->MapId);
        if (map->IsPlayTicket) continue;
        if (!config) DebugUtil::Log("HotelWorldMapConfig is Null {0}", map->MapId);
        // The missing row is tested before OpenMap is read. IsCompleteNormalLevel finds the record
        // that is being walked, so it doesn't insert into the list during the loop.
        if (!config || config->OpenMap == 0 || !IsCompleteNormalLevel(map->MapId)) continue;
        MarkShowTicket = true;
        DebugUtil::Log("容错老玩家出机票进入map4");
    }
}

// --- What the tables say of a map -----------------------------------------------------------------------------------

template <class T>
static T ReadRow(int mapId, T MapRow::* field, std::type_identity_t<T> otherwise) {
    // T is deduced from the field alone, so a caller may write 1 as the fallback of a float
    // column.
    auto map = WorldConfigModel::GetConfigMap(mapId);
    return map ? (*map).*field : otherwise;
}

static Vec3 ReadOffset(int mapId, List<int> MapRow::* field) {
    List<int> offset = ReadRow(mapId, field, {});
    // A list with fewer than two numbers counts as no offset; further numbers are ignored.
    return offset.size() < 2 ? Vec3() : Vec3(float(offset[0]), float(offset[1]), 0);
}

int HotelMapModel::GetMapLimitLevelId(int mapId) {
    // Without a row the limit is the highest number that fits, as MapGrade itself would already
    // belong to the next map.
    return mapId * MapGrade + ReadRow(mapId, &MapRow::LevelLimit, MapGrade - 1);
}

bool HotelMapModel::IsActivityMap(int mapId) { return ReadRow(mapId, &MapRow::IsActivityMap, false); }

eMapMode HotelMapModel::GetActivityMapType(int mapId) {
    using enum eMapMode;
    int type = ReadRow(mapId, &MapRow::ActivityMapType, 0);
    // Just these modes are accepted; another number in the table becomes Main instead of being
    // cast to a mode unchecked.
    for (eMapMode mode : {All, Sakura, Extreme, ChallengeCup, Halloween}) {
        if (int(mode) == type) return mode;
    }
    return Main;
}

Vec3 HotelMapModel::GetMapInViewOffset(int mapId) {
    // When IsLE_16_10 holds, the _Ipad columns are read; the other view getters choose in the same
    // way.
    return ReadOffset(mapId, CommonUtils::IsLE_16_10() ? &MapRow::InViewOffset_Ipad : &MapRow::InViewOffset);
}

Vec3 HotelMapModel::GetMapOutViewOffset(int mapId) {
    return ReadOffset(mapId, CommonUtils::IsLE_16_10() ? &MapRow::OutViewOffset_Ipad : &MapRow::OutViewOffset);
}

float HotelMapModel::GetMapInViewScale(int mapId) {
    // The fallback is 1, since a scale of 0 would make the map vanish.
    return ReadRow(mapId, CommonUtils::IsLE_16_10() ? &MapRow::InViewScale_Ipad : &MapRow::InViewScale, 1);
}

float HotelMapModel::GetMapOutViewScale(int mapId) {
    return ReadRow(mapId, CommonUtils::IsLE_16_10() ? &MapRow::OutViewScale_Ipad : &MapRow::OutViewScale, 1);
}

float HotelMapModel::GetCanvasScalerMatch(int mapId) { return ReadRow(mapId, &MapRow::CanvasScalerMatch, 0); }
float HotelMapModel::GetRoleScale(int mapId) { return ReadRow(mapId, &MapRow::RoleScale, 1); }
float HotelMapModel::GetMoveSpeedFactor(int mapId) { return ReadRow(mapId, &MapRow::MoveSpeedFactor, 1); }
float HotelMapModel::GetCustomerSpeedFactor(int mapId) { return ReadRow(mapId, &MapRow::CustomerSpeedFactor, 1); }

// --- For the debug tools --------------------------------------------------------------------------------------------

void HotelMapModel::DEBUG_printTicketState() const {
    for (auto map : Save::Hotel().Maps)
        DebugUtil::Log("{0} isPlayTicket = {1}", int(map->MapId), bool(map->IsPlayTicket));
}

bool HotelMapModel::DEBUG_clearTicketState(int mapId) {
    auto map = ExistingRecord(mapId);
    if (!map) return false;
    // Both flags go back together, so the ticket and the finished reward are open again.
    map->IsPlayTicket = false;
    map->GetMapFinishedReward = false;
    return true;
}

void HotelMapModel::DEBUG_SetCleanMapLevelState(int mapId, bool isClean) {
    // Can also take the state back, where CleanMapLevel just sets it.
    WriteRecord(mapId, &StorageMap::IsCleanLevel, isClean);
}

void HotelMapModel::DEBUG_SetOverLevelCount(int mapId, int count) {
    WriteRecord(mapId, &StorageMap::OverLevelCount, count);
}

void HotelMapModel::DEBUG_CleanMapGameGuide(int mapId) {
    for (const MapKeeper& keeper : Registered<MapKeeper>::All()) {
        // A keeper may leave ForgetGuides empty when it has nothing to forget.
        if (keeper.ForgetGuides) keeper.ForgetGuides(mapId);
    }
}

void HotelMapModel::DEBUG_CleanMapUpgardeData(int mapId) {
    // Clears the upgrades alone; the level and the flags of the record stay.
    if (auto map = GetStorageByMapID(mapId)) map->Upgrades.Clear();
}
