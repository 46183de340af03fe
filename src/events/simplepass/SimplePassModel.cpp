/*
 * Counts won levels against a list of chests and tells which of them are due. Two saved numbers
 * carry the state, the wins made and the wins up to which chests are paid; a chest above the
 * second and not above the first can be claimed. OnLevelEnd raises the first, while the window and
 * the settling of owed chests raise the second. Once that reaches the last chest, a run in custom
 * mode can be ended.
 */
#include "events/simplepass/SimplePassModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "events/common/frame/Utils.h"
#include "events/simplepass/UIMain.h"
#include "level/LevelListener.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/progress/HotelMapUtils.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"

namespace SimplePass {

using Ferrunkit::DebugUtil;

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<LevelListener> NAMELESS{
    {.OnEnd = [](int levelId, bool won) { Model::Instance().OnLevelEnd(levelId, won); }}};

void Model::MeetGame() {
    Offer(Entrance{.Id = "SimplePass",
                   .Template = "EventSimplePass_UIEntrance",
                   .Opens = &UIMain::Open,
                   .When = {this, &Model::IsActivityOpened}});
    Offer(Popup{.Task = "SimplePassPop", .Opens = {this, &Model::AutoPop}, .When = {this, &Model::CheckAutoPop}});
}

Activity::OnceADay Model::DailyPop() const { return OnceADay(GetData().LastAutoOpenTime); }
// A chest that is due brings the window up even when the day's popup has been shown.
bool Model::CheckAutoPop() { return GetRewardFirst() || DailyPop().IsDue(); }

void Model::AutoPop() {
    DailyPop().Mark();
    UIMain::Open();
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    auto& tables = Tamberlo::Config::SimplePass::SimplePassConfigManager::Instance();
    tables.InitConfig(record.ConfigJson);
    // MaxProgress reads the last box and GetRewardFirst the first one due, so both need this
    // order. Being stable, the sort leaves the earlier table row in front when two have the same
    // wins, and Accept keeps that one.
    std::ranges::stable_sort(tables.RewardsList, {}, [](const Row<Box>& box) { return box->WinTimes; });
    // Without this, a second record would find its ids taken by the first and be refused as
    // repeats.
    _boxes.clear();
    for (const Row<Box>& box : tables.RewardsList) Accept(box);
}

void Model::Accept(const Row<Box>& box) {
    if (GetConfig(box->Id)) return DebugUtil::LogError("config of simple pass id({0}) repeated", box->Id);
    // Payment is saved as a count of wins and not by chest, so paying one of two chests at the
    // same count would mark both as claimed.
    if (GetConfigByProgress(box->WinTimes)) {
        return DebugUtil::LogError("config of simple pass winTimes({0}) repeated, id:{1}", box->WinTimes, box->Id);
    }
    Require(box->WinTimes <= MostWins, "a box can't be reached");
    // Counts are matched to items by position; spare counts are allowed, missing ones are not.
    Require(box->ItemCount.size() >= box->ItemId.size(), "an item has no count");
    _boxes.push_back(box);
}

// More than a question: when the chests are all paid, asking may also end the run. A list without
// chests counts as all paid, since MaxProgress is then 0.
bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened()) return false;
    if (!IsAllRewardClaimed()) return !Activity::UtilsCustom::IsInLimitedMapNoLoopLevel();
    // The window ends the run, unless it has gone before the last chest was closed.
    if (!UIManager::Instance().GetOpenedWindowByPath(UIMain::Path)) EndIfAllClaimed();
    return false;
}

void Model::EndIfAllClaimed() {
    // Both IsActivityOpened and the window come here, so ManualEnd is tested to set the end just
    // once.
    if (IsAllRewardClaimed() && Mode() == Activity::ActivityMode::CustomMode && !ManualEnd()) SetManualEnd(true);
}

StorageSimplePass& Model::GetData() const {
    // Each storage key has its own record, added when it is first asked for, so even reading the
    // wins can create one.
    return *Activity::Configure::GetData().ActivitySimplePass.GetOrAdd(StorageKey());
}

// --- Wins and chests ------------------------------------------------------------------------------------------------

int Model::Wins() const { return GetData().Progress; }
int Model::WinsViewed() const { return GetData().ProgressViewed; }
void Model::SetProgressViewed(int wins) { GetData().ProgressViewed = wins; }

float Model::GetProgress(bool viewed) const {
    return MaxProgress() > 0 ? float(viewed ? WinsViewed() : Wins()) / float(MaxProgress()) : 0;
}

void Model::OnLevelEnd(int levelId, bool won) {
    // Counting stops at the last chest: with chests at 3, 7 and 12, a win after the twelfth adds
    // nothing.
    if (!IsActivityOpened() || Wins() >= MaxProgress()) return;
    if (!won || !HotelMapUtils::CheckMainMapActivityValid(levelId)) return;
    GetData().Progress = Wins() + 1;
    Report(OpsAction::Progress, {std::to_string(Wins())});
}

RewardBoxState Model::GetRewardStatus(int id) const {
    Row<Box> box = GetConfig(id);
    if (!box) return RewardBoxState::None;
    // With 7 wins of which 3 are paid, the chest at 3 is Claimed, those at 5 and 7 are CanClaim,
    // and one at 10 is NotClaim.
    if (WinsViewed() >= box->WinTimes) return RewardBoxState::Claimed;
    return Wins() < box->WinTimes ? RewardBoxState::NotClaim : RewardBoxState::CanClaim;
}

Row<Box> Model::GetRewardFirst() const {
    // The first hit has the fewest wins, and it must be paid first: settling a later chest would
    // mark this one as claimed too.
    auto due = std::ranges::find_if(_boxes,
                                    [this](auto& box) { return GetRewardStatus(box->Id) == RewardBoxState::CanClaim; });
    return due == _boxes.end() ? Row<Box>() : *due;
}

std::vector<Activity::OwedReward> Model::Owes() {
    std::vector<Activity::OwedReward> owed;
    for (const Row<Box>& box : _boxes) {
        if (GetRewardStatus(box->Id) != RewardBoxState::CanClaim) continue;
        std::string id = std::to_string(box->Id);
        // Settle sets the paid count to this chest's own wins, so the entries have to be settled
        // in list order. After 7, settling 3 would set the count back and make the chest at 7 due
        // again.
        owed.push_back({.Id = id,
                        .Items = Rewards::Of(box->ItemId, box->ItemCount),
                        .Reason = {ItemChangeReason::SimplePass, id},
                        .Chest = ChestType(box->ChestShow),
                        .Settle = [this, wins = box->WinTimes] { SetProgressViewed(wins); }});
    }
    return owed;
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

static StorageSimplePass& RecordOfRun() {
    // Refused before GetData is reached, which would otherwise add a record with no run to belong
    // to.
    if (!Model::Instance().Entity()) throw CheatRefused("the trophy trail isn't running");
    return Model::Instance().GetData();
}

static void SetCount(Saved<int>& count, const CheatInput& input) {
    // The present count is the fallback, so input without a number leaves it as it was.
    count = input.CountOr(count);
    Model::Instance().RefreshEntrances();
}

static void ResetRun(const CheatInput&) {
    RecordOfRun().Clear();
    Model::Instance().RefreshEntrances();
}

static std::vector<DebugCfg> GetDebugCfg() {
    using enum CheatPanel;
    return {{"设置真实进度", "Set the wins (1: count)", [](auto& in) { SetCount(RecordOfRun().Progress, in); }, Closes},
            {"设置奖励进度", "Set the wins paid (1: count)",
             [](auto& in) { SetCount(RecordOfRun().ProgressViewed, in); }, Closes},
            {"重置进度", "Reset", &ResetRun, Closes}};
}

static const Registered<CheatTab> NAMELESS{{42, "简单推关", "Trophy trail", &GetDebugCfg}};

}  // namespace SimplePass
