#pragma once
#include <filesystem>
#include <map>
#include <string>

// A text of tables can be like another one, whose tables it has too, except for those that it has itself:
//
//   {"like": "Configs/Events/pass.json", "base": [ ... ]}
//
// Where only a few fields differ, "but" names them, in rows that are found by their Id:
//
//   {"like": "Configs/Events/pass.json", "but": {"bproute": [{"Id": 5, "ItemGolden": 2103}]}}
//
// Answers where such texts lie complete, by their paths. Throws when the other one, or a row of it, isn't there.
std::map<std::string, std::filesystem::path> WriteTables(const std::map<std::string, std::filesystem::path>& sources,
                                                         const std::filesystem::path& to);
