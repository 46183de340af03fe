#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"

// Lies over everything while some bubble is open, and closes that: at a click, or when its time is over.
class BubbleCloseButtonController : public Component {
public:
    void Open(Action onClose, float seconds = 0, bool canClick = true);  // refused while it is open
    void Close();

private:
    void OnFrame() override;
    void OnClick() {
        if (_canClick) Close();
    }

    Action _onClose;
    float _seconds = 0;  // 0: until a click
    bool _canClick = true;
};
