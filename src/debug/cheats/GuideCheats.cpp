/*
 * Offers the debug panel's guide entries: switching guides on and off, replaying one step, and
 * wiping stored guide records. The switches and the replay go through DebugModel and
 * HotelWorldGuideManager, while the wiping clears the hotel save directly or, for a single map,
 * asks HotelMapModel. The tab is given the function that builds the list, not a finished list.
 */
#include "debug/cheats/DebugModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"

static void ReplayWorldGuide(const CheatInput& input) {
    auto step = HotelWorldGuideStepEnum(input.Number());
    // The step is cleared before it is run, so the replay starts without its old record.
    HotelWorldGuideManager::Instance().ClearStep(step);
    HotelWorldGuideManager::Instance().DebugDoGuide(step);
}

static void ForgetLevelGuides(const CheatInput&) { Save::Hotel().GameGuideData.Clear(); }
static void ForgetWorldGuides(const CheatInput&) { Save::Hotel().GuiderStepArray.Clear(); }

static void ForgetAllGuides(const CheatInput& input) {
    ForgetLevelGuides(input);
    ForgetWorldGuides(input);
}

static void ForgetGuidesOfMap(const CheatInput& input) {
    // With no number given, the map the player is on is meant.
    HotelMapModel::Instance().DEBUG_CleanMapGameGuide(input.NumberOr(ClientMgr::Instance().CurMapId()));
}

static std::vector<DebugCfg> GetGuideCfgs() {
    using enum CheatPanel;
    return {
        {"关闭所有引导", "All guides off", [](auto&) { DebugModel::CloseGuide(); }, Closes},
        {"关闭局内引导", "Level guides off", [](auto&) { DebugModel::CloseGameGuide(); }, Closes},
        {"关闭局外引导", "World guides off", [](auto&) { DebugModel::CloseWorldGuide(); }, Closes},
        {"开启局内引导", "Level guides on", [](auto&) { DebugModel::OpenGameGuide(); }, Closes},
        {"开启局外引导", "World guides on", [](auto&) { DebugModel::OpenWorldGuide(); }, Closes},
        {"触发局外引导", "Run a world guide (1: step)", &ReplayWorldGuide, Closes},
        {"清理所有引导", "Forget all guides", &ForgetAllGuides, Closes},
        {"清理局内引导", "Forget level guides", &ForgetLevelGuides, Closes},
        {"清理局外引导", "Forget world guides", &ForgetWorldGuides, Closes},
        {"清理指定Map局内引导", "Forget a hotel's level guides (1: map)", &ForgetGuidesOfMap, Closes},
    };
}

static const Registered<CheatTab> NAMELESS{{49, "引导相关", "Guides", &GetGuideCfgs}};
