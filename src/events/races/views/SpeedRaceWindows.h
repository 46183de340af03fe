#pragma once
#include "events/races/views/MainWindow.h"

// The pool, with a lane for each racer.
class SpeedRaceMainUIController : public Race::MainWindow {
public:
    SpeedRaceMainUIController();

private:
    Race::RacerRow& AddRow(Node& node, Race::Racer racer) override;
    void ShowDay() override;
    Routine Introduce();
    Routine PresentResult() override;
};

// The player's place at the goal, and its chest. Fetching that is the way out.
class SpeedRaceRewardUIController : public Activity::EventWindow {
public:
    static void Open();
    SpeedRaceRewardUIController();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnCloseWindow(bool) override { _race.ReleaseRes(); }
    void LeaveUnlessDue();
    void ClickOnConfirm();

    Race::Model& _race;
};
