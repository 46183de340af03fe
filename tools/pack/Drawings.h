#pragma once
#include <filesystem>
#include <map>
#include <string>

// The text of a drawing, with all that it takes in from other drawings:
//   <image href="../3001/300101_1.svg" x="334" y="430" width="620" height="296"/>
std::string ReadDrawing(const std::filesystem::path& file);

// The furniture of a room is drawn once, and is its own icon: "3001/300101_1" becomes "Icon3001/300101_1_2d_256".
// Answers the icons that it has written, by their place below the content folder.
std::map<std::string, std::filesystem::path> WriteIcons(const std::map<std::string, std::filesystem::path>& sources,
                                                        const std::filesystem::path& folder);
