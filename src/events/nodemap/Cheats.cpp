/*
 * Offers a tab of cheats that move a running trail to a wanted state. Most of them go through
 * RunningTrail, which refuses by throwing when the event isn't open, so nothing is changed then.
 * They write to the saved record directly and use Model's own methods where the hotel, the tickets
 * or the guides have to follow.
 */
#include <algorithm>

#include "events/nodemap/Model.h"
#include "events/nodemap/UIMain.h"
#include "player/progress/HotelMapModel.h"
#include "ui/cheats/Cheat.h"

namespace EventHalloween2022 {

static Model& RunningTrail() {
    if (!Model::Instance().IsIn(Activity::Phase::Both)) throw CheatRefused("not open");
    return Model::Instance();
}

static void SetPassedNodes(int count) {
    Model& trail = RunningTrail();
    if (count < 0 || count > int(Model::ConfigMgr().NodeList.size())) throw CheatRefused("there is no such node");
    // Level ids are the map's id times 1000 plus the level's number: on map 12 with 3 nodes
    // passed, the hotel is rewound to 12004.
    int mapId = trail.ConfigBase().MapId;
    trail.GetData().Level = count;
    trail.RewindHotel(mapId * 1000 + count + 1);
    HotelMapModel::Instance().DEBUG_CleanMapGameGuide(mapId);
    if (Model::IsInScene()) trail.EnterHotel();
}

static void SetTickets(int count) {
    Model& trail = RunningTrail();
    // AddTicket takes a change and not a total: going from 5 to 2 passes -3. A negative wish
    // counts as 0.
    trail.AddTicket(std::max(count, 0) - trail.GetData().TicketCount, "debug");
    if (auto window = UIMain::Get()) window->RefreshTicket();
}

static void SetGoldenPass(int status) {
    // Other numbers are ignored. Only the record changes, without the event that OnPaid sends.
    if (status == 0 || status == 1) RunningTrail().GetData().Status = status;
}

static void ResetTrail() {
    Model& trail = RunningTrail();
    trail.GetData().Clear();
    trail.RepeatGuides();
    // The record is cleared first, as the ticket and the progress set from here on would be lost
    // otherwise. One ticket is what a new run starts with too.
    SetTickets(1);
    SetPassedNodes(0);
    HotelMapModel::Instance().DEBUG_CleanMapUpgardeData(trail.ConfigBase().MapId);
    if (Model::IsInScene()) Model::Quit(true);
}

static void ShowAllBoxes() {
    if (auto window = UIMain::Get()) window->RefreshAdCells(true);
}

// The wins towards a ticket are stored as typed. A number at or above the interval turns into
// tickets with the next win that AddTicketProgress counts.
static std::vector<DebugCfg> GetDebugCfg() {
    constexpr CheatPanel closes = CheatPanel::Closes;
    return {{"重置活动", "Reset", [](auto&) { ResetTrail(); }, closes},
            {"清除引导", "Repeat the guides", [](auto&) { RunningTrail().RepeatGuides(); }, closes},
            {"进度+1", "Pass a node", [](auto&) { SetPassedNodes(RunningTrail().GetData().Level + 1); }, closes},
            {"指定进度", "Set the nodes passed (1: count)", [](auto& in) { SetPassedNodes(in.Number()); }, closes},
            {"设置当前拥有门票数量", "Set the tickets (1: count)", [](auto& in) { SetTickets(in.Number()); }, closes},
            {"设置当前门票进度(0- 5<配置>)", "Set the wins towards a ticket (1: count)",
             [](auto& in) { RunningTrail().GetData().TicketProgress = in.Number(); }, closes},
            {"设置当前付费状态（0，1）", "Set the golden pass (1: 0 or 1)",
             [](auto& in) { SetGoldenPass(in.Number()); }, closes},
            {"活动展示所有广告位(UITest)", "Show all advert boxes", [](auto&) { ShowAllBoxes(); }, closes}};
}

static const Registered<CheatTab> NAMELESS{{6, "2022万圣节活动", "Pumpkin trail", &GetDebugCfg}};

}  // namespace EventHalloween2022
