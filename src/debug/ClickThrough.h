#pragma once
#include <string>

// Clicks buttons as a player would, by their names, one after another, each as soon as it can be reached.
void ClickThroughButtons(const std::string& names);
