#pragma once
#include "engine/motion/Tween.h"
#include "ui/window/UIWindow.h"

// A switch with a knob that slides. Its parts are named by their paths below its node. The game's switches are plain
// toggles.
class UIToggleButton : public Component {
public:
    struct InitInfo {
        std::string btnName, goAnimName;            // what is clicked, and the knob
        std::string goPosOff, goPosOn;              // mark the knob's places
        std::string goStateOnName, goStateOffName;  // shown in that state; may be missing
        Delegate<void(bool)> onToggle;
        bool isOn = false;
        float animDuration = 0.2f;
    };

    void Init(const InitInfo& info);
    void Toggle(bool isOn);
    bool On() const { return _on; }

private:
    void ShowState();
    Vec3 KnobPlace() const { return _on ? _onPlace : _offPlace; }

    Ref<Node> _stateOn, _stateOff, _knob;
    Vec3 _onPlace, _offPlace;
    Delegate<void(bool)> _onToggle;
    float _seconds = 0;
    bool _on = false;
};
