#pragma once
#include <string>
#include <vector>

struct DebugCfg;

namespace ABTest {

// The trial of two orders of worlds, and the switch by which a developer puts this device into either group.
class Model {
public:
    static constexpr const char *ABTestTarget = "ABWorld_B", *DebugABTest = "DebugABTest";

    static bool IsDebug();
    static bool IsABTest();             // in group B: by the switch, else by the server
    static std::string Debug_ABTest();  // flips the switch, and answers the group
    static void Debug_ABTestClear();
    static std::string ToString();
    static std::vector<DebugCfg> GetDebugCfg();  // both have the game load anew
};

}  // namespace ABTest
