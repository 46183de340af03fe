/*
 * Tells the shape of the screen and turns pixels into parts of its size.
 */
#include "assets/unused/RoomView.h"

#include "engine/draw/Screen.h"

namespace Gameplay::RoomView {

ScreenAspect GetScreenAspect() {
    const Screen& screen = Screen::Instance();
    // Multiplied crosswise to stay exact: 2048x1536 gives 18432 < 24576, a Pad; 1920x1080 gives
    // 17280 twice, so Normal.
    bool isPad = screen.Turned == Orientation::LandscapeLeft && screen.Width * 9 < screen.Height * 16;
    return isPad ? ScreenAspect::Pad : ScreenAspect::Normal;
}

Vec2 GetViewportRectSize() { return Screen::Instance().Size(); }

Vec2 GetNormalizedPosition(Vec2 screenPosition) {
    Vec2 size = GetViewportRectSize();
    return {screenPosition.X / size.X, screenPosition.Y / size.Y};
}

}  // namespace Gameplay::RoomView
