// The cheat panel's tabs for the two races.
#include "activity.pb.h"
#include "config/ConfigText.h"
#include "engine/data/Preferences.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "events/races/LiveRaces.h"
#include "events/races/views/SpeedRaceWindows.h"
#include "net/Messages.h"
#include "ui/cheats/Cheat.h"

namespace Race {

namespace {

using Cheats = std::vector<DebugCfg>;
using enum CheatPanel;

template <class Kind>
Model& Running() {
    // Refuses with a message instead of handing out a model that has no event behind it, so the
    // cheats below needn't check for themselves.
    if (!Kind::Instance().Entity()) throw CheatRefused("this race isn't running");
    return Kind::Instance();
}

// Eight points on the first day, and eight after a new start.
void TestOne(Model& race) {
    constexpr int score = 8;
    // Clears the entry time as well, so the next line really starts two new days and doesn't keep
    // the old ones.
    race.DebugResetStorage();
    race.StartTwoDaySpeedRaceActivity();
    race.AI.SetPlayerProgress(score);
    race.UpdateDayRaceType();
    // The clock still says day 1, so the race remains a qualifier. What the first eight points
    // have earned is handed over, then the score goes back to 0 before the second eight.
    race.GoToNextDay();
    race.AI.SetPlayerProgress(score);
}

// Without running opponents there are no rules to read, so the report is empty.
void ShowRules(Model& race) { CheatReport(race.AI.IsRunning() ? race.AI.System()->Global.ToString() : ""); }

void ShowOpponent(Model& race, size_t index) {
    const auto& system = race.AI.System();
    // The panel has four entries whatever the line-up; a number beyond the opponents there are
    // gives an empty report.
    CheatReport(system && index < system->AIProperties().size() ? system->AIProperties()[index]->ToString() : "");
}

void FinishAt(Model& race, int rank) {
    race.Storage().PlayerRank = rank;
    // Rank and score are set before the finish, so the run looks as if the goal had been reached.
    // The rank isn't checked: one without a row in the reward table leaves no result due.
    race.Storage().PlayerCompeleteCount = race.Storage().TotalCompletcOunt;
    race.FinishActivity();
    if (!race.Kind.IsForLikes) SpeedRaceRewardUIController::Open();
}

void DoNothing(const CheatInput&) {}  // a race goes by the server's clock, and some entries are titles alone

// Takes a function and not a model, so the race is looked up at each press. The list can thus be
// built while no race is running, and a press is then refused.
Cheats RaceCheats(Model& (*race)(), CheatPanel afterwards) {
    Cheats cheats{{"重置活动进度", "Reset", [=](auto&) { race().DebugResetStorage(); }, Closes},
                  {"下一天", "Next day (no effect)", &DoNothing, Closes},
                  {"测试所有机器人的名字", "Show all names (no effect)", &DoNothing},
                  {"单元测试", "Play a scene", [=](auto&) { TestOne(race()); }},
                  {"设置玩家进度", "Set the player's score (1: score)",
                   [=](auto& in) { race().AI.SetPlayerProgress(in.CountOr(0)); }, Closes},
                  {"设置AI进度", "Set an opponent's score (1: score, 2: number, or all)",
                   [=](auto& in) { race().AI.SetAIProgress(in.CountOr(0), in.NumberOr(0, 2)); }, afterwards},
                  {"查看AI全局信息", "Show the buffs", [=](auto&) { ShowRules(race()); }}};
    for (size_t index = 0; index < 4; ++index) {
        // The index is captured by value, so each entry keeps its own opponent; titles count from
        // 1, the index from 0.
        cheats.push_back({Format("查看AI-{0}信息", index + 1), Format("Show opponent {0}", index + 1),
                          [=](auto&) { ShowOpponent(race(), index); }});
    }
    cheats.push_back(
        {"直接完成,输入排名", "Finish (1: rank)", [=](auto& in) { FinishAt(race(), in.NumberOr(0)); }, afterwards});
    return cheats;
}

struct BuffCheat {
    const char *Title, *English;
    RaceAIBuffType Buff;
};

// Both tabs list these, but they work in the speed race alone; the ambassador's entries do nothing
// and say so in their title.
constexpr BuffCheat Buffs[] = {{"尝试战前buff", "Roll for a booster before the level", RaceAIBuffType::BUFF},
                               {"尝试物品buff", "Roll for a booster in the level", RaceAIBuffType::USEITEM},
                               {"尝试重生buff", "Roll for a second chance", RaceAIBuffType::RLIFE},
                               {"尝试连胜buff", "Roll for a streak", RaceAIBuffType::COMBOWIN}};

// Makes the first event of the stored list a race of two days from now, until the list is fetched again.
void StartLocalAmbassador(const CheatInput&) {
    using Registry = Activity::Model;
    Registry::ServerList list;
    std::string stored = Preferences::Instance().GetText(Registry::ListKey),
                tables = LoadText("Configs/Module/ambassador");
    // Needs a list that was stored earlier; without one, or with one that can't be parsed, it
    // stops and changes nothing.
    if (stored.empty() || !Messages::FromJson(stored, list)) return;
    if (tables.empty()) return Ferrunkit::DebugUtil::LogError("Load Configs/Module/ambassador.json error!");
    if (list.activities_size() > 0) {
        uint64_t now = Activity::Utils::GetServerTime();
        auto& run = *list.mutable_activities(0);
        // Drops every field of the event that stood here, so nothing of it mixes with the new
        // race.
        run.Clear();
        run.set_activity_type(EventAmbassador::Model::Instance().ActivityType());
        // The time serves as id, so a later press makes a different event.
        run.set_activity_id(std::to_string(now));
        run.set_start_time(now);
        run.set_end_time(now + 2 * Activity::Utils::Day);
        // Equal to the end, so there is no extra time for rewards after the two days.
        run.set_reward_end_time(run.end_time());
        run.set_config(tables);
    }
    // Stored first, because the registry is then told to take its events from the local list.
    Preferences::Instance().SetText(Registry::ListKey, Messages::ToJson(list));
    Registry::Instance().RequestActivityInfosFromLocal();
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
}

Cheats GetSpeedRaceCfgs() {
    Cheats cheats = RaceCheats(&Running<SpeedRaceActivityModel>, Closes);
    for (const auto& [title, english, buff] : Buffs) {
        cheats.push_back(
            {title, english, [buff](auto&) { Running<SpeedRaceActivityModel>().AI.AddAIBuff(buff); }, Closes});
    }
    return cheats;
}

Cheats GetAmbassadorCfgs() {
    Cheats cheats = RaceCheats(&Running<EventAmbassador::Model>, Stays);
    // Put in front, as it is the one entry here that doesn't need a running race to have an
    // effect.
    cheats.insert(cheats.begin(), {"开启活动", "Start a race on this device", &StartLocalAmbassador, Closes});
    for (const BuffCheat& cheat : Buffs) {
        cheats.push_back({cheat.Title, Format("{0} (no effect)", cheat.English), &DoNothing});
    }
    return cheats;
}

}  // namespace

// The tab gets the function and not its result, so no list is built while the program's static
// objects are being set up.
static const Registered<CheatTab> NAMELESS{{30, "酒店大使活动", "Ambassador race", &GetAmbassadorCfgs}};
static const Registered<CheatTab> NAMELESS{{60, "竞速活动", "Speed race", &GetSpeedRaceCfgs}};

}  // namespace Race
