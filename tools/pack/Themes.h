#pragma once
#include <filesystem>
#include <map>
#include <string>

// Events that differ only in their look share their templates. The folder of each has a theme.json:
//
//   {"Dress": "UIEventBPCamp2022Atlas green", "Looks": ["UI/PassLooks", "UI/PassTaskLooks"]}
//
// It gets every template of those folders in that dress, except for those that it has itself; UIEntrance goes among
// the buttons, as UI/EventButton/FOLDER_UIEntrance. Answers where they lie, by their paths.
std::map<std::string, std::filesystem::path> WriteThemes(const std::map<std::string, std::filesystem::path>& sources,
                                                         const std::filesystem::path& to);
