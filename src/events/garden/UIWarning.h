#pragma once
#include "events/common/views/EventWindow.h"
#include "events/garden/UINodeCell.h"

namespace EventGarden {

// Asks before a level is given up, and shows the round. Giving up first walks the portrait back to its first node; the
// model follows when the level is left.
class UIWarning : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventGarden/UIWarning";
    static void Open(Action actionQuit, Action actionContinue);

    UIWarning() : EventWindow(Model::Instance()) {}

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnClose() override { GoOn("exit"); }
    void OnEventEnd() override {}  // the level waits for an answer

    void InitCells();
    float PlaceOf(int node) const;  // on the bar, 0 to 1
    void GoOn(const std::string& buttonName);
    void Answer(Action action);
    Routine GiveUp();
    bool LeaveNode(int node, int next);

    Action _actionQuit, _actionContinue;
    Ref<Slider> _bar;
    NodeCells _cells;
    int _firstNode = 0, _nodeCount = 0, _playerNode = 0;
};

}  // namespace EventGarden
