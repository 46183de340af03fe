/*
 * Builds resource paths by putting a name or a map id behind a fixed folder; file endings are not
 * added.
 */
#include "assets/resources/PathManager.h"

#include "assets/resources/FilePathTools.h"
#include "engine/data/Format.h"

namespace PathManager {

// The slash is added only where the folder lacks one: "UI/Home" and "UI/Home/" with "Cell" both
// give "UI/Home/Cell".
std::string Join(const std::string& folder, const std::string& name) {
    return Ferrunkit::Asset::FilePathTools::NormalizeDirectory(folder) + name;
}

std::string CommonTemplet(const std::string& name) { return Join(CommonTempletPrefix, name); }
std::string HomeTemplets(const std::string& name) { return Join("UI/Home", name); }
std::string HotelEffects(const std::string& name) { return Join("UI/HotelEffects", name); }
std::string AudioPath(const std::string& prefix, const std::string& audioName) {
    return Join(Join("Audios", prefix), audioName);
}
std::string MapPath(int mapId) { return Format("UI/Map{0}", mapId); }
std::string MapAudioPath(int mapId) { return AudioPath("BGM", Format("bgm_map{0}", mapId)); }

}  // namespace PathManager
