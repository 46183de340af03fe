#pragma once
#include "meta/levelui/GoalRows.h"
#include "ui/window/UIWindow.h"

// The banner that announces the goal as a level begins. Its icons fly into the HUD, then it closes by itself.
class HotelLevelObjectiveShortController : public UIWindow {
public:
    static Ref<HotelLevelObjectiveShortController> Open(UIWindowType type, const Args& args = {});
    static Ref<HotelLevelObjectiveShortController> Get();

    Action CloseCallback;  // set it right after opening
    Ref<Node> PlayerMask;

private:
    struct Icon {
        Ref<Image> Picture;
        int Goal;  // as the HUD counts them
    };
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void ShowObjective();
    void ShowRules();
    Routine StayAndLeave();
    void FlyToHud(const Icon& icon);

    GoalRows _goals;
    std::vector<Icon> _icons;
};
