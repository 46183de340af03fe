#pragma once
#include "ui/window/UIWindow.h"

class HotelMapTimeReward;
class LevelRewardProgressComponent;

// The door of home. As long as there is no home behind it, a player chooses a hotel, upgrades it and plays from here,
// and is shown here what the last level has brought.
class HomeDoorController : public UIWindow {
public:
    static constexpr const char* Path = "Home/HomeDoor";
    static bool IsHotelHere(int mapId);  // on this machine, ready to be entered
    bool LeavesHomeFree() const override { return true; }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool) override;
    void Tick(float seconds) override;

    void ShowHotel();
    void ShowUpgrades();
    void ShowIdleReward();
    void CollectIdleReward();
    Routine GoTo(int mapId);

    Routine ShowWhatIsDue();
    Routine ShowFinishedHotel();

    Ref<LevelRewardProgressComponent> _track;
    Ref<Node> _previous, _next;
    float _sinceRefresh = 0;
};
