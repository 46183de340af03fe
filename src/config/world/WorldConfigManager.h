#pragma once
#include "config/Tables.h"
#include "config/world/WorldTables.h"
#include "engine/core/Singleton.h"

namespace Tamberlo::ConfigHub::World {

// Holds the tables of worlds and maps for the player's group.
class WorldConfigManager : public Singleton<WorldConfigManager> {
public:
    void InitConfig();

    template <class T>
    Rows<T> GetConfig() {
        for (const ConfigTable& table : Tables()) {
            if (auto* rows = table.RowsOf<T>()) return *rows;
        }
        return {};
    }

private:
    ConfigTables Tables() {
        return {_worlds, _maps, _themes, _groups, _groupsB, {"rules", _rules, TableNeed::Optional}};
    }

    Rows<Worlds> _worlds;
    Rows<Maps> _maps;
    Rows<MapThemes> _themes;
    Rows<MapsUserGroup> _groups;
    Rows<MapsUserGroupB> _groupsB;
    Rows<Rules> _rules;
};

}  // namespace Tamberlo::ConfigHub::World
