#pragma once
#include "engine/scene/Component.h"

namespace Passes {

class TaskPass;

// A bubble that drifts across the home screen for a while: points of the pass for an advert.
class ComFlyBubble : public Component {
public:
    static constexpr const char* NodeName = "UIFlyBubble";

    // In a few seconds, if there may be one then. False when there may be none now.
    static bool ShowSoon(TaskPass& pass, bool ignoreCD);

    ComFlyBubble(TaskPass& pass, int points, float seconds);

private:
    void OnCreate() override;
    void OnFrame() override;
    void OnPress();
    static void OnAnswer(TaskPass& pass, Ref<ComFlyBubble> bubble, int points);  // 0: the advert wasn't watched

    Ref<TaskPass> _pass;
    int _points;
    float _seconds, _age = 0;
    bool _waitsForAdvert = false;
};

}  // namespace Passes
