/*
 * Adds a debug tab that clears the boards' save data and guides, and sets the test switches of the
 * Model for failing or forced fetches.
 */
#include "error_code.pb.h"
#include "guide/HotelWorldGuideManager.h"
#include "save/Save.h"
#include "services/leaderboard/Model.h"
#include "ui/cheats/Cheat.h"

namespace Leaderboard {

static void ClearGuides(const CheatInput&) {
    using enum HotelWorldGuideStepEnum;
    // Walks the enum by number with both ends included, so every step between the first and 4_2 is
    // cleared; a step declared outside that range would be missed.
    for (int step = int(WorldGuide_Leaderboard_1); step <= int(WorldGuide_Leaderboard_4_2); ++step) {
        HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum(step));
    }
}

static std::vector<DebugCfg> GetDebugCfg() {
    using enum Model::ErrorCode;
    // Holds the address of the accessor, not the model, so the lambdas need no capture and ask for
    // the instance only when a cheat is used.
    constexpr auto model = &Model::Instance;
    return {
        {"清空数据", "Forget all boards", [](auto&) { Save::Hotel().LeaderboardInfo.Clear(); }},
        {"清除引导", "Reset the guides", &ClearGuides},
        {"请求排行榜返回无网", "Fetches find no network", [](auto&) { model().TestRequestError = NETWORK_ERROR; }},
        {"清除请求排行榜错误码", "Fetches work again", [](auto&) { model().TestRequestError = SUCCESS; }},
        {"忽略请求间隔请求数据", "Fetch at each show", [](auto&) { model().TestForceRequest = true; }},
        {"恢复请求间隔请求数据", "Fetch when stale", [](auto&) { model().TestForceRequest = false; }},
    };
}

static const Registered<CheatTab> NAMELESS{{2, "服务器排行榜", "Leaderboards", &GetDebugCfg}};

}  // namespace Leaderboard
