#pragma once
#include <string>
#include <vector>

#include "events/passes/TaskPass.h"
#include "meta/present/Rewards.h"

class TinyGame;

namespace Passes {

// The board of a pass: the player's level among those of rivals that the game plays itself. It has no timer: it catches
// up when points bring a level and when it is looked at. Only to be asked once a run has been loaded.
class PassBoard {
public:
    using Entry = StorageTinyGameRankPlayerAddition;
    using RankCore = Tamberlo::Config::BP::RankCore;
    using RankRewards = Tamberlo::Config::BP::RankRewards;

    explicit PassBoard(TaskPass& pass) : Pass(pass) {}
    static const char* FaultOf(const PassEvent::Config& tables);  // none when a board can be played with them

    TaskPass& Pass;
    StorageBPRank& GetData() const { return static_cast<StorageBPRank&>(Pass.GetData()); }
    const RankCore& Core() const { return *Pass.ConfigMgr().RankCoreList.front(); }
    int RankMaxScore() const { return Core().MaxScore; }
    int64_t TickMs() const;  // between two moves of the rivals

    void RebuildRankTinyGame();  // whenever a run is loaded; a new one gets its players
    void UpdateRankGame();
    void OpenWindow();  // on the board as it is now

    std::vector<Shared<Entry>> Entries() const;  // in the order in which they have joined
    int GetUserPlayerId() const { return GetData().UserAgentId; }
    int GetUserRank() const { return User().PlayerRank; }
    int GetUserScore() const { return User().PlayerScore; }
    int GetRankFakePortraitId() const;
    int GetRankFakePortraitFrameId(int seed) const;

    // The chest of the player's rank opens with the highest score, or when play is over.
    Row<RankRewards> GetRankRewardInfo(int rank) const;  // none for a rank without one
    bool CanGainRankRewards() const;                     // also when it has been paid
    bool IsGainRankReward() const { return GetData().GainUserRankReward; }
    Rewards::Items GainRankReward();             // what it has paid: nothing before its time, nothing a second time
    std::optional<Activity::OwedReward> Owes();  // the chest of the rank at the end of play, as far as can be told now

    std::string Debug_RankForceUpdate(int times);  // "ok", or why not

private:
    TinyGame Game(int64_t now);
    int64_t Now(BoardStop stop) const;
    void Populate(TinyGame& game, int64_t now);
    int PlayToEnd();
    Entry& User() const { return *GetData().RankPlayerAdditions.GetOrAdd(GetUserPlayerId()); }

    int _projectedRank = 0;
    std::pair<int, int64_t> _projectedFrom;  // the player's level, and when the board was looked at last
};

}  // namespace Passes
