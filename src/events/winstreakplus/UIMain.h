#pragma once
#include "events/common/views/EventWindow.h"
#include "events/winstreakplus/WinStreakPlusModel.h"

namespace WinStreakPlus {

// The viewed round as a bar with its boxes, and the snowman that grows with each round. At each opening it plays what
// has happened since, and pays the boxes that the bar reaches.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventWinStreakPlus/UIWinStreakPlus";
    static void Open();

    UIMain();

private:
    void Bind() override;
    void OnAppeared() override;
    void OnEventEnd() override;
    void OnCloseWindow(bool destroy) override;

    void LayOutBar();
    void MakeBox(const Step& step, Vec2 place);
    void UpdateBox(int id);
    void ShowWins(double wins);
    void UpdateSnowman();
    void UpdateButtons();
    void OnClickPlay();

    Routine CatchUp();
    Routine Climb(Hold& input);
    Routine MoveBarTo(int wins, float barsASecond);
    Routine OpenBox(Row<Step> step, Hold& input);  // which the chest's window takes meanwhile
    Routine ChangeRound();
    Routine Finish();
    void RaiseSnowman(int round);

    Model& _model;
    Ref<Slider> _bar;
    Ref<Node> _snowman;
    std::map<int, Ref<Node>> _boxes;  // by the ids of their steps
    int _shownWins = 0, _top = 0;     // of the bar
    bool _isComplete = false;
    RoutineHandle _catchUp;
};

}  // namespace WinStreakPlus
