#pragma once
#include <map>

#include "events/common/views/EventWindow.h"
#include "events/simplepass/UIRewardCell.h"

namespace SimplePass {

// The bar of wins with its chests, and a cup to which each of them adds a piece. It pays what is due when it opens.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventSimplePass/UISimplePass";

    UIMain();
    static void Open();

private:
    void Bind() override;
    void OnAppeared() override;
    void OnEventEnd() override;
    void OnCloseWindow(bool destroy) override;

    void RepairProgress();
    void LayOutBar();
    void ShowWins(double wins);
    void UpdatePlayButton();
    void UpdateCup(int id);
    void OnClickPlay();

    Routine Present();
    Routine MoveBarTo(int wins);
    Routine OpenBox(Row<Box> box);

    Model& _model;
    Ref<Slider> _bar;
    Ref<Node> _cup;
    std::map<int, Ref<UIRewardCell>> _cells;  // by id
    int _shownWins = 0;
    bool _isComplete = false;  // the cup is; the window then outlasts the run
    bool _isPresenting = false;
};

}  // namespace SimplePass
