/*
 * Builds the atlas path of a map from its id and its row, and reads the store links from a
 * settings asset.
 */
#include "config/core/HotelConst.h"

#include "app/platform/SettingsAsset.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Format.h"

namespace {

struct StoreLinks : SettingsAsset<StoreLinks> {
    static constexpr const char* Path = "Settings/StoreLinks";

    std::string Android, Ios;
    FIELDS(StoreLinks, Android, Ios)
};

}  // namespace

std::string HotelConst::GetMapAtlasPath(int mapId) {
    constexpr int blossomFestival = 1;
    auto map = WorldConfigModel::GetConfigMap(mapId);
    // This type has one fixed atlas whatever the map's id; a map without a row takes the path by
    // id below.
    if (map && map->ActivityMapType == blossomFestival) return "EventSakura/HotelMap91Atlas";
    return Format("HotelMap{0}Atlas/HotelMap{0}Atlas", mapId);
}

const std::string& HotelConst::RateUsURL_Android() { return StoreLinks::Instance().Android; }
const std::string& HotelConst::RateUsURL_iOS() { return StoreLinks::Instance().Ios; }
