/*
 * Asks the player to confirm giving up a level and shows the nodes of the current round along a
 * bar. Open hands two callbacks to the window, Show keeps them, and the buttons lead to GoOn or
 * GiveUp. Both end in Answer, which closes the window and runs one callback. PlaceOf places the
 * cells as well as the bar's value, so the two stay aligned.
 */
#include "events/garden/UIWarning.h"

#include <algorithm>

#include "events/common/views/NodeWalk.h"
#include "events/garden/GardenBI.h"
#include "ui/common/CommonUtils.h"

namespace EventGarden {

WINDOW_CLASS_AT(UIWarning, UIWarning::Path)

void UIWarning::Open(Action actionQuit, Action actionContinue) {
    // If the window doesn't open, the caller still gets an answer: go on.
    if (!Model::Instance().Open<UIWarning>(Path, UIWindowType::PopupTip, actionQuit, actionContinue)) actionContinue();
}

void UIWarning::Bind() {
    _bar = GetItem<Slider>("Root/ContentGroup/Progress");
    OnClick("Root/BottomGroup/Quit", [this] { StartRoutine(GiveUp()); });
    OnClick("Root/BottomGroup/Continue", [this] { GoOn("continue"); });
    InitCells();
}

void UIWarning::Show(const Args& args) {
    _actionQuit = args.Get<Action>(1);
    _actionContinue = args.Get<Action>(2);
    SendWarningUIShowBI();
}

void UIWarning::InitCells() {
    const Model& model = Model::Instance();
    _playerNode = model.CurNode();
    _firstNode = model.GetFirstNodeByRound(model.CurRound());
    _nodeCount = int(std::ranges::count(model.ConfigsList(), model.CurRound(), [](auto& row) { return row->Round; }));

    constexpr float stoneWidth = 112;
    Node& row = *FindObj("Root/ContentGroup/NodeRoot");
    for (int node = _firstNode; node < _firstNode + _nodeCount; ++node) {
        Node& cell = _cells.Add(*model.GetConfigByNode(node), _playerNode, row);
        // Stones shrink when the row is too narrow for them: 7 stones in a row 560 wide get 560 /
        // 784, about 0.71.
        float scale = std::min(1.0f, row.Size().X / (stoneWidth * float(_nodeCount)));
        cell.SetAnchors({PlaceOf(node), 0.5f}, {PlaceOf(node), 0.5f});
        cell.SetLocalScale(scale);
    }
    _bar->SetValue(PlaceOf(_playerNode));
}

// With 5 nodes from 11 on, node 13 lies at 2 / 4 = 0.5. A lone node sits in the middle, which also
// avoids a division by zero.
float UIWarning::PlaceOf(int node) const {
    return _nodeCount < 2 ? 0.5f : std::min(1.0f, float(node - _firstNode) / float(_nodeCount - 1));
}

void UIWarning::GoOn(const std::string& buttonName) {
    SendWarningUIClickBI(buttonName);
    Answer(_actionContinue);
}

// The callback is a copy, so calling it after Dismiss doesn't read the window's members.
void UIWarning::Answer(Action action) {
    PlayClickSound();
    Dismiss();
    action();
}

Routine UIWarning::GiveUp() {
    SendWarningUIClickBI("giveup");
    Activity::NodeWalk back{
        .From = _playerNode, .To = _firstNode, .Leaves = {this, &UIWarning::LeaveNode}, .Arrives = [this](int node) {
            return _cells.Arrive(node);
        }};
    co_await Activity::Walk(back);
    Answer(_actionQuit);
}

bool UIWarning::LeaveNode(int node, int next) {
    CommonUtils::DoProgressJump(*_bar, PlaceOf(node), PlaceOf(next), Activity::NodeChangeInterval);
    return _cells.Leave(node, next);
}

}  // namespace EventGarden
