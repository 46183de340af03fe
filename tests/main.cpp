#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include <doctest/doctest.h>

// The game waits for the disk after each save, in case the machine loses its power. Tests cut off the game alone.
extern "C" int fsync(int) { return 0; }
