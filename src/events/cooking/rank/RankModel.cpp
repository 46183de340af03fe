/*
 * Keeps the board on which the player competes with bots. Construction picks the table rows for
 * the mode and calls StartAI, which chooses a set of bots, creates them and lays their saved state
 * over them. From then on UpdateAI moves the bots up to the current time, and ReSortRank orders
 * everyone and writes the result to the save. The record and the event's state are fetched through
 * callbacks at each use, so the board sees their current values. ProjectRank runs the same steps
 * with a borrowed clock to learn a later rank.
 */
#include "events/cooking/rank/RankModel.h"

#include <algorithm>

#include "app/util/StringExtension.h"
#include "engine/core/Random.h"
#include "events/common/frame/Utils.h"
#include "meta/present/GiftBagOpenController.h"
#include "services/profile/UserProfileModel.h"

namespace Rank {

constexpr int FirstBotId = 100'001, SecondsAMinute = 60;
constexpr int MostBots = 1000;  // of a kind

static int64_t ServerNow() { return int64_t(Activity::Utils::GetServerTime()); }

ChestType ChestOf(const RankReward& reward) {
    return ChestType(std::clamp(StringExtension::ToInt(reward.BoxType), 0, int(ChestType::Purple)));
}

// Gives null when the tables can be used, otherwise the reason they can't. The code below relies
// on these checks when it takes the first adjustment row, the ends of a reward's range or the two
// parameters of a rank set.
const char* Model::FindFault(const RankConfigManager& config) {
    if (!config.AIDataList.empty() && config.AIGlobalList.empty()) return "the bots have no adjustments";
    for (const auto& base : config.RankBaseList) {
        if (base->RefreshTime < 1) return "the board is refreshed without a pause";
    }
    for (const Row<RankReward>& reward : config.RankRewardList) {
        if (reward->RewardRange.empty() || std::ranges::min(reward->RewardRange) < 1) return "a reward has no range";
    }
    for (const Row<AIPut>& put : config.AIPutList) {
        // More counts than kinds are allowed, because GetAIPutByID walks the kinds and uses their
        // index for the counts.
        if (put->AiCount.size() < put->AiType.size()) return "a kind of bot has no count";
        if (std::ranges::any_of(put->AiCount, [](int count) { return count > MostBots; })) return "too many bots";
        if (PutType(put->Type) == PutType::AfterRank && put->Parameter.size() < 2) return "a set of bots has no ranks";
    }
    return nullptr;
}

Model::Model(RankConfigManager config, GetRankStorage storage, Activity::ActivityMode mode, GetActivityInfo info)
    : Storage(std::move(storage)), _config(std::move(config)), _info(std::move(info)) {
    auto isOfMode = [mode](const auto& row) { return row.ActivityMode == int(mode); };
    // A single base row serves every mode. With several, the one for this mode is taken, and
    // RankBase is null if there is none.
    RankBase = _config.RankBaseList.size() == 1 ? _config.RankBaseList.front() : _config.RankBaseList.First(isOfMode);
    _aiPuts = _config.AIPutList.Where(isOfMode);
    if (_aiPuts.empty()) _aiPuts = _config.AIPutList.Where([](const AIPut& put) { return put.ActivityMode == 0; });
    // Puts the lowest value of a range first and the highest last, which is what front() and
    // back() mean in the reward methods. StartAI comes last, as it needs the base row and the bot
    // sets.
    for (const Row<RankReward>& reward : _config.RankRewardList) std::ranges::sort(reward->RewardRange);
    StartAI();
}

// --- Who plays ------------------------------------------------------------------------------------------------------

void Model::StartAI() {
    ActivityInfo event = _info();
    if (!(event.opened || event.inReward) || _aiState == AIState::Running) return;
    // The order is needed: CheckAIPut reads the past results recovered here, and
    // RecoverStorageAIData needs the bots to exist before it can fill them.
    RecoveryLastActivityData();
    CreateAISystem(RankBase ? GetAIPutByID(CheckAIPut()) : std::vector<int>());
    RecoverStorageAIData();
    // In the time of rewards the bots are made but get no timer, and the first UpdateAI stops the
    // board.
    if (RankBase && event.opened) {
        float seconds = float(RankBase->RefreshTime) * SecondsAMinute;
        _updateTimer = Tween::Repeat(seconds, seconds, [this] { UpdateAI(); });
    }
    _aiState = AIState::Running;
}

void Model::StopAI() {
    _updateTimer.Kill();
    _aiState = AIState::Stop;
}

void Model::RecoveryLastActivityData() {
    StorageRank& record = Storage();
    ActivityInfo event = _info();
    if (!event.LastRankData || event.LastRankData->empty()) {
        record.NotFirstPlay = false;
        return;
    }
    int wins = 0;
    // Counts first places over the whole history, in a row or not. The current run is left out,
    // since its entry holds only an expected rank.
    for (auto [number, run] : *event.LastRankData) wins += run->ActivityId.Get() != event.activityId && run->Rank == 1;
    record.Win1stCount = record.CombowWinCount = wins;
    if (auto latest = event.LastRankData->Get(int(event.LastRankData->size()))) {
        record.PlayerLastActivityRank = latest->Rank;
        record.PlayerLastActivityScore = latest->Score;
    }
}

int Model::CheckAIPut() {
    StorageRank& record = Storage();
    if (!record.NotFirstPlay) {
        record.NotFirstPlay = true;
        return GetAIPutIDByType(PutType::FirstPlay);
    }
    // Needs at least two past wins. The checks run from the first play through wins to the last
    // rank, and the first that fits decides.
    if (record.CombowWinCount > 1) return GetAIPutIDByType(PutType::AfterWins);
    int rank = record.PlayerLastActivityRank;
    Row<AIPut> afterRank = _aiPuts.First([rank](const AIPut& put) {
        // Both ends belong to the range, so parameters {1, 3} fit a last rank of 3 but not 4.
        return PutType(put.Type) == PutType::AfterRank && put.Parameter[0] <= rank && rank <= put.Parameter[1];
    });
    return afterRank ? afterRank->Id : GetAIPutIDByType(PutType::Default);
}

int Model::GetAIPutIDByType(PutType type) const {
    Row<AIPut> put = _aiPuts.First(&AIPut::Type, int(type));
    return put ? put->Id : 0;
}

std::vector<int> Model::GetAIPutByID(int id) const {
    std::vector<int> kindIds;
    for (const Row<AIPut>& put : _aiPuts.Where([id](const AIPut& row) { return row.Id == id; })) {
        for (size_t i = 0; i < put->AiType.size(); ++i) {
            // Repeats each kind by its count: kinds {7, 9} with counts {2, 1} give 7, 7, 9. A
            // negative count is raised to 0, as it would otherwise turn into a huge unsigned
            // number.
            kindIds.insert(kindIds.end(), size_t(std::max(put->AiCount[i], 0)), put->AiType[i]);
        }
    }
    return kindIds;
}

void Model::CreateAISystem(const std::vector<int>& kindIds) {
    int firstFreeId = FirstBotId;
    // New ids begin above all saved ones, so a new bot can't take over another's record. With
    // 100001 to 100003 saved and five bots wanted, they get 100004 to 100008; the first three then
    // take back their saved ids, and the last two keep 100007 and 100008.
    for (int id : Storage().RunTimeAIList.Keys()) firstFreeId = std::max(firstFreeId, id + 1);
    _aiSystem = {};
    _aiSystem.CreateAIBehavior(_config, kindIds, firstFreeId);
    for (AIBehavior& behavior : _aiSystem.AiBehaviors) {
        behavior.RuntimeProoerty.MyName = GetAIRandomName();
        behavior.RuntimeProoerty.MyPortrait = UserProfileModel::RandomPortraitId();
    }
}

std::string Model::GetAIRandomName() const {
    const auto& names = _config.AIRandomNameList;
    return names.empty() ? "" : names[size_t(Random::Instance().Range(0, int(names.size())))]->RandomName;
}

// --- The save -------------------------------------------------------------------------------------------------------

static void SaveProgress(const AIRuntimeProperty& bot, StorageRankAIRuntime& saved) {
    saved.MyRank = bot.MyRank;
    saved.MyScore = bot.MyScore;
    saved.CompleteRate = bot.CompleteRate;
    saved.CompletionInterval = bot.CompletionInterval;
    saved.AccumulateInterval = bot.AccumulateInterval;
    saved.LastTime = bot.LastTime;
    saved.CompletionIntervalCount = bot.CompletionIntervalCount;
}

static void SaveNewBot(const AIRuntimeProperty& bot, StorageRankAIRuntime& saved) {
    saved.GlobalID = bot.GlobalID;
    saved.ConfigID = bot.Config->Id;
    saved.MyName = bot.MyName;
    saved.MyPortrait = bot.MyPortrait;
    SaveProgress(bot, saved);
}

void Model::Restore(AIRuntimeProperty& bot, const StorageRankAIRuntime& saved) const {
    // If the saved kind is no longer in the table, the bot keeps the kind it was just created
    // with, so Config isn't left null.
    Row<AIData> kind = _config.AIDataList.First(&AIData::Id, saved.ConfigID.Get());
    bot = {.GlobalID = saved.GlobalID,
           .Config = kind ? kind : bot.Config,
           .MyRank = saved.MyRank,
           .MyScore = saved.MyScore,
           .MyName = saved.MyName,
           .MyPortrait = saved.MyPortrait,
           .CompleteRate = saved.CompleteRate,
           .CompletionInterval = saved.CompletionInterval,
           .AccumulateInterval = saved.AccumulateInterval,
           .LastTime = saved.LastTime,
           .CompletionIntervalCount = saved.CompletionIntervalCount};
}

// The saved bots take the places of the first ones; those that remain are new, and saved.
void Model::RecoverStorageAIData() {
    StorageRank& record = Storage();
    std::vector<int> savedIds = record.RunTimeAIList.Keys();
    for (size_t i = 0; i < _aiSystem.AiBehaviors.size(); ++i) {
        AIRuntimeProperty& bot = _aiSystem.AiBehaviors[i].RuntimeProoerty;
        // Also serves ProjectRank as a way back: by then every bot has a record, and all of them
        // return to their last saved state.
        if (i < savedIds.size()) {
            Restore(bot, *record.RunTimeAIList[savedIds[i]]);
        } else {
            SaveNewBot(bot, *record.RunTimeAIList.GetOrAdd(bot.GlobalID));
        }
    }
    // A player without an earlier rank starts from the last place: with 9 bots that is 10.
    if (record.PlayerLastRank == 0) record.PlayerLastRank = int(_aiSystem.AiBehaviors.size()) + 1;
}

// --- Time -----------------------------------------------------------------------------------------------------------

void Model::UpdateAI() {
    if (_aiState != AIState::Running) return;
    if (!_info().opened) return StopAI();
    // UpdateAIWhenDue measures from here, so any refresh, by timer or focus, also puts off the
    // next one.
    LastRefreshTime = ServerNow();
    _aiSystem.AIGlobalProperty = {
        .PlayerScore = Storage().PlayerScore, .FirstPlay = !Storage().NotFirstPlay, .Opened = _info().openTime};
    _aiSystem.UpdateAI(GetAICurrentTime());
    ReSortRank(false);
}

void Model::UpdateAIWhenDue() {
    constexpr int64_t Minute = SecondsAMinute * Activity::Utils::Second;
    if (RankBase && ServerNow() - LastRefreshTime >= RankBase->RefreshTime * Minute) UpdateAI();
}

int64_t Model::GetAICurrentTime() const {
    ActivityInfo event = _info();
    int64_t now = _usetemp ? _tempTime : ServerNow();
    // The bots' clock stops at the end of the run, so looking at the board later gives them no
    // further attempts.
    return RankBase && event.openTime != 0 ? std::min(now, event.openTime + event.aliveTime) : now;
}

void Model::SetAICurrentTime(bool usetemp, int64_t time) {
    _usetemp = usetemp;
    _tempTime = time;
}

int Model::ProjectRank(int64_t time) {
    // Plays the bots ahead with the clock set to the given time. ReSortRank doesn't save their
    // progress meanwhile, so the records still hold the present.
    SetAICurrentTime(true, time);
    UpdateAI();
    // Must be read now, because the last UpdateAI writes the present rank over it. Between the
    // two, the bots are put back from the save; without that they would keep the points of the
    // future.
    int rank = Storage().PlayerRank;
    RecoverStorageAIData();
    SetAICurrentTime(false, 0);
    UpdateAI();
    return rank;
}

// --- The board ------------------------------------------------------------------------------------------------------

void Model::SetPlayerScore(int score) { Storage().PlayerScore = score; }

AIRuntimeProperty Model::PlayerEntry(int score) const {
    const UserProfileModel& profile = UserProfileModel::Instance();
    int portrait = profile.GetCurPortraitId();
    // GlobalID stays 0, which is what marks the entry as the player's.
    return {.MyScore = score, .MyName = profile.GetNickName(), .MyPortrait = portrait ? portrait : DefaultPortrait};
}

// Of those with the same score, the player is the last.
const std::vector<AIRuntimeProperty>& Model::ReSortRank(bool isForce) {
    StorageRank& record = Storage();
    AIRuntimeProperty player = PlayerEntry(isForce ? record.PlayerLastScore : record.PlayerScore);
    std::vector<AIRuntimeProperty*> order;
    for (AIBehavior& bot : _aiSystem.AiBehaviors) order.push_back(&bot.RuntimeProoerty);
    // Being added last, together with the stable sort, puts the player behind equal bots: against
    // bots with 50 and 30, a player with 50 is second.
    order.push_back(&player);
    std::ranges::stable_sort(order, std::greater(), &AIRuntimeProperty::MyScore);

    _properties.clear();
    for (AIRuntimeProperty* entry : order) {
        // The pointers lead to the bots themselves, so the rank is set there too, while
        // _properties gets copies. The player's id 0 is never given to a bot, so the lookup below
        // finds no record for it.
        entry->MyRank = int(_properties.size()) + 1;
        _properties.push_back(*entry);
        if (auto saved = record.RunTimeAIList.Get(entry->GlobalID); saved && !_usetemp) SaveProgress(*entry, *saved);
    }
    record.PlayerRank = player.MyRank;
    if (record.PlayerLastRank == 0) record.PlayerLastRank = int(order.size());
    return _properties;
}

// --- Rewards --------------------------------------------------------------------------------------------------------

Rows<RankReward> Model::GetRewardsByType(RewardKind kind) const {
    Rows<RankReward> rewards = _config.RankRewardList.Where([&](const RankReward& reward) {
        return RankBase && reward.Group == RankBase->RewardGroupId && reward.RewardType == int(kind);
    });
    std::ranges::stable_sort(rewards, {}, [](const Row<RankReward>& reward) { return reward->RewardRange.front(); });
    return rewards;
}

Row<RankReward> Model::FinalReward(int rank) const {
    // Takes the first range that ends at or after the rank, so a gap falls to the next reward.
    // With ranges 1 to 1, 2 to 3 and 5 to 10, rank 4 gets the last one and rank 11 gets none.
    auto reaches = [rank](const RankReward& reward) { return reward.RewardRange.back() >= rank; };
    return GetRewardsByType(RewardKind::ForRank).First(reaches);
}

Row<RankReward> Model::RewardCovering(int rank) const {
    Row<RankReward> reward = FinalReward(rank);
    // Stricter than FinalReward: in the same example rank 4 gets nothing, as it lies before the
    // range that was found.
    return reward && reward->RewardRange.front() <= rank ? reward : nullptr;
}

int Model::TopGoal() const {
    Rows<RankReward> goals = GetRewardsByType(RewardKind::ForPoints);
    return goals.empty() ? 0 : goals.back()->RewardRange.front();
}

Row<RankReward> Model::ReachedGoal() const {
    Rows<RankReward> goals = GetRewardsByType(RewardKind::ForPoints);
    auto next = size_t(Storage().GetRewardPoints.Get());
    // The number of goals already paid is also the index of the next. With goals 100 and 300 and
    // one paid, a score of 250 gives null and 300 gives the second; once both are paid the result
    // is null.
    return next < goals.size() && Storage().PlayerScore >= goals[next]->RewardRange.front() ? goals[next] : nullptr;
}

}  // namespace Rank
