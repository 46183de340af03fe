#pragma once
#include "engine/scene/World.h"

// On a phone, signing in, rating or a web page puts the game aside, and the game counts on that. A desktop says nothing
// then, so whatever stands in for them tells of the pause and of the return.
inline void TellOfShortAbsence() {
    World::Instance().TellPause(true);
    World::Instance().TellPause(false);
}
