#pragma once
#include "events/races/views/MainWindow.h"

namespace EventAmbassador {

// The stage, where each racer stands on a pillar that rises with their likes. At the goal the curtain falls, and opens
// again on the player's staff and the chest.
class MainUIController : public Race::MainWindow {
public:
    MainUIController();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnClose() override;
    void OnCloseWindow(bool destroy) override;

    Race::RacerRow& AddRow(Node& node, Race::Racer racer) override;
    void ShowDay() override;
    void ShowChests() override;
    void PlayHalfWay(const char* state) override;
    Routine PresentResult() override;

    void ShowBox(std::string_view path, const Race::RaceChest* chest, int likes, bool isClaimed);
    void OnOpenHalfReward();
    void OnOpenRankAward();
    void ShowWinners(bool isShown);  // in place of the pillars
    void PlayCurtain(const char* state);
    void OnResultShown();
};

}  // namespace EventAmbassador
