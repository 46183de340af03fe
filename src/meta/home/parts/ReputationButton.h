#pragma once
#include "engine/motion/Tween.h"

// The button of the journal. Reputation flies to it while a room is decorated: then it rises from below the screen,
// and a bar above it fills.
class ReputationButton : public Component {
public:
    Action OpenJournal;

    void Refresh();
    void OnClick();                         // a locked one says when it opens
    void ShowTip(int earned, float delay);  // what has been added already; ends a tip that is still shown
    void Rise(float stayTime, float speed);
    void ResetPos();

private:
    void OnFrame() override;
    Routine ShowProgress(int earned, float delay);
    Routine Fill(int from, int to, int goal);
    void SetRepSlider(int value, int goal);

    RoutineHandle _tip;
    Tween _rise;
};
