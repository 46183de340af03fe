/*
 * Adds a tab that fetches, shows and clears what ConfigHubManager holds, each entry passing the
 * manager's answer on to CheatReport.
 */
#include "config/hub/ConfigHubManager.h"
#include "ui/cheats/Cheat.h"

static std::vector<DebugCfg> GetHotelConfigHubCfgs() {
    using In = const CheatInput&;
    // A pointer to the accessor, not to the manager, so the instance is first asked for on a
    // click. Being static, it needs no capture in the lambdas.
    static constexpr auto hub = &Tamberlo::ConfigHub::ConfigHubManager::Instance;
    return {
        {"从服务器更新", "Fetch from the server", [](In) { CheatReport(hub().DebugCacheGetRemote(), NarrowReport); }},
        {"查看分组", "Show the groups", [](In) { CheatReport(hub().DebugGroupList(), 1280); }},
        {"查看L1缓存", "Show a kept text (1: module)",
         [](In in) { CheatReport(hub().DebugCacheL1Get(in.NumberOr(-1))); }},
        {"清除L1缓存", "Forget kept texts (1: module)",
         [](In in) { CheatReport(hub().DebugCacheL1Clear(in.NumberOr(-1)), NarrowReport); }},
        {"查看L2缓存", "Show pins (1: module)", [](In in) { CheatReport(hub().DebugCacheL2Get(in.NumberOr(-1))); }},
        {"清除L2缓存", "Forget pins (1: module)", [](In in) { CheatReport(hub().DebugCacheL2Clear(in.NumberOr(-1))); }},
    };
}

static const Registered<CheatTab> NAMELESS{{50, "配置中心", "User groups", &GetHotelConfigHubCfgs}};
