/*
 * Turns a picture's name and a file extension into a resource path, and gathers the assets for
 * painting one picture. The extension chooses the folder, so a level's row needs to supply only
 * the name.
 */
#include "events/coloring/PictureFiles.h"

#include "events/coloring/Model.h"

namespace EventColor::PictureFiles {

static const char* FolderOf(std::string_view extension) {
    if (extension == originEx) return "ColorOrigin";
    if (extension == colorEx) return "ColorThumbnails";
    bool isRes = extension == SVGEx || extension == DataEx || extension == RegionEx || extension == ColoredEx;
    return isRes ? "ColorRes" : "";
}

std::string PathOf(const std::string& name, std::string_view extension) {
    // The name is both folder and file: "cat" with ".svg" gives Color/ColorRes/cat/cat.svg.
    return Format("Color/{0}/{1}/{1}{2}", FolderOf(extension), name, extension);
}

ColorSubMoudle::PictureAssets LoadLevelData(int levelId) {
    using namespace Ferrunkit::Asset;
    Row<Level> level = Model::GetLevelData(levelId);
    // An unknown id gives an empty set of assets.
    if (!level) return {};
    const std::string& name = level->LevelName;
    return {LoadColor<TextAsset>(name, SVGEx), LoadColor<TextAsset>(name, DataEx), LoadColor<Texture>(name, RegionEx),
            LoadColor<Texture>(name, ColoredEx),
            ResourcesManager::Instance().LoadResource<Texture>("Export/texture_bg_4")};
}

}  // namespace EventColor::PictureFiles
