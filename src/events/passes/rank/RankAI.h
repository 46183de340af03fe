#pragma once
#include "events/common/rank/TinyGame.h"
#include "events/passes/rank/PassBoard.h"

namespace Passes {

// The director of a board. It enters the player's level, lets each rival gain by the tactic of its place at every tick,
// and writes the ranks.
class RankAI : public TinyGame::AI {
public:
    using Tactic = Tamberlo::Config::BP::RankTactics;

    explicit RankAI(const PassBoard& board) : _board(board) {}
    void Update(const TinyGame::Agent& director, int64_t deltaMs, const TinyGame& game,
                TinyGame::Command command) override;

private:
    using Entry = PassBoard::Entry;
    enum class TacticType { Start, Gain };

    void Introduce();
    void CatchUp(int64_t deltaMs);
    void Tick();
    void EnterUser(Entry& user) const;
    void SetScore(Entry& entry, int score) const;
    int Draw(TacticType type, int position) const;
    void Sort();
    bool IsUser(const Entry& entry) const { return entry.AgentRuntimeId == _board.GetUserPlayerId(); }

    const PassBoard& _board;
    std::vector<Shared<Entry>> _entries;
    int64_t _time = 0;  // of the simulation, at the end of this step
};

}  // namespace Passes
