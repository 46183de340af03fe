#pragma once
#include <filesystem>
#include <map>
#include <vector>

// Writes the tables of texts of all languages, from files such as
//
//   UI_level_level
//     en  Level {0}
//     de  Level {0}
//
// What isn't translated stands in English. \n is a line break, \s a blank at an end. Throws when a file has a fault.
// Answers the tables by the paths under which the game knows them.
std::map<std::string, std::filesystem::path> WriteTexts(const std::vector<std::filesystem::path>& sources,
                                                        const std::filesystem::path& to);
