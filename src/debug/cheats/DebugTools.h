#pragma once

// Lays the buttons of cheat panel and overlays over the game, in all scenes, and has F1 show the console.
void ShowDebugTools();

void StartDebugTools();  // those that the command line asks for
