#pragma once
#include <filesystem>
#include <map>
#include <string>

// A text of tables can be like another one, whose tables it has too, except for those that it has itself:
//
//   {"like": "Configs/Events/pass.json", "base": [ ... ]}
//
// Answers where such texts lie complete, by their paths. Throws when the other one isn't there.
std::map<std::string, std::filesystem::path> WriteTables(const std::map<std::string, std::filesystem::path>& sources,
                                                         const std::filesystem::path& to);
