/*
 * Tells whether a hotel's map is unlocked, keeps the listeners to its download and collects the
 * files its bundles still need. MergeNeedDownloadFiles picks the bundle names for a map and hands
 * each to MergeRes, which asks VersionManager for the files to update and adds them to the
 * caller's list.
 */
#include "meta/progress/HotelRestaurantModel.h"

#include <algorithm>

#include "assets/versions/GroupEnum.h"
#include "assets/versions/VersionManager.h"
#include "engine/data/Format.h"
#include "player/progress/HotelMapModel.h"

bool HotelRestaurantModel::IsUnlocked() const { return HotelMapModel::Instance().IsUnlock(StaticData->MapId); }

void HotelRestaurantModel::AddDownloadingListener(DownloadingListener& listener) {
    // Compared by address. The list doesn't own its listeners.
    if (!std::ranges::count(_listeners, &listener)) _listeners.push_back(&listener);
}

std::vector<std::string> HotelRestaurantModel::AllResInGameScene(int mapId) {
    return {Format("ui/map{0}.ab", mapId), Format("audios/bgm/bgm_map{0}.ab", mapId),
            Format("spriteatlas/map{0}gameatlas.ab", mapId)};
}

// For map 3 this adds "spriteatlas/map3atlas.ab" to the three bundles of the game scene.
std::vector<std::string> HotelRestaurantModel::AllRes(int mapId) {
    std::vector<std::string> bundles = AllResInGameScene(mapId);
    bundles.push_back(Format("spriteatlas/map{0}atlas.ab", mapId));
    return bundles;
}

void HotelRestaurantModel::MergeNeedDownloadFiles(int mapId, Files& files, bool onlyDownloadGameSceneRes) {
    // This atlas doesn't depend on the map, so it is merged for each one, whichever bundles are
    // chosen.
    MergeRes("spriteatlas/uigamepictureatlas.ab", files);
    for (auto& bundle : onlyDownloadGameSceneRes ? AllResInGameScene(mapId) : AllRes(mapId)) MergeRes(bundle, files);
}

void HotelRestaurantModel::MergeRes(const std::string& bundle, Files& files) {
    using namespace Ferrunkit::Asset;
    for (auto& [name, md5] : VersionManager::Instance().GetUpdateFilesDict(GroupEnum::Map, bundle)) {
        // Several maps can be merged into the same list: a file that is already there keeps its
        // first MD5 and isn't listed twice.
        if (!files.Has(name)) files.Set(name, md5);
    }
}
