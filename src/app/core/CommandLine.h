#pragma once
#include <functional>
#include <string>

#include "engine/core/Nameless.h"

// What the game can be started with. A feature adds its own options from its own file:
//   static const CommandOption NAMELESS{"server", "ADDRESS", "plays against this server", [](auto& value) { ... }};
struct CommandOption {
    // No value name: the option stands alone. The function runs before anything of the game does.
    CommandOption(std::string name, std::string valueName, std::string help,
                  std::function<void(const std::string& value)> apply);  // throws when it can't use the value
};

namespace CommandLine {
// Applies all arguments; false, with a word to the player, when one of them can't be understood.
bool Read(int count, char** arguments);
std::string Help();
}  // namespace CommandLine
