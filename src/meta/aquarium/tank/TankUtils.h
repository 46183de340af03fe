#pragma once

#include "engine/ui/Controls.h"

class Animator;

namespace FishAndDeco {

// All that is in a tank lies on this layer, which only its camera sees.
inline constexpr int TankLayer = 12;
void MoveToTankLayer(Node& object);

// What an item looks like: the template at a path such as "FishPool/Deco/{0}/{0}". None, with an error, without one.
Ref<Node> MakeItemObject(const std::string& path, const std::string& resName, Node& parent);

// Tells any number of listeners of the clicks and drags on an object, in the order in which they came.
class EventTrigger : public Component, public TakesClick, public TakesDrag {
public:
    Listeners<PointerEvent&> Click, BeginDrag, Drag, EndDrag;

    void OnClick(PointerEvent& event) override { Click(event); }
    void OnBeginDrag(PointerEvent& event) override { BeginDrag(event); }
    void OnDrag(PointerEvent& event) override { Drag(event); }
    void OnEndDrag(PointerEvent& event) override { EndDrag(event); }
};

}  // namespace FishAndDeco

// Waits in real time.
namespace TaskUtil {

Routine DelaySecond(float seconds);                                // in whole milliseconds
Routine WaitWhenParamIsTrue(bool (*condition)());                  // until it holds; asked ten times a second
Routine WaitWhenParamIsFalse(bool (*condition)());                 // until it doesn't
Routine PlayAnimAsync(Ref<Animator> animator, std::string state);  // for as long as its clip lasts

}  // namespace TaskUtil
