#pragma once
#include "events/common/views/EventWindow.h"

namespace WinStreak2 {

class WinStreak2Model;

// The streak as a bar with its boxes. A box that has been reached opens by itself, one at each visit.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "WinStreak2/UIWinStreak";
    static Ref<UIMain> Open(bool isFromAutoPop);  // then the bar moves on from what the player has seen last

    UIMain();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override { StartRoutine(Present()); }
    void OnCloseWindow(bool destroy) override;

    void LayOutBar();
    Node& PlaceOnBar(const Node& pattern, int wins);
    void MakeBox(const Node& pattern, int stage);
    void ShowStreak(double wins);
    void ShowBoxes(bool withReached);
    Routine Present();

    WinStreak2Model& _model;
    Ref<Slider> _bar;
    std::vector<Ref<Node>> _boxes;  // by stage
    int _shownWins = 0;             // when it opened
};

}  // namespace WinStreak2
