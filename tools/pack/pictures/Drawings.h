#pragma once
#include <filesystem>
#include <string>

// The text of a drawing, with all that it takes in from other drawings:
//   <image href="../3001/300101_1.svg" x="334" y="430" width="620" height="296"/>
std::string ReadDrawing(const std::filesystem::path& file);
