/*
 * Keeps a director and players in a saved record and steps them through AIs that are shared by
 * configuration id. The constructor either stamps a new record or rebuilds from an old one what
 * isn't saved: the AIs and the next runtime id. Time passes only in Update.
 */
#include "events/common/rank/TinyGame.h"

#include <algorithm>
#include <climits>

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"

TinyGame::TinyGame(StorageTinyGameCore& record, AIFactory createAI, int64_t nowMs)
    : _record(record), _createAI(std::move(createAI)) {
    if (record.CreateTime < 1) {
        record.CreateTime = record.LastUpdateTime = nowMs;
        record.CoreRandomSeed = Random::Instance().Range(1, INT_MAX);
        return;
    }
    auto resume = [this](const Agent& agent) {
        CheckOrCreateAI(agent.AiCfgId);
        // The next id lies above all that are in use: after 1, 2 and 5 it is 6. INT_MAX is left
        // out, since adding 1 would overflow.
        if (agent.AgentRuntimeId < INT_MAX) _nextRuntimeId = std::max(_nextRuntimeId, agent.AgentRuntimeId + 1);
    };
    resume(record.DirectorAgentCorePersistentInfo);
    for (auto [id, player] : record.AllPlayerAgentPersistentInfos) resume(*player);
}

void TinyGame::CreateDirectorAgent(int agentCfgId, int aiCfgId) {
    Enrol(_record.DirectorAgentCorePersistentInfo, agentCfgId, aiCfgId);
}

int TinyGame::CreatePlayerAgent(int agentCfgId, int aiCfgId) {
    // The key is taken before Enrol counts on, so it equals the player's AgentRuntimeId.
    Agent& player = *_record.AllPlayerAgentPersistentInfos.GetOrAdd(_nextRuntimeId);
    Enrol(player, agentCfgId, aiCfgId);
    return player.AgentRuntimeId;
}

void TinyGame::Enrol(Agent& agent, int agentCfgId, int aiCfgId) {
    agent.AgentRuntimeId = _nextRuntimeId++;
    agent.AgentCfgId = agentCfgId;
    agent.AiCfgId = aiCfgId;
    CheckOrCreateAI(aiCfgId);
}

void TinyGame::CheckOrCreateAI(int aiCfgId) {
    if (aiCfgId <= NoAI || _allAIs.contains(aiCfgId)) return;
    std::unique_ptr<AI> ai = _createAI(aiCfgId);
    // The agent stays in the record without an AI, and Run passes over it.
    if (!ai) return Ferrunkit::DebugUtil::LogError("AI Configure ID : {0} is not supported", aiCfgId);
    _allAIs[aiCfgId] = std::move(ai);
}

void TinyGame::Update(int64_t deltaMs, int64_t nowMs, Command command) {
    // The clock moves before the agents do, so an AI reads the time at the end of its step.
    _record.RunningTime += deltaMs;
    _record.LastUpdateTime = nowMs;
    Run(_record.DirectorAgentCorePersistentInfo, deltaMs, command);
    for (auto [id, player] : _record.AllPlayerAgentPersistentInfos) Run(*player, deltaMs, Command::None);
}

void TinyGame::Run(const Agent& agent, int64_t deltaMs, Command command) {
    auto ai = _allAIs.find(agent.AiCfgId);
    if (ai != _allAIs.end()) ai->second->Update(agent, deltaMs, *this, command);
}
