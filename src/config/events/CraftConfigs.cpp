/*
 * Reads the rank tables from the same text as the cooking event that carries them.
 */
#include "config/events/CraftConfigs.h"

namespace Tamberlo::Config {

ConfigTables Rank::RankConfigManager::Tables() {
    return {RankBaseList, RankRewardList, AIDataList, AIGlobalList, AIPutList, AIRandomNameList};
}

void Rank::RankConfigManager::InitConfig(std::string_view configJson) {
    Events::LoadFromServer("Rank", configJson, Tables());
}

void MarchCooking2022::MarchCooking2022ConfigManager::TookTables(std::string_view configJson) {
    // Starts from empty tables, so no rank rows of an earlier text are left.
    RankConfig = {};
    RankConfig.InitConfig(configJson);
}

}  // namespace Tamberlo::Config
