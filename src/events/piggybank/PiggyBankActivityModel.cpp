/*
 * Keeps the state of the piggy bank event: which piggy of the chain is current, what it holds and
 * when its time is up. Server data fills the tables, and the player's run is saved under the
 * storage key and created when first asked for. A won level puts diamonds in at once and adds them
 * to an unseen gain, which a registered task shows later through PopUI. SelectNextConfigId moves
 * along the chain, and when no piggy is left, Finish closes the event for this player. Many
 * methods need a current piggy, so HasPiggy or a check that includes it has to come first.
 */
#include "events/piggybank/PiggyBankActivityModel.h"

#include <algorithm>

#include "app/buses/EventEnum.h"
#include "engine/core/Random.h"
#include "engine/data/Text.h"
#include "events/common/frame/Utils.h"
#include "events/piggybank/PiggyBankButtonController.h"
#include "events/piggybank/PiggyBankMainUIController.h"
#include "events/piggybank/PiggyBankWindows.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapUtils.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskEntity.h"

static const Activity::LiveEvent<PiggyBankActivityModel> NAMELESS;
static const Registered<LevelListener> NAMELESS{
    {.OnFinish = [](bool won) { PiggyBankActivityModel::Instance().OnLevelEnd(won); }}};
// No Popup, which would wait for the main map: the levels of other maps bring diamonds too.
static const Registered<TaskSystem::TaskEntity> NAMELESS{{PiggyBankActivityModel::PiggyBankCheck,
                                                          [] { return PiggyBankActivityModel::Instance().IsGainDue(); },
                                                          [] { PiggyBankActivityModel::Instance().PopUI(); }}};

static auto& PiggyTables() { return Tamberlo::Config::PiggyBankActivityConfigManager::Instance(); }
static auto& PiggyRuns() { return Save::Hotel().HotelActivityData.ActivityPiggyBank; }

// The tables are given callbacks, so they can ask at any time for the storage key and the current
// piggy, both of which change as the event goes on.
void PiggyBankActivityModel::MeetGame() {
    PiggyTables().StorageKey.Set({this, [this] { return StorageKey(); }});
    PiggyTables().GetNowConfigId.Set({this, &PiggyBankActivityModel::GetNowConfigId});
    Offer(Entrance{.Id = "PiggyBank",
                   .Template = "PiggyBank_UIEntrance",
                   .Opens = [] { PiggyBankMainUIController::Open(); },
                   .Adds = [](Node& button) { button.Add<PiggyBankButtonController>(); },
                   .ReportsShown = false});
}

void PiggyBankActivityModel::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    PiggyTables().InitConfigs(record.ConfigJson);
}

bool PiggyBankActivityModel::IsActivityOpened() {
    if (!EventBase::IsActivityOpened()) return false;
    auto chain = PiggyTables().GetPiggyBankActivityConfigs();
    // The first piggy's unlock level counts for the whole chain. The empty check must come before
    // chain[0].
    return !chain.empty() && HotelUtils::IsArrivedLevel(chain[0]->UnlockLevel) && HasPiggy();
}

bool PiggyBankActivityModel::IsActivityInReward() {
    // HasPiggy stands before the diamonds, because GetRewardDiamondNumber uses the piggy's row
    // without checking it. A piggy below its lower limit counts as 0 and gives no reward phase.
    return EventBase::IsActivityInReward() && HasPiggy() && GetRewardDiamondNumber() > 0;
}

// The entity is checked first, so no run is looked up without an event. Asking isn't free of
// effects: it creates the saved run if there is none yet.
bool PiggyBankActivityModel::HasPiggy() { return Entity() && !GetStorageActivityData().IsFinishAll && GetConfig(); }

// --- The chain ------------------------------------------------------------------------------------------------------

StorageActivityPiggyBank& PiggyBankActivityModel::GetStorageActivityData() {
    // Creates the run on first use, so callers can rely on the reference.
    if (!PiggyRuns().Has(StorageKey())) ForceResetStorageActivityData();
    return *PiggyRuns()[StorageKey()];
}

void PiggyBankActivityModel::ForceResetStorageActivityData() {
    // The record must be added before SelectNextConfigId is called, which asks
    // GetStorageActivityData for it; if it were still missing, the two would call each other
    // without end.
    auto run = PiggyRuns().GetOrAdd(StorageKey());
    run->Clear();
    for (const std::string& id : PiggyTables().GetPiggyBankActivityConfigIDs()) run->OpenState.Set(id, true);
    SelectNextConfigId();
}

std::string PiggyBankActivityModel::GetNowConfigId() {
    if (!Entity()) return "";
    StorageActivityPiggyBank& run = GetStorageActivityData();
    // A run without a chosen piggy, as when the tables came too late, is set up again here. A
    // finished run is left alone, or the event would start over.
    if (run.NowDataId == "" && !run.IsFinishAll) ForceResetStorageActivityData();
    return run.NowDataId;
}

int PiggyBankActivityModel::GetActivedPiggyId() { return ToNumber<int>(GetNowConfigId()).value_or(-1); }

Row<PiggyBankActivityModel::Config> PiggyBankActivityModel::GetConfig(const std::string& configId) {
    return PiggyTables().GetConfig(configId);
}

bool PiggyBankActivityModel::CheckIfCanOpen(const std::string& configId) {
    return GetStorageActivityData().OpenState.Get(configId);
}

std::string PiggyBankActivityModel::ConfigIdAfter(const std::string& configId) {
    std::vector<std::string> ids = PiggyTables().GetPiggyBankActivityConfigIDs();
    auto own = std::ranges::find(ids, configId);
    // Looks only behind the given id and never wraps round. With A, B and C where B can't be
    // opened, A leads to C, and C to none. An id that isn't in the list starts the search at the
    // first, which is how a new run gets its first piggy.
    auto next = std::find_if(own == ids.end() ? ids.begin() : own + 1, ids.end(),
                             [this](const std::string& id) { return CheckIfCanOpen(id); });
    return next == ids.end() ? "" : *next;
}

// Tables that are late or damaged don't end the event.
void PiggyBankActivityModel::SelectNextConfigId() {
    // The unseen gain belongs to the piggy being left, so it must not be shown for the next.
    _unseenGain = 0;
    if (PiggyTables().GetPiggyBankActivityConfigs().empty()) return;
    StorageActivityPiggyBank& run = GetStorageActivityData();
    std::string next = ConfigIdAfter(run.NowDataId);
    if (next.empty()) return Finish();
    run.NowDataId = next;
}

void PiggyBankActivityModel::Finish() {
    // The flag makes HasPiggy false, which closes both the open and the reward phase, and keeps
    // GetNowConfigId from starting a new run.
    GetStorageActivityData().IsFinishAll = true;
    SetManualEnd(true);
    RefreshEntrances();
}

void PiggyBankActivityModel::CheckActivityEndTimeOut() {
    // Does nothing while the event is open, or when there is no entity to end.
    if (IsActivityOpened() || !Entity()) return;
    PiggyBankLeadController::Open(PiggyBankLeadController::HotelPiggyBankLeadType::EndActivity);
    Finish();
}

void PiggyBankActivityModel::CloseWindows() {
    if (InsWarningUi) InsWarningUi->CloseWindowUI();
    if (InsWindowUi) InsWindowUi->CloseWindowUI();
}

// --- A piggy --------------------------------------------------------------------------------------------------------

int64_t PiggyBankActivityModel::EndOfNewLife(const Config& piggy) const {
    // LiveTime is in seconds and the rest in milliseconds. The multiplication is done in 64 bits,
    // since 30 days make 2,592,000,000 ms, more than a 32-bit int holds. No piggy outlives the
    // event: an hour's life with 30 minutes left gives 30 minutes.
    return std::min(int64_t(Activity::Utils::GetServerTime()) + piggy.LiveTime * int64_t(1000), int64_t(EndTime()));
}

StorageActivityPiggyBankOneData& PiggyBankActivityModel::GetOneData(const std::string& configId) {
    // The id must have a row, as it is used unchecked; callers make sure of that first.
    const Config& piggy = *GetConfig(configId);
    auto& piggies = GetStorageActivityData().AllPiggyBankData;
    // The end is set only when the record is created, so asking again doesn't prolong the life.
    // The key is the row's own id, because configId may be empty for the current piggy.
    if (!piggies.Has(piggy.Id)) piggies.GetOrAdd(piggy.Id)->EndTimestamp = EndOfNewLife(piggy);
    return *piggies[piggy.Id];
}

int64_t PiggyBankActivityModel::GetOneDataEndTime(const std::string& configId) {
    // Checks the row before GetOneData, which could not do without it, and answers 0 if there is
    // none.
    return GetConfig(configId) ? GetOneData(configId).EndTimestamp - int64_t(Activity::Utils::GetServerTime()) : 0;
}

std::string PiggyBankActivityModel::GetPiggyBankLeftTimeString() {
    return CommonUtils::FormatLongToTimeStr(std::max<int64_t>(GetOneDataEndTime(), 0));
}

int PiggyBankActivityModel::GetRewardDiamondNumber(const std::string& configId) {
    int diamonds = GetOneData(configId).DiamondData;
    // All or nothing: with a lower limit of 100, a piggy holding 99 answers 0 and one holding 100
    // answers 100.
    return diamonds >= GetConfig(configId)->RewardDown ? diamonds : 0;
}

bool PiggyBankActivityModel::GetIsFull() {
    // Either phase implies a current piggy, so the row can be used after it.
    return (IsActivityOpened() || IsActivityInReward()) && GetOneData().DiamondData >= GetConfig()->RewardUp;
}

int PiggyBankActivityModel::Fill(int diamonds) {
    StorageActivityPiggyBankOneData& piggy = GetOneData();
    int before = piggy.DiamondData;
    // Capped at the upper limit, and only what really went in is answered: 95 of 100 plus 10 gives
    // 5. The event is raised even if nothing fitted.
    piggy.DiamondData = std::min(before + diamonds, GetConfig()->RewardUp);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PIGGYBANK_ADD);
    return piggy.DiamondData - before;
}

void PiggyBankActivityModel::Introduce() {
    if (!HasPiggy() || GetOneData().OldManOpenState) return;
    // The mark is stored with the piggy, so each one gets its opening diamonds once, however often
    // this is called.
    GetOneData().OldManOpenState = true;
    Fill(GetConfig()->RewardBegin);
}

void PiggyBankActivityModel::RefreshNowPiggyBank() {
    if (!HasPiggy()) return;
    const Config& config = *GetConfig();
    StorageActivityPiggyBankOneData& piggy = GetOneData();
    // Only piggies with this setting lose their contents and go back to the opening amount, and
    // the unseen gain goes with them. The others keep their diamonds and just get more time. The
    // caller decides when that is due; the time isn't checked here.
    if (config.IsTimeoutClear) {
        _unseenGain = 0;
        piggy.LastDiamondData = config.RewardBegin;
        piggy.DiamondData = config.RewardBegin;
    }
    piggy.EndTimestamp = EndOfNewLife(config);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PIGGYBANK_ADD);
}

// The diamonds are there with the win, whatever becomes of the game before it is home again.
void PiggyBankActivityModel::OnLevelEnd(bool won) {
    // IsActivityOpened includes HasPiggy, which AddRandomDiamondData needs for its row. Gains of
    // several levels add up until PopUI shows them.
    bool counts = won && IsActivityOpened() && HotelMapUtils::CheckThemeActivityValid(ActivityType());
    if (counts) _unseenGain += AddRandomDiamondData();
}

bool PiggyBankActivityModel::IsGainDue() {
    // During the challenge cup the gain isn't dropped; it stays counted and becomes due later.
    if (_unseenGain < 1 || ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup) return false;
    return IsActivityOpenedWithRes();
}

int PiggyBankActivityModel::AddRandomDiamondData() {
    const List<int>& drop = GetConfig()->RandomDropDiamond;
    // A drop list with fewer than two numbers gives nothing instead of reading past its end; only
    // the first two are used as bounds.
    return Fill(drop.size() < 2 ? 0 : Random::Instance().Range(drop[0], drop[1]));
}

void PiggyBankActivityModel::PopUI() {
    // The gain is set back to 0 as it is handed over, so the task isn't due again for the same
    // diamonds. They are in the piggy already; this only shows them.
    PiggyBankRewardAniController::Open(std::exchange(_unseenGain, 0));
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PIGGYBANK_ADD);
}

// --- For developers -------------------------------------------------------------------------------------------------

void PiggyBankActivityModel::DEBUG_ClearStorageActivityData() { PiggyRuns().Clear(); }

static PiggyBankActivityModel& RunningPiggyBank() {
    auto& model = PiggyBankActivityModel::Instance();
    // Refuses the cheat when no row is found, since the cheats that call this go on to use the
    // current piggy.
    if (!model.GetConfig()) throw CheatRefused("The piggy bank isn't running.");
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PIGGYBANK_ADD);  // heard in the next frame
    return model;
}

static void CheatDiamondsIn(const CheatInput& input) {
    if (input.Text().empty()) {
        RunningPiggyBank().AddRandomDiamondData();
    } else {
        // A typed number replaces the amount directly, without the cap in Fill. An empty field
        // takes the same path as a won level, but adds nothing to the unseen gain.
        RunningPiggyBank().GetOneData().DiamondData = input.CountOr(0);
    }
}

static std::vector<DebugCfg> GetPiggyBankCfg() {
    return {
        {"小猪存钱罐\n清空存钱罐活动数据", "Forget all piggies",
         [](auto&) { PiggyBankActivityModel::DEBUG_ClearStorageActivityData(); }},
        {"小猪存钱罐\n直接选下一只猪", "Next piggy", [](auto&) { RunningPiggyBank().SelectNextConfigId(); }},
        {"小猪存钱罐\n增加钻石进度", "Fill it (1: diamonds; empty: a level's)", &CheatDiamondsIn},
    };
}

static const Registered<CheatTab> NAMELESS{{54, "小猪存钱罐", "Piggy bank", &GetPiggyBankCfg}};
