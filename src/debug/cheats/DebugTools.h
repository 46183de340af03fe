#pragma once

// Lays the button of the cheat panel over the game, in all scenes.
void ShowDebugTools();

void StartDebugTools();  // those that the command line asks for
