#pragma once
#include <filesystem>
#include <set>
#include <vector>

// Writes the tables of texts of all languages, from files such as
//
//   UI_level_level
//     en  Level {0}
//     de  Level {0}
//
// What isn't translated stands in English. \n is a line break, \s a blank at an end. Throws when a file has a fault.
void WriteTexts(const std::vector<std::filesystem::path>& sources, const std::filesystem::path& to,
                std::set<std::filesystem::path>& wanted);
