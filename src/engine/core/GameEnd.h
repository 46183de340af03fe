#pragma once

// The game is being taken apart: what a Hold would give back may be gone, and must not be made anew.
bool IsGameEnding();
