#pragma once
#include <string>

// Names and numbers that the hotels, their windows and their people share.
namespace HotelConst {

inline constexpr const char* CommonUIAtlas = "TarvikCommonAtlas/TarvikCommon";
inline constexpr const char* MapCommonAtlas = "HotelMapCommonAtlas/HotelMapCommonAtlas";
inline constexpr const char* ExhibitionAtlas = "Exhibition/Exhibition";
inline constexpr const char* SaveDogUIAtlas = "SaveDogUI/SaveDogUI";
std::string GetMapAtlasPath(int mapId);

inline constexpr const char* DiamondImageName = "icon_currency_diamond";
inline constexpr const char* CoinImageName = "icon_currency_coins";
inline constexpr const char* CoinSmallImageName = "icon_currency_gameIn";
inline constexpr const char* LikeImageName = "icon_likes";
inline constexpr const char* SmileImageName = "icon_smile";
inline constexpr const char* KeyChainImageName = "icon_map_key_mix";
inline constexpr const char* EnergyImageName = "icon_currency_energy";
inline constexpr const char* EnergyUnlimitedImageName = "icon_currency_energy_infinite";
inline constexpr const char* ChallengeCupCoinImageName = "_icon_currency_ChallengeCup";
inline constexpr const char* ExhibitionBgImageName = "common_colect_bg";

inline constexpr int WorldGrade = 10000;  // a level's id divided by this is its world
inline constexpr int MapGrade = 1000;     // and by this, its map
inline constexpr int MinLevelId = 11001;
inline constexpr int InitWorldId = 1;
inline constexpr int MinChallengeCupRoomId = 601;

// The speeds at which walks are drawn: at others they play faster or slower.
inline constexpr float MoveStandardRate = 85;
inline constexpr float GuestMoveStandardRate = 80;
inline constexpr float EmployeeMoveStandardRate = 200;
inline constexpr float PetMoveStandardRate = 80;
inline constexpr float VehicleMoveStandardRate = 200;
inline constexpr float KeepSpaceDistance = 60;  // between two who walk the same way

// The game's pages in the stores: settings of the build.
const std::string& RateUsURL_Android();
const std::string& RateUsURL_iOS();

}  // namespace HotelConst
