// Who may play a season, and where it is played.
#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "save/Save.h"
#include "services/leaderboard/Model.h"
#include "services/leaderboard/Utils.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace Leaderboard {

// The first row holds the rules for all seasons. It is null when the table is empty, so each
// caller tests it.
static Row<Tables::SeasonBase> SeasonRules() {
    const auto& rows = Tables::LeaderboardConfigManager::Instance().SeasonBaseList;
    return rows.empty() ? nullptr : rows[0];
}

// Seconds are widened to 64 bits before they become milliseconds: 30 days are 2,592,000 s, and
// 2,592,000,000 ms would no longer fit an int.
static uint64_t TimeAtInstallAge(int seconds) { return Save::Common().InstalledAt + uint64_t(seconds) * 1000; }

// Without rules the season stays locked.
bool Model::IsSeasonUnlocked() {
    auto rules = SeasonRules();
    return rules && IsSeasonUnlockMapFinished(rules->UnlockMap) &&
           IsSeasonUnlockInstallTimeReach(rules->UnlockInstallTime);
}

bool Model::IsSeasonUnlockMapFinished(int mapId) {
    int highest = ClientMgr::Instance().MaxLevel(), highestMap = CommonUtils::GetMapIdByLevelId(highest);
    // Maps are compared by id, a greater one counting as later. On the highest map itself the
    // level index must have passed the count: with 40 levels, index 40 is not enough and 41 is.
    if (mapId != highestMap) return mapId < highestMap;
    auto map = WorldConfigModel::GetConfigMap(mapId);
    return map && CommonUtils::GetLevelIndex(highest) > map->LevelCount;
}

bool Model::IsSeasonUnlockInstallTimeReach(int seconds) { return Utils::GetServerTime() >= TimeAtInstallAge(seconds); }

std::string Model::GetSeasonUnlockInstallTimeTip() {
    auto rules = SeasonRules();
    // Missing rules also give "", although IsSeasonUnlocked is false then. An empty tip alone does
    // not prove that the season is open.
    if (!rules || IsSeasonUnlockInstallTimeReach(rules->UnlockInstallTime)) return "";
    return Localized("UI_leaderboard_seasons_unlock1",
                     Utils::GetTimeStrUntil(TimeAtInstallAge(rules->UnlockInstallTime)));
}

std::string Model::GetSeasonUnlockMapTip() {
    auto rules = SeasonRules();
    if (!rules || IsSeasonUnlockMapFinished(rules->UnlockMap)) return "";
    // A map that is not in the config still gets its tip, with an empty name.
    auto map = WorldConfigModel::GetConfigMap(rules->UnlockMap);
    return Localized("UI_leaderboard_seasons_unlock2",
                     Localized("UI_leaderboard_seasons_map", Utils::GetMapNumber(rules->UnlockMap),
                               map ? Localized(map->MapName) : ""));
}

// --- Its map --------------------------------------------------------------------------------------------------------

Model::Board Model::RunningSeason() const {
    // The first season board alone decides. If it is invalid or already in its reward time, no
    // later one is tried.
    Boards seasons = GetLeaderboard(CategoryType::LimitTimeLevel);
    if (seasons.empty() || seasons.front()->IsInvalid() || seasons.front()->IsInRewardTime()) return nullptr;
    return seasons.front();
}

Row<TableRoom> Model::GetSeasonPreferRoom(int mapId) {
    auto map = WorldConfigModel::GetConfigMapExtend(mapId);
    // An empty list has to be caught here, as size() - 1 would wrap around. Otherwise the last
    // room of the map is the preferred one.
    if (!map || map->HomeRoomList.empty()) return nullptr;
    return map->HomeRoomList[map->HomeRoomList.size() - 1];
}

Row<TableRoom> Model::GetSeasonPreferRoom() const {
    Board season = RunningSeason();
    return season && season->SeasonMapId() ? GetSeasonPreferRoom(*season->SeasonMapId()) : nullptr;
}

// No list at all counts as an empty one. If the room needs files a and b and the map b and c, the
// result is a, b, c, because a key already known is not added twice.
static void AddMissing(DownloadUtils::FileList& files, const std::optional<DownloadUtils::FileList>& more) {
    for (const auto& file : more.value_or(DownloadUtils::FileList())) {
        if (std::ranges::none_of(files, [&](auto& known) { return known.Key == file.Key; })) files.push_back(file);
    }
}

bool Model::IsSeasonResOk(DownloadUtils::FileList& files) const {
    // Clearing first lets the caller tell two failures apart: false with files means a download is
    // due, false without any means that there is no running season, or that its map or room was
    // not found.
    files.clear();
    Board season = RunningSeason();
    if (!season) return false;
    if (!season->SeasonMapId()) {
        Ferrunkit::DebugUtil::LogError("error season config map!");
        return false;
    }
    auto map = WorldConfigModel::GetConfigMap(*season->SeasonMapId(), true);
    auto room = GetSeasonPreferRoom();
    if (!map || !room) return false;
    const auto& content = Gameplay::SubSystems::LevelResVisiter::Instance();
    AddMissing(files, content.GetRoomNeedDownloadRes(room->id));
    AddMissing(files, content.GetMapNeedDownloadRes(map->MapId));
    AddMissing(files, content.GetWorldNeedDownloadRes(map->WorldId));
    return files.empty();
}

}  // namespace Leaderboard
