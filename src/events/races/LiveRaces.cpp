/*
 * Turns the shared race of Race::Model into two concrete ones, a race by levels and a race by
 * likes. Each has a constant table that names its events, windows, texts and analytics, and a
 * model that passes this table to the base and says where its data is kept: config tables, saved
 * runs and history. The base asks these overrides whenever it needs its state, so the two races
 * share their rules but not their saved runs. The likes race also chooses the figures of its
 * racers and takes its entrance away sooner.
 */
#include "events/races/LiveRaces.h"

#include "engine/core/Random.h"
#include "events/races/views/AmbassadorWindow.h"
#include "events/races/views/SpeedRaceWindows.h"
#include "player/fashion/HotelFashionModel.h"
#include "save/Save.h"

static const Activity::LiveEvent<SpeedRaceActivityModel> NAMELESS;
static const Activity::LiveEvent<EventAmbassador::Model> NAMELESS;

// One entry for each saved run, the current one included. A run whose type was never set gives 0,
// which SendSpeedRunStartBi leaves out of its count.
static std::vector<int> RaceTypesIn(const auto& runs) {
    std::vector<int> types;
    for (auto [key, run] : runs) types.push_back(run->RaceType);
    return types;
}

// --- The speed race -------------------------------------------------------------------------------------------------

constexpr Race::RaceKind SpeedRaceKind{
    .ActivityType = "OPS_EVENT_TYPE_SPEEDRACE",
    .IsForLikes = false,
    .RunsBeforeTheEntry = true,
    .Entrance = "SpeedRace",
    .EntranceTemplate = "EventLevelRace_UIEntrance",
    .LoginTask = "CheckSpeedRaceLogin",
    .MainTask = "CheckSpeedRaceMain",
    .Schedule = eSchedule::SpeedRace,
    .ScheduleTemplate = "EventLevelRace/EventRaceSchedule",
    .LoginWindow = UINameConst::SpeedRaceLoginUI,
    .MainWindow = UINameConst::SpeedRaceMainUI,
    .RewardWindow = UINameConst::SpeedRaceRewardUI,
    .Atlas = "UIEventRaceSpeedAtlas",
    .StateChange = EventEnum::SpeedRaceStateChange,
    .Finish = EventEnum::FinishSpeedRace,
    .Stop = EventEnum::SPEED_STOP_RACE_AI,
    .AIUpdate = EventEnum::SPEEDRACE_AI_UPDATE,
    .TimerUpdate = EventEnum::SPEEDRACE_TIMER_UPDATE,
    .Texts = {.Names = {"UI_speedrun_race_name_1", "UI_speedrun_race_name_2", "UI_speedrun_race_name_3"},
              .QualifierDesc = "UI_speedrun_process_level_desc2",
              .GoalDesc = "UI_speedrun_process_level_desc",
              .RaceDesc = "UI_speedrun_process_level_desc",
              .Tomorrow = "UI_speedrun_tomorrow_tips",
              .Over = "UI_speedrun_race_status_3",
              .EndRank = "UI_speedrun_end_rank",
              .Help = "UI_speedrun_help_level_desc",
              .ScheduleTip = "Tutorial_text_211",
              .Progress = "UI_speedrun_wins"},
    .Reason = ItemChangeReason::Speedrun,
    .StartBi = {"GAME_EVENT_SPEEDRUN_START_QUALIFIER", "GAME_EVENT_SPEEDRUN_START_SILVER",
                "GAME_EVENT_SPEEDRUN_START_GOLD"},
    .ProgressBi = {"GAME_EVENT_SPEEDRUN_PROGRESS_QUALIFIER", "GAME_EVENT_SPEEDRUN_PROGRESS_SILVER",
                   "GAME_EVENT_SPEEDRUN_PROGRESS_GOLD"},
    .RewardBi = "GAME_EVENT_SPEEDRUN_REWARD",
    .FunnelName = nullptr,
    .NewRecordLog = "初始化speedRace存档",
    .ClockWarning = "竞速活动开始时间异常，时间倒流！"};

// Returned by reference, so that a run added through GetOrAdd lands in the save itself and not in
// a copy.
static auto& SpeedRaceRuns() { return Save::Hotel().HotelActivityData.ActivitySpeedRace; }

// The base keeps a reference to the kind, so the table has to live as long as the model; a
// constant at namespace scope does.
SpeedRaceActivityModel::SpeedRaceActivityModel() : ModelBase(SpeedRaceKind) {}

Race::RaceTables& SpeedRaceActivityModel::Tables() const {
    return Tamberlo::Config::SpeedRace::SpeedRaceConfigManager::Instance();
}

// The first call for a key adds the run. Whoever wants to know whether it was there before has to
// ask HasRecord first, as InitFromServerData does.
Race::RaceRecord SpeedRaceActivityModel::Storage() const { return *SpeedRaceRuns().GetOrAdd(StorageKey()); }
Race::History SpeedRaceActivityModel::Past() const { return Race::History::In(Save::Hotel()); }
bool SpeedRaceActivityModel::HasRecord() const { return SpeedRaceRuns().Has(StorageKey()); }
std::vector<int> SpeedRaceActivityModel::RaceTypesOfAllRuns() const { return RaceTypesIn(SpeedRaceRuns()); }
void SpeedRaceActivityModel::OpenMain() { Open<SpeedRaceMainUIController>(Kind.MainWindow); }

// --- The ambassador race --------------------------------------------------------------------------------------------

namespace EventAmbassador {

// The flags differ from the speed race in effect, not just in name. IsForLikes makes CanAddScore
// ask about the current level instead of a given one. Without RunsBeforeTheEntry, OnFrame turns no
// day until the player has entered. A FunnelName that isn't null switches on the funnel events of
// SendFunnelBi.
constexpr Race::RaceKind AmbassadorKind{
    .ActivityType = "OPS_EVENT_TYPE_AMBASSADOR",
    .IsForLikes = true,
    .RunsBeforeTheEntry = false,
    .Entrance = "Ambassador",
    .EntranceTemplate = "EventAmbassador_Entrance",
    .LoginTask = "AmbassadorLoginPop",
    .MainTask = "AmbassadorMainPop",
    .Schedule = eSchedule::Ambassador,
    .ScheduleTemplate = "EventAmbassador/UISchedule",
    .LoginWindow = UINameConst::AmbassadorLoginUI,
    .MainWindow = UINameConst::AmbassadorMainUI,
    .RewardWindow = UINameConst::AmbassadorRewardUI,
    .Atlas = "UIEventAmbassadorAtlas",
    .StateChange = EventEnum::AMBASSADORStateChange,
    .Finish = EventEnum::Finish_AMBASSADOR,
    .Stop = EventEnum::AMBASSADOR__STOP_RACE_AI,
    .AIUpdate = EventEnum::AMBASSADOR_AI_UPDATE,
    .TimerUpdate = EventEnum::AMBASSADOR_TIMER_UPDATE,
    .Texts = {.Names = {"UI_ambassador_race_name_1", "UI_ambassador_race_name_2", "UI_ambassador_race_name_3"},
              .QualifierDesc = "UI_ambassador_process_level_desc2",
              .GoalDesc = "UI_ambassador_process_like_desc",
              .RaceDesc = "UI_ambassador_process_level_desc",
              .Tomorrow = "UI_ambassador_tomorrow_tips",
              .Over = "UI_ambassador_race_status_3",
              .EndRank = "UI_ambassador_end_rank",
              .Help = "UI_ambassador_help_like_desc",
              .ScheduleTip = "Tutorial_text_212",
              .Progress = "UI_ambassador_likes"},
    .Reason = ItemChangeReason::Fashionrun,
    .StartBi = {"GAME_EVENT_FASHIONRUN_START_QUALIFIER", "GAME_EVENT_FASHIONRUN_START_SILVER",
                "GAME_EVENT_FASHIONRUN_START_GOLD"},
    .ProgressBi = {"GAME_EVENT_FASHIONRUN_PROGRESS_QUALIFIER", "GAME_EVENT_FASHIONRUN_PROGRESS_SILVER",
                   "GAME_EVENT_FASHIONRUN_PROGRESS_GOLD"},
    .RewardBi = "GAME_EVENT_FASHIONRUN_REWARD",
    .FunnelName = "FASHIONRUN",
    .NewRecordLog = "初始化大使活动存档",
    .ClockWarning = "大使活动开始时间异常，时间倒流！"};

// A map of its own, so a run here can't collide with one of the speed race, even under an equal
// key.
static auto& AmbassadorRuns() { return Save::Hotel().HotelActivityData.ActivityAmbassadorData; }

Model::Model() : ModelBase(AmbassadorKind) {}

Race::RaceTables& Model::Tables() const {
    return Tamberlo::Config::EventAmbassador::EventAmbassadorConfigManager::Instance();
}

Race::RaceRecord Model::Storage() const { return *AmbassadorRuns().GetOrAdd(StorageKey()); }
// The last rank and score are kept in AmbassadorShare, apart from those of the speed race. They
// decide between silver and gold on the second day.
Race::History Model::Past() const { return Race::History::In(Save::Hotel().AmbassadorShare); }
bool Model::HasRecord() const { return AmbassadorRuns().Has(StorageKey()); }
std::vector<int> Model::RaceTypesOfAllRuns() const { return RaceTypesIn(AmbassadorRuns()); }
void Model::OpenMain() { Open<MainUIController>(Kind.MainWindow); }

// Stricter than the base: from the second day on, a fetched result removes the button and the
// widget, though the event may still be open. On the first day both stay after the chest, since
// another race follows. GoToNextDay clears GetRewards, so the qualifier's chest doesn't end the
// second day.
bool Model::IsEnd() { return !IsActivityActive() || (GetTwoDaySpeedRaceStartDayCount() > 1 && Storage().GetRewards); }

// An opponent wears any outfit but the first, or the usual look, which is twice as likely.
std::string Model::GetOssaName(bool isBot) const {
    const HotelFashionModel& fashion = HotelFashionModel::Instance();
    bool isWaiter = GetCurrentTwoDaySpeedRaceType() == Race::Qualifier;
    EmployeeType staff = isWaiter ? EmployeeType::WAITER : EmployeeType::RECEPTIONIST;
    if (!isBot) return fashion.GetOssaName(staff);

    auto outfits = fashion.GetConfigs(staff);
    // With five outfits the draw runs from -1 to 4. Both -1 and 0 mean the usual look, two chances
    // in six, and 1 to 4 are one outfit each. An empty list can give nothing but -1, so it isn't
    // indexed.
    int drawn = Random::Instance().Range(-1, int(outfits.size()));
    // Must come before the index below: a draw of -1 would turn into a huge size_t.
    if (drawn < 1) return isWaiter ? "Waiter" : "Receptionist";
    return fashion.GetOssaName(staff, outfits[size_t(drawn)]->Id);
}

}  // namespace EventAmbassador
