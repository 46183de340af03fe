#pragma once
#include <string>
#include <vector>

#include "TestGame.h"

// Something that answers a tap, and where on the screen.
struct Target {
    std::string Path;
    Vec2 Point;
    std::string Window;  // the path of its template; "" outside of all
};

// All that are on the screen with nothing over them.
std::vector<Target> TargetsInReach(const TestGame& game);
