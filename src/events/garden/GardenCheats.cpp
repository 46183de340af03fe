/*
 * Adds a cheat tab that rewrites the saved record of a running garden event. Its commands go
 * through RunningModel, and those with a number through TypedNode as well; both throw CheatRefused
 * before a value is assigned.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "events/garden/GardenModel.h"
#include "ui/cheats/Cheat.h"

namespace EventGarden {

static Model& RunningModel() {
    if (!Model::Instance().Entity()) throw CheatRefused("the garden path isn't running");
    return Model::Instance();
}

static int TypedNode(const CheatInput& input) {
    if (input.Number() < 1) throw CheatRefused("nodes count from 1");
    return input.Number();
}

static void GoToNode(const CheatInput& input) {
    Model& model = RunningModel();
    // There is no upper limit here: a number past the last node has no row, so the refresh below
    // keeps the old round. A smaller number doesn't lower MaxNode, so chests that were reached
    // stay reached.
    model.GetData().CurNode = TypedNode(input);
    model.RefreshMaxNodeAndCurRound();
}

static void SetNodeViewed(const CheatInput& input) {
    Model& model = RunningModel();
    int node = TypedNode(input);
    if (node > model.CurNode()) Ferrunkit::DebugUtil::Log("设置查看节点大于当前结点，重置查看节点为当前结点");
    // The node seen last may not lie ahead of the player: asked for 9 while the current node is 6,
    // this stores 6.
    model.GetData().NodeViewed = std::min(node, model.CurNode());
}

static std::vector<DebugCfg> GetDebugCfg() {
    using enum CheatPanel;
    return {{"重置活动", "Reset", [](auto&) { RunningModel().ResetData(); }, Closes},
            {"清除引导", "Repeat the guides", [](auto&) { RunningModel().RepeatGuides(); }, Closes},
            {"模拟前进情况", "Step forward", [](auto&) { RunningModel().SetCurNode(false); }, Closes},
            {"模拟回退情况", "Fall back", [](auto&) { RunningModel().SetCurNode(true); }, Closes},
            {"设置当前节点", "Set the node (1: number)", &GoToNode, Closes},
            {"设置查看节点", "Set the last seen node (1: number)", &SetNodeViewed, Closes}};
}

static const Registered<CheatTab> NAMELESS{{10, "Garden活动", "Garden path", &GetDebugCfg}};

}  // namespace EventGarden
