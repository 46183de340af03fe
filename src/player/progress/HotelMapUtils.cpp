/*
 * Finds the theme row of a level's map and lets it decide on energy, window variants and
 * activities. Without a row, playing costs energy, windows stay plain and the theme bars no
 * activity. CheckActivityValid joins the theme's answer with a test of the map mode.
 */
#include "player/progress/HotelMapUtils.h"

#include <algorithm>

#include "config/core/HotelConfigManager.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "player/Whereabouts.h"

static int OrCurrentLevel(int levelId) { return levelId < 0 ? Whereabouts::Instance().CurLevelId() : levelId; }

Row<HotelMapUtils::MapThemes> HotelMapUtils::GetMapThemeByLevelId(int levelId) {
    // The division drops the level's own part of the id and leaves the map: were MapGrade 1000,
    // level 3012 would give map 3.
    return WorldConfigModel::GetConfigMapTheme(OrCurrentLevel(levelId) / HotelConst::MapGrade);
}

bool HotelMapUtils::IsMapUseEnergy(int mapId) {
    auto theme = WorldConfigModel::GetConfigMapTheme(mapId);
    return !theme || theme->UseEnergy;
}

std::string HotelMapUtils::ThemedPath(const std::string& path) {
    auto theme = GetCurMapTheme();
    if (!theme || !theme->UseUiVariant || theme->UiVariantKey.empty()) return path;
    std::string themed = path + "_" + theme->UiVariantKey;
    // A theme needn't have a variant of each window. Path "Shop" with key "Snow" becomes
    // "Shop_Snow" if UI/Shop_Snow.xml is there, and else stays "Shop".
    return Content::Instance().Has("UI/" + themed + ".xml") ? themed : path;
}

bool HotelMapUtils::CheckActivityValid(std::string_view activityType, eMapMode mode, int levelId) {
    bool isModeRight = mode == eMapMode::Main ? CheckMainMapActivityValid(levelId)
                                              : mode == eMapMode::All || mode == Whereabouts::Instance().CurMapMode;
    return isModeRight && CheckThemeActivityValid(activityType, levelId);
}

bool HotelMapUtils::CheckThemeActivityValid(std::string_view activityType, int levelId) {
    auto theme = GetMapThemeByLevelId(levelId);
    if (!theme) return true;
    auto namesIt = [&](const std::string& entry) { return activityType.find(entry) != activityType.npos; };
    // A filled list of allowed activities decides alone; the other list is then not read. Entries
    // match as parts of the name, so "Pass" also covers "SeasonPass".
    if (!theme->AllowedActivities.empty()) return std::ranges::any_of(theme->AllowedActivities, namesIt);
    return std::ranges::none_of(theme->NotAllowedActivities, namesIt);
}

bool HotelMapUtils::CheckMainMapActivityValid(int levelId) {
    // Whether this is a main map goes by where the player is; levelId counts for the loop test
    // alone.
    return Whereabouts::Instance().IsMapMain() &&
           !HotelConfigManager::Instance().IsLoopLevelNotLastMap(OrCurrentLevel(levelId));
}
