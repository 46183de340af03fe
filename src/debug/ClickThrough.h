#pragma once
#include <string>

// Clicks buttons as a player would, by their names, one after another, each as soon as it can be reached.
void ClickThroughButtons(const std::string& names);

// Gives the consent for which a new save asks, and is gone once the game is at home.
void AgreeAtStart();
