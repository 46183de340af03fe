#pragma once

// Plays a new game with the pointer alone until its first level is over, says on the standard output how that has
// ended, and quits. For checking a build from the outside: .ci/run does.
void PlayFirstLevel();
