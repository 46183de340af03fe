#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "save/records/StoragePasses.h"

// A simulation that goes on only when it is asked to: a director, any number of players, a clock, and the AIs that move
// them. It knows nothing of scores. All its state lies in its record, so it can be made anew at any time.
class TinyGame {
public:
    using Agent = StorageTinyGameAgentCore;
    enum class Command { None, StandardInit };

    // Acts for all agents of one AiCfgId. The clock stands at the end of the step already.
    class AI {
    public:
        virtual ~AI() = default;
        virtual void Update(const Agent& agent, int64_t deltaMs, const TinyGame& game, Command command) = 0;
    };
    using AIFactory = std::function<std::unique_ptr<AI>(int aiCfgId)>;
    static constexpr int NoAI = 0;

    TinyGame(StorageTinyGameCore& record, AIFactory createAI, int64_t nowMs);  // stamps a record that is new

    void CreateDirectorAgent(int agentCfgId, int aiCfgId);
    int CreatePlayerAgent(int agentCfgId, int aiCfgId);                            // answers its runtime id
    void Update(int64_t deltaMs, int64_t nowMs, Command command = Command::None);  // a command is for the director

    int64_t LastUpdateTime() const { return _record.LastUpdateTime; }
    int64_t RunningTime() const { return _record.RunningTime; }  // the sum of all steps

private:
    void Enrol(Agent& agent, int agentCfgId, int aiCfgId);
    void CheckOrCreateAI(int aiCfgId);
    void Run(const Agent& agent, int64_t deltaMs, Command command);

    StorageTinyGameCore& _record;
    AIFactory _createAI;
    std::map<int, std::unique_ptr<AI>> _allAIs;
    int _nextRuntimeId = 1;
};
