/*
 * Adds a debug tab that drives the carnival by hand: launch it, roll it back, complete its
 * missions, move it forward in time or show its state. GetDebugCfg lists the commands, and the
 * Debug_ methods behind them change the saved data directly. Time moves by making the stored
 * stamps older, while the clock stays as it is.
 */
#include <algorithm>
#include <climits>

#include "events/common/missions/GeneralGameMissionModel.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"

namespace SevenDaysCarnival {

static const Registered<CheatTab> NAMELESS{
    {24, "七日嘉年华", "Seven-day carnival", &SevenDaysCarnivalModel::GetDebugCfg}};

static void CompleteAll(const CheatInput&) {
    auto& missions = GeneralGameMission::GeneralGameMissionModel::Instance();
    for (const auto& mission : Carnival().Missions()) {
        // INT_MAX lies at or above any goal, so no mission's own maximum has to be looked up.
        missions.Debug_SetRuntimeMissionProgress(mission->RuntimeId(), INT_MAX);
    }
    Carnival().RefreshRedPoint();
}

static void TellState(const CheatInput&) {
    static constexpr const char* names[] = {"TypeNotLaunch", "TypeLaunched", "TypeComplete", "TypeDismissed"};
    auto state = size_t(Carnival().StateType());
    // The names stand in the order of the enum's values. Any other value, a negative one included
    // since size_t makes it huge, reads as TypeUnInit.
    CheatMessage(std::string("status:") + (state < std::size(names) ? names[state] : "TypeUnInit"));
}

std::vector<DebugCfg> SevenDaysCarnivalModel::GetDebugCfg() {
    using enum CheatPanel;
    return {
        {"重置七日嘉年华", "Launch anew", [](auto&) { Instance().Debug_Reset(); }, Closes},
        {"设定所有任务到Max", "Complete all", CompleteAll, Closes},
        {"向前推进n天", "Let days pass (1: count)", [](auto& in) { Instance().Debug_GoDay(in.Number()); }, Closes},
        {"向前推进n秒", "Let seconds pass (1: count)", [](auto& in) { Instance().Debug_GoSec(in.Number()); }, Closes},
        {"重置到TypeNotLaunch状态", "Back before the launch", [](auto&) { Instance().Debug_ResetToNotLaunch(); },
         Closes},
        {"查看嘉年华状态", "Show the state", TellState, Closes},
    };
}

void SevenDaysCarnivalModel::Debug_Reset() {
    Debug_ResetToNotLaunch();
    Launch();
}

void SevenDaysCarnivalModel::Debug_ResetToNotLaunch() {
    if (auto window = UICarnivalMain::Instance()) window->CloseWithoutRestartCheck();
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_SevenDaysCarnival_1);
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_SevenDaysCarnival_2);
    GeneralGameMission::GeneralGameMissionModel::Instance().ClearMissionForGroupTag(ConstDefine::MissionGroupTag);
    Data().Clear();
    Data().ArrivedRouteNodeId = -1;
    SetState(SevenDaysCarnivalType::TypeNotLaunch);
}

void SevenDaysCarnivalModel::Debug_GoDay(int days) {
    constexpr int week = 7, day = 86'400;
    // Clamped before the multiplication: 10 days become 7, or 604,800 seconds, which fits an int.
    Debug_GoSec(std::clamp(days, 0, week) * day);
}

void SevenDaysCarnivalModel::Debug_GoSec(int seconds) {
    // Takes away no more than the stamp holds, so 100 less 500 gives 0 instead of wrapping.
    auto earlier = [by = uint64_t(std::max(seconds, 0))](uint64_t stamp) { return stamp - std::min(stamp, by); };
    Data().LaunchTimeSecStamp = earlier(LaunchTimeSecStamp());
    // Moves along with the launch, so buildings already seen stay seen and only newly reached ones
    // count.
    Data().LastNewUnlockBuidingTime = earlier(LastNewUnlockBuildingTime());
}

}  // namespace SevenDaysCarnival
