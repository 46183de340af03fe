#pragma once
#include <filesystem>
#include <map>
#include <string>

// Makes each room of the home of its drawings and its rows: templates, what a finger can hit, the texts of its view,
// icons, its plan and its small picture. docs/adding-a-room.md tells how one is drawn. What the content has itself
// under one of these names isn't made. Answers the files that it has written, by their place below the content folder.
std::map<std::string, std::filesystem::path> WriteRooms(const std::map<std::string, std::filesystem::path>& sources,
                                                        const std::filesystem::path& cache);
