#pragma once
#include <string>

// What went wrong in the level that has just been lost, and how to do better.
std::string LossTip();

// The next upgrade, by its name, if the player can pay for it at once; empty when there is none.
std::string UpgradeWithinReach();
