/*
 * Ranks the player among rivals that the game itself simulates, with all lasting state in the
 * stored StorageBPRank record. Steps of play go through a short-lived TinyGame over that record,
 * directed by a RankAI, so the rivals stand still between calls. RebuildRankTinyGame has to fill a
 * new run with players before UpdateRankGame can advance it by the time passed since the last
 * update. GainRankReward pays the chest of the stored rank, while Owes plays the rivals on to the
 * end of the pass, reads the rank and puts scores, ranks and clocks back.
 */
#include "events/passes/rank/PassBoard.h"

#include <algorithm>

#include "engine/core/AnyOf.h"
#include "events/common/frame/Utils.h"
#include "events/common/rank/TinyGame.h"
#include "events/passes/BiUtils.h"
#include "events/passes/rank/RankAI.h"
#include "events/passes/rank/RankUIAdaptor.h"
#include "events/passes/rank/UIRankComMain.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"

namespace Passes {

// Returns the first fault, or nullptr. Other methods rely on these checks: Core() takes the front
// row unasked, the portrait frame is a remainder by the list's size, and RankAI uses an index
// drawn from the weights on the amounts.
const char* PassBoard::FaultOf(const PassEvent::Config& tables) {
    auto lacksWeights = [](const RankAI::Tactic& tactic) {
        return tactic.ScoreAdditions.empty() || tactic.ScoreAdditions.size() != tactic.ScoreAdditionWeight.size();
    };
    // GetRankRewardInfo reads RankRange[0] and [1] of whichever row it meets, so one short row
    // would break the lookup for other ranks too.
    auto isBroken = [](const RankRewards& row) {
        return row.RankRange.size() < 2 || row.RewardIds.size() != row.RewardCounts.size();
    };
    if (tables.RankCoreList.empty()) return "the board has no core row";
    const RankCore& core = *tables.RankCoreList.front();
    if (core.FakePortrait.empty() || core.FakePortraitFrame.empty()) return "the rivals have no portraits or frames";
    if (tables.RankPlsyerRandomNamesList.empty()) return "the rivals have no names";
    if (tables.RankTacticsList.First(lacksWeights)) return "a tactic has no weight for each of its amounts";
    if (tables.RankRewardsList.First(isBroken)) return "a rank's reward has no range, or no count for each item";
    return nullptr;
}

// --- Its time -------------------------------------------------------------------------------------------------------

int64_t PassBoard::TickMs() const { return std::max(1, Core().FakePlayerUpdateIntervalSec) * int64_t(1000); }

// Server time, held at EndTime while the condition picked by the stop is true: an active pass for
// WhileActive, any state but None otherwise. With the end at 5000 and the server at 7000 the
// result is 5000 when held, 7000 when not.
int64_t PassBoard::Now(BoardStop stop) const {
    bool stops = stop == BoardStop::WhileActive ? Pass.IsActivityActive() : Pass.GetState() != Activity::State::None;
    uint64_t now = Activity::Utils::GetServerTime();
    return int64_t(stops ? std::min(now, Pass.EndTime()) : now);
}

// The factory captures this board, so the game must not outlive it.
TinyGame PassBoard::Game(int64_t now) {
    return TinyGame(GetData().RankTinyGame, [this](int) { return std::make_unique<RankAI>(*this); }, now);
}

// StateFlag is 0 only until Populate has run, so loading the same run again adds no second set of
// rivals.
void PassBoard::RebuildRankTinyGame() {
    int64_t now = Now(Pass.Descriptor.Board.AtBuild);
    TinyGame game = Game(now);
    if (GetData().RankTinyGame.StateFlag == 0) Populate(game, now);
}

void PassBoard::Populate(TinyGame& game, int64_t now) {
    constexpr int ByTheGame = 0, ByThePlayer = 1;  // who plays an agent
    constexpr int RankLogic = 1;
    game.CreateDirectorAgent(ByTheGame, RankLogic);
    for (int i = 0; i < Core().FakePlayerCount; ++i) game.CreatePlayerAgent(ByTheGame, TinyGame::NoAI);
    // The id has to be stored before the first Update, because RankAI tells the player from the
    // rivals by it.
    GetData().UserAgentId = game.CreatePlayerAgent(ByThePlayer, TinyGame::NoAI);
    game.Update(0, now, TinyGame::Command::StandardInit);
    // Ranks exist only after that first step. Saving them gives the window a last seen place to
    // start from.
    RankUIAdaptor(*this).SaveLastInfo();
    GetData().RankTinyGame.StateFlag = 1;
}

void PassBoard::UpdateRankGame() {
    int64_t now = Now(Pass.Descriptor.Board.AtUpdate);
    TinyGame game = Game(now);
    game.Update(now - game.LastUpdateTime(), now);
}

// Asks for a step of that many whole intervals while the clock stays at now. Whole intervals leave
// the countdown to the next tick as it was, so 3 means three ticks.
std::string PassBoard::Debug_RankForceUpdate(int times) {
    if (!Pass.IsActivityActive()) return "not open";
    int64_t now = Now(Pass.Descriptor.Board.AtUpdate);
    Game(now).Update(times * TickMs(), now);
    return "ok";
}

void PassBoard::OpenWindow() {
    UpdateRankGame();
    Pass.Open<UIRankComMain>(Pass.Descriptor.Path("UIRank"));
}

// --- Its players ----------------------------------------------------------------------------------------------------

std::vector<Shared<PassBoard::Entry>> PassBoard::Entries() const {
    std::vector<Shared<Entry>> entries;
    for (int id : GetData().RankTinyGame.AllPlayerAgentPersistentInfos.Keys()) {
        // A player without a record gets one here. The id is written each time, as RankAI and the
        // adaptor compare and sort by it.
        entries.push_back(GetData().RankPlayerAdditions.GetOrAdd(id));
        entries.back()->AgentRuntimeId = id;
    }
    return entries;
}

int PassBoard::GetRankFakePortraitId() const { return AnyOf(Core().FakePortrait); }

// The same seed gives the same frame, so a rival keeps its frame each time the board is shown.
// Seed 11 with 4 frames gives index 3.
int PassBoard::GetRankFakePortraitFrameId(int seed) const {
    const List<int>& frames = Core().FakePortraitFrame;
    return frames[size_t(seed) % frames.size()];
}

// --- Its reward -----------------------------------------------------------------------------------------------------

Row<PassBoard::RankRewards> PassBoard::GetRankRewardInfo(int rank) const {
    // The upper bound is excluded: a range of 4 and 11 covers ranks 4 to 10.
    auto holdsRank = [rank](const RankRewards& row) { return row.RankRange[0] <= rank && rank < row.RankRange[1]; };
    return Pass.ConfigMgr().RankRewardsList.First(holdsRank);
}

bool PassBoard::CanGainRankRewards() const {
    return GetRankRewardInfo(GetUserRank()) &&
           (Pass.IsActivityInReward() || Pass.BP.GetCurrentLevel() >= RankMaxScore());
}

Rewards::Items PassBoard::GainRankReward() {
    if (!CanGainRankRewards() || IsGainRankReward()) return {};
    // Marked as paid before the items are added, so a call made in the meantime gets nothing.
    GetData().GainUserRankReward = true;
    Row<RankRewards> reward = GetRankRewardInfo(GetUserRank());
    return HotelItemModel::Instance().AddItemsWithExchangeable(
        reward->RewardIds, reward->RewardCounts,
        BiUtils::GetRankRewardItemChangeReason(Pass.Descriptor, GetUserRank()));
}

// Lets the rivals play on until then, and takes that back.
int PassBoard::PlayToEnd() {
    StorageBPRank& record = GetData();
    StorageTinyGameCore& game = record.RankTinyGame;
    struct Standing {
        Shared<Entry> Player;
        int Rank, Score;
        int64_t ScoredAt;
    };
    // Shared pointers to the live entries next to copies of their values, so the step below can
    // write to the entries and be undone.
    std::vector<Standing> standings;
    for (const Shared<Entry>& player : Entries()) {
        standings.push_back({player, player->PlayerRank, player->PlayerScore, player->LastUpdateScoreTime});
    }
    const int64_t updatedAt = game.LastUpdateTime, ranFor = game.RunningTime, untilTick = record.RobotUpdateCD;

    auto end = int64_t(Pass.EndTime());
    // With the last update at 1000 and the end at 9000 the rivals play 8000 ms. A last update past
    // the end gives 0, not a negative step.
    Game(end).Update(std::max<int64_t>(end - updatedAt, 0), end);
    // Read before the loop below puts the old ranks back.
    int rank = GetUserRank();

    for (const Standing& one : standings) {
        one.Player->PlayerRank = one.Rank;
        one.Player->PlayerScore = one.Score;
        one.Player->LastUpdateScoreTime = one.ScoredAt;
    }
    // The clocks go back too. Otherwise the next real update would count from the end of the pass
    // and get a negative step.
    game.LastUpdateTime = updatedAt;
    game.RunningTime = ranFor;
    record.RobotUpdateCD = untilTick;
    return rank;
}

std::optional<Activity::OwedReward> PassBoard::Owes() {
    if (IsGainRankReward() || GetData().RankTinyGame.StateFlag == 0 || !Pass.IsJoinedActivity()) return std::nullopt;
    const std::pair standing(Pass.BP.GetCurrentLevel(), GetData().RankTinyGame.LastUpdateTime.Get());
    // The rivals gain at random, so a replay could give another rank. The projection is therefore
    // kept until the level or the time of the last update changes; the exchange stores the new
    // pair and compares the old one.
    if (std::exchange(_projectedFrom, standing) != standing) _projectedRank = PlayToEnd();
    Row<RankRewards> chest = GetRankRewardInfo(_projectedRank);
    if (!chest) return std::nullopt;
    // Settle only marks the chest as paid, which stops GainRankReward from paying it again. It
    // adds no items itself.
    return Activity::OwedReward{.Id = "rank",
                                .Items = Rewards::Of(chest->RewardIds, chest->RewardCounts),
                                .Reason = BiUtils::GetRankRewardItemChangeReason(Pass.Descriptor, _projectedRank),
                                .Chest = ChestType::Purple,
                                .Settle = {&Pass, [this] { GetData().GainUserRankReward = true; }}};
}

}  // namespace Passes
