/*
 * Fills a feature's tables from an event's text when that loads, otherwise from the text at Path,
 * then calls TookTables.
 */
#include "config/features/FeatureConfigManager.h"

#include "app/core/DebugUtil.h"
#include "config/ConfigText.h"

using Ferrunkit::DebugUtil;

namespace Tamberlo::Config {

void FeatureConfigManager::InitConfig(std::string_view configJson) {
    ConfigTables tables = Tables();
    std::string error;
    ConfigFromRemote = true;
    const TableReading ofEvent{.IsOfEvent = true, .Error = &error};
    if (!configJson.empty() && LoadTables(configJson, tables, ofEvent)) return TookTables(configJson);
    // Without an event's text nothing was tried, so error is still empty and nothing is logged.
    if (!error.empty()) DebugUtil::Log("the text of an event can't take the place of {0}: {1}", Path, error);
    if (!LoadTables(LoadText(Path), tables, {.RefuseMissing = false, .ShippedAs = Path, .Error = &error})) {
        return DebugUtil::LogError("Load {0} error! {1}", Path, error);
    }
    // Cleared before TookTables, so an override already sees which source was used.
    ConfigFromRemote = false;
    TookTables(configJson);
}

}  // namespace Tamberlo::Config
