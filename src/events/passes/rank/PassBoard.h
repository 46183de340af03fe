#pragma once
#include <string>

#include "engine/core/Log.h"
#include "events/passes/TaskPass.h"

namespace Passes {

// The board of a pass: the player's level among those of players that the game plays itself.
class PassBoard {
public:
    explicit PassBoard(TaskPass& pass) : _pass(pass) {}

    StorageBPRank& GetData() const { return static_cast<StorageBPRank&>(_pass.GetData()); }

    void RebuildRankTinyGame() { NOT_BUILT("passes: the board"); }  // whenever a run is loaded; throws on bad tables
    void UpdateRankGame() { NOT_BUILT("passes: the board"); }
    int GetUserRank() const { return GetData().LastUserRank; }
    int GetUserScore() const { return GetData().LastUserScore; }
    std::string Debug_RankForceUpdate(int /*times*/) {  // "ok", or why not
        NOT_BUILT("passes: the board");
        return "not open";
    }

private:
    TaskPass& _pass;
};

}  // namespace Passes
