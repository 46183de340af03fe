#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/Texture.h"

// A drawing as the game takes it: rendered, its clear edges cut off.
struct Picture {
    std::string Name;
    std::filesystem::path Source;
    std::string Drawing;          // its text
    std::string Hash;             // of the source and of how it is rendered
    float Width = 0, Height = 0;  // in units, clear edges included
    float PivotX = 0.5f, PivotY = 0.5f;
    float Slices[4] = {0, 0, 0, 0};  // left, top, right, bottom
    float Scale = 2;                 // pixels to a unit

    std::filesystem::path File;  // the rendered picture
    Pixels Part;                 // loaded on demand: what is left of it
    int PartX = 0, PartY = 0;    // where that stood, from the top left

    void Load();
};

// Reads what a drawing says about itself.
Picture DescribePicture(const std::filesystem::path& source, float scale);

// Renders those that the cache folder doesn't have yet, on all processors.
void RenderPictures(std::vector<Picture>& pictures, const std::filesystem::path& cache);

constexpr float RoomWidth = 1625, RoomHeight = 966, RoomFineness = 1.2f;
bool IsRoom(const std::string& folder);  // one of the home's, by the name of its atlas: a number
std::string HashOf(std::string_view bytes);
std::string ReadWhole(const std::filesystem::path& file);
void WriteWhole(const std::filesystem::path& file, std::string_view bytes);  // all of it or nothing

// Calls work(0) to work(count - 1), as many at a time as there are processors: each may take much memory. The first
// exception ends it.
void DoAll(size_t count, const std::function<void(size_t)>& work);
