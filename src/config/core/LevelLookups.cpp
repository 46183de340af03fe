/*
 * Answers look-ups in the loaded tables and makes the loop levels, which have no rows of their
 * own. LevelPlace splits an id into map, round and position; GetAnyHotelLevelConfigById uses that
 * to add a loop row's numbers to a copy of a regular level. CreateAllHotelLevelConfigs keeps the
 * results for one map in _allLevels, from which the level and chapter look-ups read, so the map's
 * tables must be loaded first.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"

using Ferrunkit::DebugUtil;

constexpr int LoggedLevel = 15;  // of each map: it tells which group's tables were read

namespace {

// Where a level stands on its map.
struct LevelPlace {
    // With 40 levels of which the last 10 repeat, level 3057 is number 57 on map 3. It lies 16
    // past the first loop level, so Round is 16 / 10 + 1 = 2, Position is 16 % 10 + 1 = 7 and
    // BaseId is 3000 + 40 - 10 + 7 = 3037.
    explicit LevelPlace(int levelId)
        : MapId(levelId / 1000), Number(levelId % 1000), Map(WorldConfigModel::GetConfigMap(MapId)) {
        if (!Map || Number <= Map->LevelCount) return;
        IsLoop = true;
        int round = Map->LoopLevelCount;
        // Keeps the divisions below from dividing by zero; the level still counts as a loop level,
        // with Round and BaseId left at 0.
        if (round < 1) return;
        Round = (Number - Map->LevelCount - 1) / round + 1;
        Position = (Number - Map->LevelCount - 1) % round + 1;
        BaseId = MapId * 1000 + Map->LevelCount - round + Position;
    }

    int MapId;
    int Number;
    Row<WorldConfigModel::Maps> Map;
    bool IsLoop = false;
    int Round = 0;     // how often the last levels have come again, from 1; 0 for a regular level
    int Position = 0;  // within the round, from 1
    int BaseId = 0;    // the regular level that a loop level is made from
};

int LimitLevelId(int mapId) {
    auto map = WorldConfigModel::GetConfigMap(mapId);
    return mapId * 1000 + (map ? map->LevelLimit : 999);
}

}  // namespace

int HotelConfigManager::GetLoopLevelId(int levelId) {
    // Rounds past the end of the loop table go on using its last id: round 7 with 5 rows gives 5.
    // This relies on the ids running from 1 without gaps.
    return std::min(LevelPlace(levelId).Round, int(HotelConfigsLevelLoop.size()));
}

Row<HotelLoopLevelConfig> HotelConfigManager::GetHotelLoopLevelConfigById(int id) {
    return HotelConfigsLevelLoop.First(&HotelLoopLevelConfig::Id, id);
}

Row<HotelLevelConfig> HotelConfigManager::GetAnyHotelLevelConfigById(int levelId, LevelDifficulty difficulty) {
    LevelPlace place(levelId);
    if (!place.Map) return nullptr;
    if (!place.IsLoop) return HotelConfigsLevel.First(&HotelLevelConfig::LevelId, levelId);
    // Extreme difficulty has regular levels only, so a list made for it ends with them.
    if (difficulty == LevelDifficulty::Extreme) return nullptr;

    int loopId = GetLoopLevelId(levelId);
    Row<HotelLoopLevelConfig> loop = GetHotelLoopLevelConfigById(loopId);
    Row<HotelLevelConfig> base = HotelConfigsLevel.First(&HotelLevelConfig::LevelId, place.BaseId);
    // Both stay times are read by index below, so a row with fewer than two values yields no
    // level.
    if (!loop || !base || loop->RoomStayTime.size() < 2 || base->RoomStayTime.size() < 2) return nullptr;

    // A copy, because the changes below would otherwise alter the regular level in
    // HotelConfigsLevel.
    Row<HotelLevelConfig> level(*base);
    level->RoomStayTime = {base->RoomStayTime[0] + loop->RoomStayTime[0],
                           base->RoomStayTime[1] + loop->RoomStayTime[1]};
    level->LevelId = levelId;
    level->LevelNumber = place.Number;
    level->GuestCount += loop->GuestCount;
    level->TimeOut += loop->Timeout;
    level->RoomServiceLimit += loop->RoomServiceLimit;
    level->GoldOrderCount = 0;
    const int objectives[] = {loop->ObjectiveValue0, loop->ObjectiveValue1, loop->ObjectiveValue2,
                              loop->ObjectiveValue3};
    // The type picks which of the four values is added; a type outside 0 to 3 leaves the objective
    // unchanged.
    if (level->ObjectiveType >= 0 && level->ObjectiveType < 4)
        level->ObjectiveValue += objectives[level->ObjectiveType];

    // Each round is a chapter of its own.
    int lastLevelId = place.MapId * 1000 + place.Map->LevelCount;
    Row<HotelLevelConfig> last = HotelConfigsLevel.First(&HotelLevelConfig::LevelId, lastLevelId);
    // If the last regular level is in chapter 8, round 2 becomes chapter 10.
    level->Chapter = (last ? last->Chapter : 0) + loopId;
    const std::string* rewards[] = {&loop->Reward1, &loop->Reward2, &loop->Reward3};
    size_t reward = size_t(std::ranges::find(loop->Chapter, place.Position) - loop->Chapter.begin());
    // The loop row's Chapter lists the positions that carry a reward. With 3, 6, 10, position 6
    // gives Reward2 and position 7 gives none; entries after the third have no reward to name.
    level->Reward = reward < std::min<size_t>(loop->Chapter.size(), 3) ? *rewards[reward] : "";
    return level;
}

void HotelConfigManager::CreateAllHotelLevelConfigs(int mapId, LevelDifficulty difficulty) {
    _allLevels.clear();
    for (int id = mapId * 1000 + 1; id <= LimitLevelId(mapId); ++id) {
        Row<HotelLevelConfig> level = GetAnyHotelLevelConfigById(id, difficulty);
        if (!level) continue;
        _allLevels.push_back(level);
        if (level->LevelNumber == LoggedLevel)
            DebugUtil::Log("[ugmap] create map config:{0},  level({1}):{2}", mapId, id, level->Reward);
    }
}

Row<HotelLevelConfig> HotelConfigManager::GetHotelLevelConfigById(int levelId) {
    int mapId = levelId / 1000;
    // The list holds one map at a time and is filled here only when empty, so ids of another map
    // aren't found in it.
    if (_allLevels.empty()) CreateAllHotelLevelConfigs(mapId);
    auto map = WorldConfigModel::GetConfigMap(mapId);
    int limit = LimitLevelId(mapId);
    if (map && map->LoopLevelCount >= 1 && levelId >= limit && IsCleanLevel(mapId)) {
        int position = OverLevelCount(mapId) % map->LoopLevelCount;
        // Cycles through the last levels up to the limit. With limit 3060, 10 loop levels and a
        // count of 23, position is 3 and the level 3053; a count of 30 gives 3060 itself.
        levelId = limit - (position == 0 ? 0 : map->LoopLevelCount - position);
    }
    return _allLevels.First(&HotelLevelConfig::LevelId, levelId);
}

Rows<HotelLevelConfig> HotelConfigManager::GetLevelChapterLevelCfgs(int chapter) {
    if (_allLevels.empty()) CreateAllHotelLevelConfigs(CurMapId());
    Rows<HotelLevelConfig> levels;
    int last = 1;
    for (auto& level : _allLevels) last = std::max(last, level->Chapter);
    // Starts no higher than the last chapter there is and steps down until one ends with a reward.
    // Chapter 1 is taken as it is, even when empty, so the loop ends.
    for (int shown = std::min(chapter, last);; --shown) {
        levels = _allLevels.Where([&](auto& level) { return level.Chapter == shown; });
        if (shown <= 1 || (!levels.empty() && !levels.back()->Reward.empty())) break;
    }
    for (auto& level : levels) {
        // The rows are shared with _allLevels, so they are copied before the renumbering below.
        level = Row<HotelLevelConfig>(*level);
        if (level->LevelNumber == LoggedLevel) {
            DebugUtil::Log("[ugmap] create chapter config, map:{0},  level({1}):{2}", CurMapId(), level->LevelId,
                           level->Reward);
        }
    }
    if (levels.empty()) return levels;
    // Shifts by one chapter's length for each chapter skipped: if chapter 10 with levels 3051 to
    // 3060 is shown as 12, the shift is 20 and they become 3071 to 3080. It is 0 when the chapter
    // shows itself.
    int later = int(levels.size()) * (chapter - levels[0]->Chapter);
    for (auto& level : levels) {
        level->Chapter = chapter;
        level->LevelNumber += later;
        level->LevelId += later;
    }
    return levels;
}

bool HotelConfigManager::IsLoopLevelNotLastMap(int levelId) {
    LevelPlace place(levelId);
    // An id below 1 or on an unknown map also counts as true.
    if (levelId < 1 || !place.Map) return true;
    return place.IsLoop && !WorldConfigModel::IsTheLastMap(place.MapId);
}

Row<DynamicDifficultyConfig> HotelConfigManager::GetDynamicDifficultyConfigByLevel(int levelId) {
    int failures = LevelFailureCount(levelId);
    return DynamicDifficultyConfigs.First([&](auto& row) {
        // Both ends belong to the range, so 3 and 5 cover 3, 4 and 5 failures; where ranges
        // overlap, the first row wins.
        return row.FailRange.size() >= 2 && row.FailRange[0] <= failures && failures <= row.FailRange[1];
    });
}

Rows<SpecialGuestConfig> HotelConfigManager::GetSpecialGuestConfigs(int levelId) {
    if (HotelConfigsSpecialGuest.IsNull() && HotelConfigsSpecialGuestExtreme.IsNull()) return nullptr;
    LevelPlace place(levelId);
    // A loop level has the special guests of its base level: 3057 takes the rows of 3037, and the
    // copies are then marked with 3057.
    int id = place.IsLoop ? place.BaseId : levelId;
    auto& table = IsExtremeMode() ? HotelConfigsSpecialGuestExtreme : HotelConfigsSpecialGuest;
    Rows<SpecialGuestConfig> guests = table.Where([&](auto& guest) { return guest.LevelId == id; });
    for (auto& guest : guests) {
        guest = Row<SpecialGuestConfig>(*guest);
        guest->LevelId = levelId;
    }
    return guests;
}

Row<ToolsAreaConfig> HotelConfigManager::GetToolsAreaConfigById(int id) {
    return ToolsAreaConfigs.First(&ToolsAreaConfig::Id, id);
}

Row<ResponseAreaConfig> HotelConfigManager::GetResponseAreaConfigById(int id) {
    return ResponseAreaConfigs.First(&ResponseAreaConfig::Id, id);
}

Row<ResponseAreaConfig> HotelConfigManager::GetResponseAreaConfigByToolId(int toolId) {
    return ResponseAreaConfigs.First(&ResponseAreaConfig::ToolID, toolId);
}

Row<ItemsConfig> HotelConfigManager::GetItemConfigByID(int id) { return ItemsConfigs.First(&ItemsConfig::Id, id); }

Row<ItemsConfig> HotelConfigManager::GetItemCofnigByGuestAwatar(std::string_view avatar) {
    return ItemsConfigs.First(&ItemsConfig::GuestAvatar, std::string(avatar));
}

Row<ItemsConfig> HotelConfigManager::GetItemConfigByType(int type) {
    return ItemsConfigs.First(&ItemsConfig::Type, type);
}

Row<HotelUpgradeConfig> HotelConfigManager::GetUpgradeConfigByIDAndLevel(int itemId, int level) {
    // The row already holds the numbers that CopyFrom merged in when the map was loaded.
    return HotelConfigsUpgrade.First([&](auto& row) { return row.ItemId == itemId && row.Level == level; });
}

Row<GuestGroupConfig> HotelConfigManager::GetGuestGroupConfigById(int id) {
    return (IsExtremeMode() ? GuestGroupConfigsExtreme : GuestGroupConfigs).First(&GuestGroupConfig::Id, id);
}

Row<PetGroupConfig> HotelConfigManager::GetPetGroupConfigById(int id) {
    return PetGroupConfigs.First(&PetGroupConfig::Id, id);
}

Row<HotelItemConfig> HotelConfigManager::GetData_ItemsConfig(int id) {
    return HotelItemConfigs.First(&HotelItemConfig::Id, id);
}

SpritePtr HotelConfigManager::GetToolsAreaIconById(int id) {
    Row<ToolsAreaConfig> tool = GetToolsAreaConfigById(id);
    if (!tool) return nullptr;
    SpritePtr icon = Content::Instance().FindSprite("TarvikCommonAtlas/" + tool->ServiceIcon);
    if (icon) return icon;
    // Icons missing from the common atlas are looked for in the atlas of the current map, so the
    // result can change with CurMapId.
    return Ferrunkit::Asset::ResourcesManager::Instance().GetSprite(HotelConst::GetMapAtlasPath(CurMapId()),
                                                                    tool->ServiceIcon);
}
