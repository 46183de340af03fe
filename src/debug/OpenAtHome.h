#pragma once
#include <string>

// Opens a window by its path, with its class, as soon as the game is at home.
void OpenAtHome(const std::string& window);
