#include "config/world/WorldConfigManager.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/ConfigText.h"

namespace Tamberlo::ConfigHub::World {

static const Registered<StartStep> s_start{{"ConfigHub.World", [] { WorldConfigManager::Instance().InitConfig(); }}};

void WorldConfigManager::InitConfig() {
    NOT_BUILT("the server's copies of the world tables, and the player's group");
    const char* path = "Configs/UserGroup/world";
    if (!LoadTables(LoadText(path), Tables(), {.ShippedAs = path})) {
        Ferrunkit::DebugUtil::LogError("Load {0} error!", path);
        return;
    }
    for (const ConfigTable& table : Tables()) {
        if (table.HasUserGroups()) table.KeepUserGroup(0);
    }
}

}  // namespace Tamberlo::ConfigHub::World
