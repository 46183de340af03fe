#pragma once
#include <string>

// Where resources of a kind lie. {0} is the id of a room's resources, of a picture to colour, or of a map.
namespace PathManager {

constexpr const char* ROOM_CONFIG_PATH = "RoomRes/Configs/Room/Room{0}";
constexpr const char* ROOM_NODE_JSON = ROOM_CONFIG_PATH;
constexpr const char* ROOM_TEMPLET_PATH = "RoomRes/Templets/Room/Room{0}";
constexpr const char* ROOM_BLUEPRINT_PATH = "RoomRes/Textures/Blueprint/Room{0}";
constexpr const char* ROOM_MATERIAL_PATH = "RoomRes/Materials/Room{0}";
constexpr const char* ROOM_COMMON_MATERIAL_PATH = "RoomRes/Materials/Common";
constexpr const char* ROOM_ANIM_PATH = "RoomRes/Animations";
constexpr const char* ROOM_EFFECT_PATH = "RoomRes/Templets/effect";
constexpr const char* COLOR_ORIGIN_PATH = "Color/ColorOrigin/{0}";
constexpr const char* COLOR_RES_PATH = "Color/ColorRes/{0}";
constexpr const char* COLOR_THUMBNAILS_PATH = "Color/ColorThumbnails/{0}";
constexpr const char* MAP_CONFIG_PATH = "Configs/Map{0}Config";
constexpr const char* CommonBuildingAnimator = "Video/BuildingAnimator";

constexpr const char* UiTempletPathUnderExport = "UI/";
constexpr const char* CookingTempletPrefix = UiTempletPathUnderExport;
constexpr const char* CommonTempletPrefix = "UI/Common";
constexpr const char* InviteItemPath = "UI/Common/InviteItem";
constexpr const char* FriendHeadPath = "UI/Common/FriendHead";
constexpr const char* SystemMailItemPath = "UI/Common/FBMailBoxItem2";
constexpr const char* FriendMailItemPath = "UI/Common/FBMailBoxItem";
constexpr const char* AnimationPrefix = "Animations/Character";
constexpr const char* ParticalSystemsCommon = "ParticalSystems/Common";
constexpr const char* MaterialsCommon = "Materials/UIMaterials";
constexpr const char* MaterialUIEffect = "Materials/UIEffect";
constexpr const char* ConfigsCooking = "Configs/Cooking";
constexpr const char* jsonConfigPath = "configs/home";

// Decorations that no list of versions has: their folder on the content server, and the file that names them.
constexpr const char* dynSubPath = "DynRes";
constexpr const char* dynPathFile = "pathfile.json";

std::string Join(const std::string& folder, const std::string& name);  // with one "/" between them
std::string CommonTemplet(const std::string& name);
std::string HomeTemplets(const std::string& name);
std::string HotelEffects(const std::string& name);
std::string AudioPath(const std::string& prefix, const std::string& audioName);
std::string MapPath(int mapId);
std::string MapAudioPath(int mapId);

}  // namespace PathManager
