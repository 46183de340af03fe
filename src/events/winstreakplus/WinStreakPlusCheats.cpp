/*
 * Adds a cheat tab that writes the snowman streak's record directly, to bring about states that
 * otherwise take many levels. The commands fetch the model through RunningModel, which refuses
 * when no run exists, and the setters bring the typed number into range with Capped. The limits
 * come from the round that the value belongs to: the real round for wins, the viewed one for paid
 * and seen wins.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "events/winstreakplus/WinStreakPlusModel.h"
#include "ui/cheats/Cheat.h"

namespace WinStreakPlus {

static Model& RunningModel() {
    if (!Model::Instance().Entity()) throw CheatRefused("the snowman streak isn't running");
    return Model::Instance();
}

// Too high a number is logged and lowered, too low a one is raised silently: with 0 to 10, 12
// gives 10 and -3 gives 0.
static int Capped(const CheatInput& input, int least, int most, const char* complaint) {
    if (input.Number() > most) Ferrunkit::DebugUtil::LogError("{0}：{1}", complaint, input.Number());
    return std::max(least, std::min(input.Number(), most));
}

static void SetWins(const CheatInput& input) {
    Model& model = RunningModel();
    model.SetProgress(Capped(input, 0, model.ProgressCount(model.Round()), "debug设置真实轮数超过最大值，Progress"));
    // Otherwise an earlier, higher mark would keep boxes above the new wins claimable.
    model.GetData().Reached = 0;
}

static void SetWinsPaid(const CheatInput& input) {
    Model& model = RunningModel();
    int top = model.ProgressCount(model.RoundViewed());
    model.GetData().MaxProgress = Capped(input, 0, top, "debug设置真实轮数超过最大值，MaxProgress");
}

static void SetWinsSeen(const CheatInput& input) {
    Model& model = RunningModel();
    int top = model.ProgressCount(model.RoundViewed());
    model.GetData().ProgressViewed = Capped(input, 0, top, "debug设置真实轮数超过最大值，ProgressViewed");
}

static void SetRound(const CheatInput& input) {
    Model& model = RunningModel();
    model.GetData().Round = Capped(input, 1, model.RoundCount(), "debug设置真实轮数超过最大值，Round");
    model.GetData().Reached = 0;
}

static void SetRoundSeen(const CheatInput& input) {
    Model& model = RunningModel();
    // Capped at the real round, so the view can't run ahead of the player.
    model.SetRoundViewed(Capped(input, 1, model.Round(), "debug设置领奖轮数超过真实轮数，RoundViewed"));
}

static std::vector<DebugCfg> GetDebugCfg() {
    return {{"设置连赢进度", "Set the wins (1: count)", &SetWins},
            {"设置历史领奖进度", "Set the paid wins (1: count)", &SetWinsPaid},
            {"设置奖励进度", "Set the seen wins (1: count)", &SetWinsSeen},
            {"设置真实轮数", "Set the round (1: number)", &SetRound},
            {"设置领奖轮数", "Set the seen round (1: number)", &SetRoundSeen},
            {"重置进度", "Reset", [](auto&) { RunningModel().ResetData(); }, CheatPanel::Closes}};
}

static const Registered<CheatTab> NAMELESS{{33, "连赢Plus", "Snowman streak", &GetDebugCfg}};

}  // namespace WinStreakPlus
