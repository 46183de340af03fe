/*
 * Keeps the daily sign-in: a short loop of daily rewards, a longer track with boxes at some of its
 * steps, and further boards. Progress lies in the hotel save, where loop and track each have their
 * own time of last use, which holds them to a step a day. TryPopDailyBonus first starts finished
 * rounds anew, then opens the window if the loop has something to claim. The further boards are
 * objects built from records in the save, so they must be rebuilt whenever the profile is
 * replaced. For both loop and track, a reward of the second day can be owed and is paid out of
 * turn.
 */
#include "events/dailybonus/DailyBonusModel.h"

#include "app/buses/SdkEvents.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "events/dailybonus/UIDailyBonusOp.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeRows.h"
#include "meta/present/Rewards.h"
#include "net/account/ProfileSync.h"
#include "player/HotelUtils.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"

namespace DailyBonus {

using Ferrunkit::DebugUtil;

// Readers test just for non-zero, so other values than this one count as set too.
static constexpr int FlagIsSet = 2;  // as stored saves have it

static const Registered<StartStep> NAMELESS{{DailyBonusModel::TypeName, [] { DailyBonusModel::Instance().Init(); }}};
static const Registered<HomeButton> NAMELESS{{HomeSlot::DailyBonus, &DailyBonusModel::IsUnlock, &UIDailyBonusOp::Open}};
static const Registered<HomeListener> NAMELESS{
    {.OnRefresh = [](UIMainGroupController&) { DailyBonusModel::RefreshRedPoint(); }}};

Tamberlo::Config::DailyBonus::DailyBonusConfigManager& DailyBonusModel::Tables() {
    return Tamberlo::Config::DailyBonus::DailyBonusConfigManager::Instance();
}

int64_t DailyBonusModel::ServerTime() { return Ferrunkit::Utils::GetTimeStamp(); }

bool DailyBonusModel::IsUnlock() {
    return HotelUtils::IsArrivedLevel(HotelConfigManager::Instance().HotelGlobalConfig->DailyBonusUnlockLevel);
}

void DailyBonusModel::Init() {
    // The modules hold records of the save they were built from; after a change of profile they
    // would go on working with the old one.
    Ferrunkit::EventManager::Instance().Subscribe<Ferrunkit::SDKEvents::ProfileReplacedEvent>(
        {this, &DailyBonusModel::ReloadSubSignBonusModule});
    Tables().InitConfig();
    ReloadSubSignBonusModule();
    TaskSystem::Model::Instance().RegiterTaskNode(*this);
    // Until this is set, OnFrame does nothing, so the red point isn't refreshed before the tables
    // are loaded.
    _lookedAt = ServerTime();
}

std::vector<TaskSystem::TaskEntity> DailyBonusModel::FillTasks() {
    return {{PopDailyBonus, {this, [this] { return PopsAtHome && TryPopDailyBonus(); }}, &TaskSystem::AlreadyShown}};
}

bool DailyBonusModel::TryPopDailyBonus() {
    if (Tables().DailyBonusList.empty()) {
        DebugUtil::LogWarning("Day30>> 未获取到配置表");
        return false;
    }
    if (ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup) return false;
    // Must come before the check and the window, which would otherwise still find yesterday's
    // finished round.
    ResetFinishedLoops();
    if (!CheckDailyBonus()) return false;
    UIDailyBonusOp::Open();
    return true;
}

void DailyBonusModel::ResetFinishedLoops() {
    StorageHotel& save = Save::Hotel();
    // A full loop stays as it is for the rest of the day on which its last reward was claimed, and
    // starts anew on a later one. Day30Finish stays set from then on and leads GetConfigByDay to
    // the second set of rows.
    if (Count() >= LoopDays && !IsToday(save.Day30LastClaimTime)) {
        DebugUtil::Log("Day30>> 重置7天循环");
        save.Day30count = 0;
        save.Day30Finish = true;
    }
    if (GiftProgress() >= DailyDays && CanDoProgress()) {
        DebugUtil::Log("Day30>> 重置30天循环");
        save.Day30GiftProgress = 0;
    }
}

void DailyBonusModel::RefreshRedPoint() {
    Tamberlo::RedPointCenter::Instance().Set("menu.dailybonus", CheckDailyBonus());
}

void DailyBonusModel::OnFrame() {
    // Catches the change of day while the game is running. Storing the new time makes the refresh
    // happen once, not on every frame.
    if (_lookedAt == 0 || IsToday(_lookedAt)) return;
    _lookedAt = ServerTime();
    RefreshRedPoint();
}

// --- Seven days -----------------------------------------------------------------------------------------------------

int DailyBonusModel::Count() { return Save::Hotel().Day30count; }
bool DailyBonusModel::SecondeDayClaim() { return Save::Hotel().Day30Get2DayClaim != 0; }

bool DailyBonusModel::CheckDailyBonus() {
    bool isUnlocked = IsUnlock();
    // The second day's flag opens the check even if something was claimed today, so that the owed
    // reward doesn't have to wait.
    if (isUnlocked && (!SecondeDayClaim() || !IsToday(Save::Hotel().Day30LastClaimTime))) return true;
    DebugUtil::Log("Day30>> {0}", isUnlocked ? "已领取" : "未解锁");
    return false;
}

Row<DayRow> DailyBonusModel::GetConfigByDay(int day) {
    bool isOwedFromFirstLoop = day == SecondDay - 1 && !SecondeDayClaim();
    // Days count from 0 here. If LoopDays is 7, day 2 is row 2 in the first loop and row 9 in
    // later ones. The owed second day is still taken from the first set, even when the first loop
    // is over.
    int index = Save::Hotel().Day30Finish && !isOwedFromFirstLoop ? day + LoopDays : day;
    const Rows<DayRow>& rows = Tables().DailyBonusList;
    if (size_t(index) < rows.size()) return rows[size_t(index)];
    DebugUtil::LogError("Day30>> 获取配置，数组越界 {0}/{1}", index, rows.size());
    return nullptr;
}

DailyBonusModel::Claim DailyBonusModel::ClaimBonus() {
    if (!CheckDailyBonus()) return {};
    // Meant for saves that have a count but no flag. A new player's first claim is an ordinary one
    // and sets the flag too, so no second grant follows.
    bool isRegrant = !SecondeDayClaim() && Count() >= SecondDay - 1;
    Row<DayRow> day = GetConfigByDay(isRegrant ? SecondDay - 1 : Count());
    if (!day) return {};

    DebugUtil::Log("Day30>> Claim day30 bonus {0}", Count());
    StorageHotel& save = Save::Hotel();
    // If SecondDay is 2, an owed claim at count 5 leaves the count at 5, and one at count 1 raises
    // it to 2. An ordinary claim adds one.
    save.Day30count = isRegrant ? std::max(Count(), SecondDay) : Count() + 1;
    save.Day30Get2DayClaim = FlagIsSet;
    // The owed reward leaves the time alone, so the ordinary one of today can still be claimed
    // after it.
    if (!isRegrant) save.Day30LastClaimTime = ServerTime();
    Rewards::Grant(Rewards::Of(day->DailyReward, day->RewardNum),
                   {ItemChangeReason::DailyBonus, std::to_string(Count())});
    RefreshRedPoint();
    return {day, isRegrant};
}

// --- Thirty days ----------------------------------------------------------------------------------------------------

int DailyBonusModel::GiftProgress() { return Save::Hotel().Day30GiftProgress; }
bool DailyBonusModel::SecondeDayGift() { return Save::Hotel().Day30Get2DayGift != 0; }
bool DailyBonusModel::CanDoProgress() { return !IsToday(Save::Hotel().Day30LastGiftProgressTime); }

Row<BoxRow> DailyBonusModel::BoxAt(int step) {
    // Rows without a bonus are steps with no box, and are treated as if they weren't there.
    return Tables().SignBonusList.First([=](auto& box) { return !box.Bonus.empty() && box.BonusOrder == step; });
}

int DailyBonusModel::StepOfBoxAfter(int step) {
    // Takes the first match in the order of the table, so the rows must be sorted by BonusOrder
    // for it to be the nearest box. 0 means that none follows.
    auto next = Tables().SignBonusList.First([=](auto& box) { return !box.Bonus.empty() && box.BonusOrder > step; });
    return next ? next->BonusOrder : 0;
}

static bool IsSecondBoxOwed() {
    using Model = DailyBonusModel;
    // Strictly greater, because at the second step itself the box is paid in the ordinary way.
    // With SecondDay at 2, a progress of 5 without the flag means that it was passed by.
    return !Model::SecondeDayGift() && Model::GiftProgress() > Model::SecondDay && Model::BoxAt(Model::SecondDay);
}

// Tells which box is due, but not whether today's step has been used; TryClaimGift checks that.
Row<BoxRow> DailyBonusModel::CanClaimGift() { return BoxAt(IsSecondBoxOwed() ? SecondDay : GiftProgress()); }

Row<BoxRow> DailyBonusModel::TryClaimGift() {
    if (!CanDoProgress()) return nullptr;
    StorageHotel& save = Save::Hotel();
    // An owed box takes the place of today's step: the track stands still, but the time is stored
    // all the same.
    if (!IsSecondBoxOwed()) save.Day30GiftProgress = GiftProgress() + 1;
    save.Day30LastGiftProgressTime = ServerTime();

    Row<BoxRow> box = CanClaimGift();
    // The step counts even where no box stands: going from 3 to a bare 4 is saved, and null tells
    // the caller that there is nothing to show.
    if (!box) return nullptr;
    // Set only after the box is chosen, since CanClaimGift reads this flag to find the owed one.
    save.Day30Get2DayGift = FlagIsSet;
    Rewards::Grant(Rewards::Of(box->Bonus, box->BonusNum), {ItemChangeReason::DailyAccubonus, std::to_string(box->Id)});
    return box;
}

// --- Further boards -------------------------------------------------------------------------------------------------

void DailyBonusModel::ReloadSubSignBonusModule() {
    using Fashion = DisposableSignFashionSubModule;
    StorageHotel& save = Save::Hotel();
    // The flag outlives the record: once TidySubModule has removed a completed board, it isn't
    // created a second time.
    if (!save.IsDisposableFashionSignBonusCreated) {
        auto record = Fashion::Record::New();
        record->SubModuleType = Fashion::Type;
        save.SubSignBonus.Add(record);
        save.IsDisposableFashionSignBonusCreated = true;
    }
    // Destroys the old boards, so pointers to them from before this call are no longer valid.
    _subModules.clear();
    for (auto record : save.SubSignBonus) {
        const std::string& type = record->SubModuleType;
        if (type == Fashion::Type) {
            _subModules.push_back(std::make_unique<Fashion>(record));
        } else {
            DebugUtil::LogError("Day30>> 错误的签到子模块存档 Type {0}", type);
        }
    }
}

void DailyBonusModel::TidySubModule() {
    auto isOver = [](const std::unique_ptr<ISignBonusSubModule>& board) {
        using enum SignBonusSubModuleDismissType;
        return board->DismissType() == TypeDismissWithAllComplete && board->IsAllComplete();
    };
    // The records go first, while the boards are still alive to name them; the boards themselves
    // are erased afterwards.
    for (const auto& board : _subModules) {
        if (isOver(board)) Save::Hotel().SubSignBonus.Remove(board->Storage());
    }
    std::erase_if(_subModules, isOver);
}

// --- For developers -------------------------------------------------------------------------------------------------

void DailyBonusModel::DEBUG_Print() const {
    DebugUtil::LogWarning("Day30>> Finish {0}", bool(Save::Hotel().Day30Finish));
    DebugUtil::LogWarning("Day30>> Progress {0}", GiftProgress());
    DebugUtil::LogWarning("Day30>> Count {0}", Count());
    for (const auto& board : _subModules) board->DEBUG_Print();
}

void DailyBonusModel::DEBUG_Reset() {
    StorageHotel& save = Save::Hotel();
    save.Day30count = 0;
    save.Day30GiftProgress = 0;
    save.Day30LastClaimTime = 0;
    save.Day30LastGiftProgressTime = 0;
    save.Day30Finish = false;
    save.Day30Get2DayClaim = 0;
    save.Day30Get2DayGift = 0;
    // Cleared together with the records, so that the reload below creates the fashion board
    // afresh.
    save.IsDisposableFashionSignBonusCreated = false;
    save.SubSignBonus.Clear();
    ReloadSubSignBonusModule();
}

void DailyBonusModel::DEBUG_ResetDay() {
    StorageHotel& save = Save::Hotel();
    // Moves the stored times back by a day instead of the clock forward, so that what was claimed
    // today looks like yesterday's.
    save.Day30LastClaimTime = save.Day30LastClaimTime - DayMilliseconds;
    save.Day30LastGiftProgressTime = save.Day30LastGiftProgressTime - DayMilliseconds;
    for (const auto& board : _subModules) board->DEBUG_ResetDay();
}

// Makes the change, then tries to pop the window to show the result; nothing opens if there is
// nothing to claim.
static auto ThenPop(void (DailyBonusModel::*change)()) {
    return [change](const CheatInput&) {
        (DailyBonusModel::Instance().*change)();
        DailyBonusModel::TryPopDailyBonus();
    };
}

// The two entries that set a number write straight to the save and leave the claim times as they
// are, so a claim made today still blocks the next until the day is moved.
static std::vector<DebugCfg> GetHotelDay30Cfgs() {
    return {
        {"打印", "Print", [](auto&) { DailyBonusModel::Instance().DEBUG_Print(); }},
        {"清空", "Begin anew", ThenPop(&DailyBonusModel::DEBUG_Reset)},
        {"设置签到天数", "Set the days claimed (1: count)", [](auto& in) { Save::Hotel().Day30count = in.Number(); }},
        {"设置宝箱进度", "Set the track (1: step)", [](auto& in) { Save::Hotel().Day30GiftProgress = in.Number(); }},
        {"跨天", "Next day", ThenPop(&DailyBonusModel::DEBUG_ResetDay)},
    };
}

static const Registered<CheatTab> NAMELESS{{55, "30日签到", "Sign-in", &GetHotelDay30Cfgs}};

}  // namespace DailyBonus
