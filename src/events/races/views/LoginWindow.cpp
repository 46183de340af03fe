/*
 * Enters the player into a race and announces it. Showing the window starts the two days before
 * the first countdown is written, and confirming leads to the main window in the race for likes,
 * or to the level window in the other.
 */
#include "events/races/views/LoginWindow.h"

#include "engine/ui/Graphic.h"
#include "events/races/Model.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "ui/texts/LocalizationManager.h"

namespace Race {

void LoginWindow::Open(Model& race) { race.Open<LoginWindow>(race.Kind.LoginWindow); }

// The cast holds because Open, which creates the window, accepts nothing but a Model.
Model& LoginWindow::TheRace() const { return static_cast<Model&>(Event()); }

void LoginWindow::Bind() { OnButton("Root/ConfirmButton", {this, &LoginWindow::Confirm}); }

void LoginWindow::Show(const Args&) {
    TheRace().Report(Activity::OpsAction::Play);
    TheRace().SendFunnelBi("GAME_EVENT_ACTIVITY_POP_SHOW");
    TheRace().StartTwoDaySpeedRaceActivity();
    if (TheRace().Kind.IsForLikes) ShowGoal();
    // Fills the timer at once, so that it does not wait for the first tick.
    Tick(0);
}

void LoginWindow::OnCloseWindow(bool) { TheRace().ReleaseRes(); }

void LoginWindow::ShowGoal() {
    Row<RaceAIGlobal> rules = TheRace().AI.GetRaceAIGlobalData();
    // Without rules the goal is hidden, and its text is left alone.
    FindObj("Root/Goal")->SetActive(bool(rules));
    if (rules) GetItem<Label>("Root/Goal")->SetText(Localized(TheRace().Kind.Texts.GoalDesc, rules->TotalCount));
}

// It counts both days down, where other windows count the current one.
void LoginWindow::Tick(float) {
    if (!IsClosing()) GetItem<Label>("Root/Timer/TimerText")->SetText(TheRace().TwoDaySpeedRaceActivityLeftTime());
}

void LoginWindow::Confirm() {
    Model& race = TheRace();
    race.SendFunnelBi("GAME_EVENT_ACTIVITY_POP_CLICK");
    if (race.Kind.IsForLikes) {
        race.OpenMain();
    } else {
        LevelObjWindow::TryOpen(UIWindowType::Fixed);
    }
    Dismiss();
}

}  // namespace Race
