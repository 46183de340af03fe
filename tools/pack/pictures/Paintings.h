#pragma once
#include <filesystem>
#include <map>
#include <string>

// Each drawing in Color/Drawings becomes a picture to paint by numbers: its line art, regions, palette, finished image
// and thumbnail (content/Color/README.md). Takes those drawings out of the sources, and answers where the files lie, by
// their paths.
std::map<std::string, std::filesystem::path> WritePaintings(std::map<std::string, std::filesystem::path>& sources,
                                                            const std::filesystem::path& cache);
