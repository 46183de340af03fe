#pragma once
#include <string>

#include "assets/resources/ResourcesManager.h"
#include "events/coloring/paint/PictureAssets.h"

// Where the files of a picture lie, by its name. Each may be missing.
namespace EventColor::PictureFiles {

inline constexpr std::string_view SVGEx = ".svg", DataEx = ".data", RegionEx = ".region", ColoredEx = ".colored";
inline constexpr std::string_view originEx = ".origin";  // the lines alone, as a picture
inline constexpr std::string_view colorEx = ".color";    // a thumbnail

std::string PathOf(const std::string& name, std::string_view extension);

template <class T>
Ferrunkit::Asset::AssetPtr<T> LoadColor(const std::string& name, std::string_view extension) {
    if (name.empty()) return nullptr;
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<T>(PathOf(name, extension), false);
}

ColorSubMoudle::PictureAssets LoadLevelData(int levelId);  // all that painting it takes

}  // namespace EventColor::PictureFiles
