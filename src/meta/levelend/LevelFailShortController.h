#pragma once
#include "meta/levelui/GoalRows.h"
#include "ui/window/UIWindow.h"

// Says for a moment what went wrong in a level, then hands over to the offer to go on.
class LevelFailShortController : public UIWindow {
public:
    static constexpr const char* Path = "HotelUI/LevelFailShort";
    static Ref<LevelFailShortController> Open();  // one that is open already just goes on

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void PointAt(Vec2 mistake);
    Routine StayAndLeave();

    GoalRows _goals;
};
