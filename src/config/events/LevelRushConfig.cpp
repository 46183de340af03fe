/*
 * Fills the two level rush tables from the event's text during construction, and logs the error
 * when that fails.
 */
#include "config/events/LevelRushConfig.h"

#include "app/core/DebugUtil.h"

namespace Tamberlo::Config {

LevelRushConfigData::LevelRushConfigData(std::string_view configJson) {
    std::string error;
    // Both row lists are already constructed when this body runs, so Tables() can hand them out.
    if (LoadTables(configJson, Tables(), {.IsOfEvent = true, .RefuseMissing = false, .Error = &error})) return;
    Ferrunkit::DebugUtil::LogError("Load LevelRush error! {0}", error);
}

ConfigTables LevelRushConfigData::Tables() { return {{"levelrushbase", Cfgs}, {"levelrushtask", TaskCfgs}}; }

}  // namespace Tamberlo::Config
