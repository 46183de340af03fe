#pragma once
#include <string>

// Where resources of a kind lie. {0} is the id of a room's resources, of a picture to colour, or of a map.
namespace PathManager {

constexpr const char* ROOM_CONFIG_PATH = "RoomRes/Configs/Room/Room{0}";
constexpr const char* ROOM_TEMPLET_PATH = "RoomRes/Templets/Room/Room{0}";
constexpr const char* ROOM_BLUEPRINT_PATH = "RoomRes/Textures/Blueprint/Room{0}";
constexpr const char* ROOM_MATERIAL_PATH = "RoomRes/Materials/Room{0}";
constexpr const char* ROOM_ANIM_PATH = "RoomRes/Animations";
constexpr const char* ROOM_EFFECT_PATH = "RoomRes/Templets/effect";
constexpr const char* COLOR_ORIGIN_PATH = "Color/ColorOrigin/{0}";
constexpr const char* COLOR_RES_PATH = "Color/ColorRes/{0}";
constexpr const char* COLOR_THUMBNAILS_PATH = "Color/ColorThumbnails/{0}";
constexpr const char* MAP_CONFIG_PATH = "Configs/Map{0}Config";
constexpr const char* CommonBuildingAnimator = "Video/BuildingAnimator";

inline std::string HomeTemplets(const std::string& name) { return "UI/Home/" + name; }
inline std::string HotelEffects(const std::string& name) { return "UI/HotelEffects/" + name; }

}  // namespace PathManager
