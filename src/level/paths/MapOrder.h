#pragma once
#include "engine/scene/Component.h"

// The orders in which the parts of a map are drawn; windows begin at 800.
namespace MapOrder {
inline constexpr int Backdrop = 0;
inline constexpr int Back = 50;     // what of a facility lies behind everybody
inline constexpr int Floor = 100;   // all that stands or walks, by the height of its foot;
inline constexpr int Beyond = 200;  // every order up to this one means the floor
inline constexpr int Air = 300;     // what flies
inline constexpr int Marks = 500;   // bubbles, timers, texts
inline constexpr int Overlay = 700;
}  // namespace MapOrder

// Keeps the children of its node in the order of their feet, the lowest in front. A child's z counts as further up.
class FloorSorter : public Component {
public:
    void Sort();

private:
    void OnLateFrame() override { Sort(); }
};
