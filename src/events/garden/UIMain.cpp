/*
 * Shows the garden path as a scrolling map and plays out what has changed since the player last
 * looked. Bind fills the map's slots with stones and chests, Show scrolls to the node seen last,
 * and OnAppeared starts CatchUp, which walks and opens chests until the portrait has caught up.
 * NodeViewed is saved at each step, so a walk that is cut short goes on from there next time. The
 * currency display and flight target set in Show are given back in OnCloseWindow.
 */
#include "events/garden/UIMain.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Canvas.h"
#include "events/common/views/CommonWindows.h"
#include "events/common/views/NodeWalk.h"
#include "events/garden/GardenBI.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"

namespace EventGarden {

constexpr const char* ReturnButton = "Root/TopGroup/ReturnBtn";

WINDOW_CLASS_AT(UIMain, UIMain::Path)

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open() { Model::Instance().Open<UIMain>(Path, UIWindowType::Normal); }

// Null while the window isn't open, which the guide steps rely on to tell whether they can run.
Ref<UIMain> UIMain::Get() { return dynamic_cast<UIMain*>(UIManager::Instance().GetOpenedWindowByPath(Path).Get()); }

void UIMain::Bind() {
    // InitCells looks for its slots inside this map, so it has to be set first.
    _map = GetItem<ScrollRect>("ScrollViewMap");
    OnClick(ReturnButton, {this, &UIMain::OnClose});
    OnButton("Root/TopGroup/HelpBtn", [this] { Activity::HelpWindow::Open(_model, "EventGarden/UIHelp"); });
    OnButton("Root/PlayBottomGroup/PlayBtn", {this, &UIMain::OnClickPlay});
    GetItem<Label>("Root/PlayBottomGroup/PlayBtn/Text")->SetText(std::to_string(ClientMgr::Instance().CurLevel()));
    InitCells();
}

void UIMain::Show(const Args&) {
    constexpr float scrollSeconds = 0.8f;
    CurrencyUtils::TakeBack(this);
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::Coin | TopCurrencyType::Diamond,
                         .LayoutSortingOrder = GetComponent<Canvas>()->Order() + 1,
                         .CurrencyPadding = LayoutGroup::Edges{.Left = 300, .Top = 15},
                         .CurrencyChildAlignment = Vec2{0, 1},
                         .Owner = this});
    SendMainUIShowBI();
    // At the path's end NodeViewed is one past the last stone, and MoveToAssignNode does nothing
    // for a node without one. With 10 nodes, 11 becomes 10 and the map still scrolls.
    MoveToAssignNode(std::min(_model.NodeViewed(), int(_model.ConfigsList().size())), scrollSeconds);
    TakeFlights();
}

// The button at which the material for guests is counted lies below this window.
void UIMain::TakeFlights() {
    EffectManager::Instance().SetInjectFlyDestFunc([button = FindObj(ReturnButton)](int itemId) {
        bool isMaterial = HotelItemModel::GetItemTypeById(itemId) == eBoosterType::CustomGuestMaterial;
        return button && isMaterial ? std::optional(button->Position().Flat()) : std::nullopt;
    });
}

void UIMain::OnClose() {
    PlayCancelSound();
    DismissNow();
}

void UIMain::OnEventEnd() {
    _walk.Stop();  // the record may be another run's from now on
    Dismiss();
}

void UIMain::OnCloseWindow(bool) {
    CurrencyUtils::TakeBack(this);
    EffectManager::Instance().ClearInjectFlyDestFunc();
    _model.RefreshEntrances();
}

void UIMain::OnClickPlay() {
    DismissNow();
    LevelObjWindow::TryOpen(UIWindowType::Fixed);
}

// --- The path -------------------------------------------------------------------------------------------------------

// Each node takes a slot, and its chest the one after it.
void UIMain::InitCells() {
    Node& slots = *_map->Content->Find("CellGroup");
    int taken = 0;
    // The count goes on after the slots run out, so that the error below can name how many are
    // needed: three nodes with a chest on the third take four slots.
    auto nextSlot = [&] { return taken++ < int(slots.ChildCount()) ? Ref<Node>(slots.Child(taken - 1)) : nullptr; };
    for (const Row<NodeConfig>& config : _model.ConfigsList()) {
        if (Ref<Node> slot = nextSlot()) _cells.Add(*config, _model.NodeViewed(), *slot);
        if (config->Chest != 1) continue;
        if (Ref<Node> slot = nextSlot()) MakeChest(*config, *slot);
    }
    if (taken <= int(slots.ChildCount())) return;
    Ferrunkit::DebugUtil::LogError("the garden has too few cell slots: {0} of {1}", slots.ChildCount(), taken);
}

void UIMain::MakeChest(const NodeConfig& config, Node& slot) {
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventGarden/UIRewardCell");
    Node& cell = source->MakeIn(slot);
    cell.Name = Format("Chest{0}", config.NodeIndex);
    auto& chest = cell.Find("Bonus")->Add<Activity::RewardChest>();
    chest.Init(config.ChestShow, Model::GetBundleInfoTips(config));
    chest.Show(_model.GetRewardStatus(config.NodeIndex));
    _chests[config.NodeIndex] = chest;
}

Ref<Node> UIMain::GetGuideRewardRect() const {
    // The first chest on or after the node seen last: at node 4, with chests on 3 and 6, it is the
    // one on 6.
    auto chest = _chests.lower_bound(_model.NodeViewed());
    return chest == _chests.end() ? nullptr : &chest->second->Host();
}

void UIMain::MoveToAssignNode(int node, float seconds) {
    if (Ref<Node> cell = _cells.Find(node)) ScrollTo(*cell, seconds);
}

void UIMain::ScrollTo(const Node& cell, float seconds) {
    auto scroll = [this](float x) { _map->SetPosition({x, _map->Position().Y}); };
    // The map's own motion and an earlier tween would both go on setting the position against the
    // new one, so they are ended first.
    _map->Stop();
    _scrolling.Kill();
    _scrolling = Tween::Change(this, _map->Position().X, _map->PositionFor(cell, {}).X, seconds, scroll);
    _scrolling.SetEase(Ease::InOutQuad);
}

// --- The walk -------------------------------------------------------------------------------------------------------

// Also one that was passed just before the game ended.
Row<NodeConfig> UIMain::PassedChest() const {
    Row<NodeConfig> chest = _model.NextChest();
    // Strictly less, because a chest on 5 is passed when the portrait stands on 6.
    return chest && chest->NodeIndex < _model.NodeViewed() ? chest : nullptr;
}

bool UIMain::HasNews() const {
    return PassedChest() || (_model.NodeViewed() != _model.CurNode() && !_model.IsAllRewardClaimed());
}

void UIMain::OnAppeared() {
    // One walk at a time: a second routine would move the same portrait and write the same
    // NodeViewed.
    if (!IsWalking() && HasNews()) _walk = StartRoutine(CatchUp());
}

Routine UIMain::CatchUp() {
    // Seen last at 4, now at 8, with an unpaid chest on 5: the portrait walks to 6, the chest on 5
    // opens, and the walk goes on to 8. HasNews is asked afresh each time because both steps
    // change the record.
    while (HasNews()) {
        if (Row<NodeConfig> chest = PassedChest()) {
            co_await OpenChest(chest->NodeIndex);
        } else {
            co_await WalkToNextStop();
        }
    }
    // Cleared by hand because this routine is still running here, and the guide on this window
    // waits for IsWalking to be false.
    _walk = {};
    _model.BeginGuidesOf(Path);
}

// Stops one node past the next chest if that can be claimed, so that PassedChest finds it on the
// next turn of CatchUp; otherwise goes all the way to CurNode, which may lie behind after a loss.
Routine UIMain::WalkToNextStop() {
    SendGradeShowBI(_model.NodeViewed(), _model.CurNode());
    return Activity::Walk({.From = _model.NodeViewed(),
                           .To = _model.HasRewardCanClaim() ? _model.NextChest()->NodeIndex + 1 : _model.CurNode(),
                           .Leaves = {this, &UIMain::LeaveNode},
                           .Arrives = [this](int node) { return _cells.Arrive(node); }});
}

bool UIMain::LeaveNode(int node, int next) {
    _model.GetData().NodeViewed = next;
    MoveToAssignNode(next, StepScrollSeconds);
    return _cells.Leave(node, next);
}

Routine UIMain::OpenChest(int node) {
    // The same id that Owes gives the chest. Settling it moves NextChest on; until then
    // PassedChest returns this chest again and CatchUp keeps coming back to it.
    _model.HandOver(std::to_string(node));
    co_await Activity::ChestWindowClosed();
    // Where the slots ran out, a chest has no cell to redraw, though it is handed over all the
    // same.
    if (_chests.contains(node)) _chests[node]->Show(_model.GetRewardStatus(node));
}

}  // namespace EventGarden
