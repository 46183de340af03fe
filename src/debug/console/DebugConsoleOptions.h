#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/Singleton.h"

// One button or field of the console.
struct ConsoleOption {
    using Command = std::function<void()>;
    using Reading = std::string (*)();  // can only be read
    enum Console { Stays, Hides };

    std::string DisplayName, English;
    std::variant<Command, Reading, bool*, int*, std::string*> Effect;
    Console Afterwards = Stays;
};

struct ConsoleCategory {
    std::string Name, English;
    std::vector<ConsoleOption> Options;
};

// What the console offers, in the order in which it is shown.
class DebugConsoleOptions : public Singleton<DebugConsoleOptions> {
public:
    static constexpr const char* PinsKey = "DebugConsolePins";  // among the preferences: a name to a line

    std::string DlgName;
    int RoomId = 0;

    DebugConsoleOptions();
    const std::vector<ConsoleCategory> Categories;
};
