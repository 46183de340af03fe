#pragma once
#include <string>
#include <string_view>

#include "config/world/WorldTables.h"
#include "player/LevelEnums.h"
#include "ui/window/UIManager.h"

// What the theme of a map changes: whether playing costs energy, how its windows look, which events count there.
// A level below 0 is the current one.
class HotelMapUtils {
public:
    using MapThemes = Tamberlo::ConfigHub::World::MapThemes;

    static Row<MapThemes> GetMapThemeByLevelId(int levelId);
    static Row<MapThemes> GetCurMapTheme() { return GetMapThemeByLevelId(-1); }
    static bool IsMapUseEnergy(int mapId);

    // A window as the current map's theme has it, or else the plain one.
    static std::string ThemedPath(const std::string& path);
    template <class T>
    static Ref<T> OpenThemeWindow(const std::string& path, UIWindowType type, const Args& args = {}) {
        return UIManager::Instance().OpenWindow<T>(ThemedPath(path), type, args);
    }
    template <class T>
    static Ref<T> GetThemeWindow(const std::string& path) {
        Ref<T> themed = UIManager::Instance().GetUIWindow<T>(ThemedPath(path));
        return themed ? themed : UIManager::Instance().GetUIWindow<T>(path);
    }

    static bool CheckActivityValid(std::string_view activityType, eMapMode mode, int levelId = -1);
    static bool CheckThemeActivityValid(std::string_view activityType, int levelId = -1);
    static bool CheckMainMapActivityValid(int levelId = -1);
};
