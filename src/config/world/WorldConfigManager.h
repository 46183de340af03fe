#pragma once
#include "config/hub/ConfigManagerBase.h"
#include "config/world/WorldTables.h"

namespace Tamberlo::ConfigHub::World {

// The worlds, their maps, and how these are balanced for the player's group.
struct WorldConfigManager
    : SegmentedModule<WorldConfigManager, Worlds, Maps, MapThemes, MapsUserGroup, MapsUserGroupB> {
    static constexpr ModuleInfo Info{"World", 72, 70};
};

}  // namespace Tamberlo::ConfigHub::World
