#pragma once
#include "ui/window/PointerListeners.h"

// An area that can't be seen, with a click of its own, raised by a scroll view that recognises taps.
class QZEmptyButton : public QZEmptyRaycast {
public:
    Listeners<> OnPointClick;
    void OnClick() { OnPointClick(); }
};

// Lets a short tap on a scroll view reach the invisible buttons under the finger, all of them.
class QZScrollView : public Component, public TakesDown, public TakesUp {
public:
    Action OnTapScreen;  // a finger went down

private:
    void OnDown(PointerEvent& event) override;
    void OnUp(PointerEvent& event) override;
    double _downAt = 0;
};
