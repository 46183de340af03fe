#pragma once
#include <map>

#include "engine/motion/Tween.h"
#include "events/common/views/EventWindow.h"
#include "events/nodemap/Cells.h"

class UICurrencyController;

namespace EventHalloween2022 {

// All that the event's scene shows: the trail with its nodes and boxes, the tickets, and the way into the next level.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventHalloween2022/UIMain";
    static void Open();
    static void Close();
    static Ref<UIMain> Get();
    UIMain();

    void RefreshTicket();
    void RefreshAdCells(bool showAll);
    void ReceiveTicket(const SpritePtr& picture, Vec2 from);  // a bought one, which leads into the level
    Vec2 GetFlyPos(eBoosterType type) const;
    Ref<UINodeCell> GetFirstNode() const { return CellOf(1); }

private:
    void Bind() override;
    void Show(const Args&) override;
    void AddEventListener() override;
    void Tick(float seconds) override;
    void OnClose() override;
    void OnEventEnd() override;
    void OnCloseWindow(bool destroy) override;

    void InitCells();
    Ref<UINodeCell> CellOf(int index) const { return _cells.contains(index) ? _cells.at(index) : nullptr; }
    void RefreshNodeCells(bool updateLock);
    void RefreshButtons();
    void MoveToAssignNode(int index, float seconds);
    void ShowBoxReward(const Rewards::Items& items);

    void OnClickPlay();
    void OnClickTicket();
    void OnClickBundle();
    void OnPurchased(const BaseEvent& event);

    Routine CheckFlow();
    Routine PlayNodeChange();
    Routine PlayUnlock();
    Routine CheckGuide3();
    Routine AwaitTicket(float seconds);

    Model& _model;
    Ref<UICurrencyController> _counters;
    Ref<ScrollRect> _map;
    Ref<Node> _ticketIcon;
    std::map<int, Ref<UINodeCell>> _cells;  // by Index
    std::vector<Ref<UIAdCell>> _boxes;
    Tween _scrolling;
    float _sinceRefresh = 0;
    bool _isOver = false;  // the run has ended, and home is coming
};

}  // namespace EventHalloween2022
