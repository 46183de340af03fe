#pragma once
#include <functional>

#include "engine/motion/Tween.h"
#include "events/common/frame/Record.h"
#include "events/cooking/rank/AISystem.h"
#include "save/records/StorageRaces.h"

enum class ChestType;

namespace Rank {

using Tamberlo::Config::Rank::AIPut;
using Tamberlo::Config::Rank::RankConfigManager;
using Tamberlo::Config::Rank::RankReward;

enum class RewardKind { ForRank = 1, ForPoints };
ChestType ChestOf(const RankReward& reward);

// A board on which the player competes with bots that live on this device. They go on while the game is closed: each
// refresh has them catch up. Without tables it holds the player alone, and pays nothing.
class Model {
public:
    enum class AIState { None, Running, Stop };
    static constexpr int DefaultPortrait = 3002;

    // What it knows of its event. Times are milliseconds on the server's clock.
    struct ActivityInfo {
        std::string activityId;
        bool opened = false, inReward = false;
        int64_t leftTime = 0, openTime = 0, aliveTime = 0;
        const StorageDictionary<int, StorageCookingRank>* LastRankData = nullptr;  // how earlier runs ended, from 1
    };
    using GetRankStorage = std::function<StorageRank&()>;
    using GetActivityInfo = std::function<ActivityInfo()>;

    static const char* FindFault(const RankConfigManager& config);  // what it can't work with; none: all is well

    Model(RankConfigManager config, GetRankStorage storage, Activity::ActivityMode mode, GetActivityInfo info);
    Model(const Model&) = delete;
    ~Model() { StopAI(); }

    const GetRankStorage Storage;
    Row<Tamberlo::Config::Rank::RankBase> RankBase;
    int64_t LastRefreshTime = 0;

    // --- Bots -------------------------------------------------------------------------------------------------------
    AIState CurrentAIState() const { return _aiState; }
    void StartAI();  // unless they run, or the event doesn't
    void StopAI();
    void UpdateAI();  // while the event is open; afterwards it stops them
    void UpdateAIWhenDue();
    int64_t GetAICurrentTime() const;
    void SetAICurrentTime(bool usetemp, int64_t time);  // what they do on a clock that is set isn't saved
    int ProjectRank(int64_t time);  // the player's then, without another point; the board stays as it is

    // --- The board --------------------------------------------------------------------------------------------------
    void AddScore(int score) { SetPlayerScore(Storage().PlayerScore + score); }
    void SetPlayerScore(int score);  // it counts from the next ranking on
    // With isForce the player stands by the score that they have seen last.
    const std::vector<AIRuntimeProperty>& ReSortRank(bool isForce);
    const std::vector<AIRuntimeProperty>& Properties() const { return _properties; }  // as last ranked
    const AIRuntimeProperty& GetFristPlayer() { return ReSortRank(false).front(); }
    int64_t GetActivityLeftTime() const { return _info().leftTime; }

    // --- Rewards ----------------------------------------------------------------------------------------------------
    Rows<RankReward> GetRewardsByType(RewardKind kind) const;  // best ranks first, lowest goals first
    Row<RankReward> RewardCovering(int rank) const;
    Row<RankReward> FinalReward(int rank) const;  // for a rank that none covers, the next worse one
    int TopGoal() const;                          // 0: there are no goals
    Row<RankReward> ReachedGoal() const;          // the next one to be claimed, once the player has its points
    bool CheckCanGetRewardByPoints() const { return bool(ReachedGoal()); }

private:
    enum class PutType { FirstPlay = 1, AfterWins, AfterRank, Default };

    void RecoveryLastActivityData();
    int CheckAIPut();
    int GetAIPutIDByType(PutType type) const;
    std::vector<int> GetAIPutByID(int id) const;
    void CreateAISystem(const std::vector<int>& kindIds);
    std::string GetAIRandomName() const;
    void RecoverStorageAIData();
    void Restore(AIRuntimeProperty& bot, const StorageRankAIRuntime& saved) const;
    AIRuntimeProperty PlayerEntry(int score) const;

    RankConfigManager _config;
    GetActivityInfo _info;
    Rows<AIPut> _aiPuts;  // of its mode
    AISystem _aiSystem;
    AIState _aiState = AIState::None;
    std::vector<AIRuntimeProperty> _properties;
    Tween _updateTimer;
    bool _usetemp = false;
    int64_t _tempTime = 0;
};

}  // namespace Rank
