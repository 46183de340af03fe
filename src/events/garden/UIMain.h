#pragma once
#include "engine/motion/Tween.h"
#include "events/common/views/EventWindow.h"
#include "events/garden/UINodeCell.h"

namespace EventGarden {

// The garden with its path. The portrait walks from where it was seen last to where the player is, and each chest that
// it passes is paid.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventGarden/UIEventGarden";
    static constexpr float StepScrollSeconds = 0.4f;
    static void Open();
    static Ref<UIMain> Get();

    UIMain();
    bool IsWalking() const { return _walk.Running(); }
    void ScrollTo(const Node& cell, float seconds);  // into the middle, as far as the garden goes
    Ref<Node> GetGuideNodeRect(int offset) const { return _cells.Find(_model.NodeViewed() + offset); }
    Ref<Node> GetGuideRewardRect() const;

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override;
    void OnClose() override;
    void OnEventEnd() override;
    void OnCloseWindow(bool destroy) override;

    void InitCells();
    void MakeChest(const NodeConfig& config, Node& slot);
    void TakeFlights();
    void OnClickPlay();
    void MoveToAssignNode(int node, float seconds);

    Row<NodeConfig> PassedChest() const;
    bool HasNews() const;
    Routine CatchUp();
    Routine WalkToNextStop();
    bool LeaveNode(int node, int next);
    Routine OpenChest(int node);

    Model& _model;
    Ref<ScrollRect> _map;
    NodeCells _cells;
    std::map<int, Ref<Activity::RewardChest>> _chests;  // by their nodes
    RoutineHandle _walk;
    Tween _scrolling;
};

}  // namespace EventGarden
