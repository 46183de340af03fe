#pragma once
#include "Picture.h"

constexpr int OneEach = 0;

// Lays pictures side by side on pages of this size, or each on a page of its own, and writes these pages with an index:
// NAME.atlas, NAME_0.png and so on. Nothing happens when the index was written for the same pictures.
//
//   made 0123456789abcdef                              of which pictures
//   page uicommon_0.png 512 500
//   sprite button_green 4 4 452 192  226 96  0 0 226 96  0.5 0.5  40 40 40 44
//          name, part in pixels, size, inset, pivot, slices
// Answers the files that it consists of.
std::vector<std::filesystem::path> WriteAtlas(const std::string& name, std::vector<Picture> pictures,
                                              const std::filesystem::path& folder, int pageSize);
