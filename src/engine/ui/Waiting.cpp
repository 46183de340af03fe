// Empty stand-ins until the canvases and the pointer are there; this file goes with them.
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

void PaintCanvases(const Camera*, Painter&) {}

void Input::Press(Vec2, int) {}
void Input::Move(Vec2, int) {}
void Input::Release(int) {}
void Input::Wheel(Vec2, float) {}
void Input::Tap(Key) {}
void Input::Type(std::string) {}
