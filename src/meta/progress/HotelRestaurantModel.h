#pragma once
#include <string>
#include <vector>

#include "config/world/WorldTables.h"
#include "engine/data/OrderedMap.h"

class DownloadingListener;

// A hotel as the map of its world sees it: whether it can be entered, and what it is made of.
class HotelRestaurantModel {
public:
    using Maps = Tamberlo::ConfigHub::World::Maps;
    explicit HotelRestaurantModel(Row<Maps> config) : StaticData(std::move(config)) {}

    const Row<Maps> StaticData;
    bool IsComingSoon() const { return !StaticData->IsInGame; }
    bool IsUnlocked() const;

    // Each is there once, and takes itself off before it ends.
    const std::vector<DownloadingListener*>& DownloadingListeners() const { return _listeners; }
    void AddDownloadingListener(DownloadingListener& listener);
    void RemoveDownloadingListener(DownloadingListener& listener) { std::erase(_listeners, &listener); }

    // Its bundles, and those of them that have to be downloaded, with their MD5.
    using Files = OrderedMap<std::string, std::string>;
    static std::vector<std::string> AllResInGameScene(int mapId);
    static std::vector<std::string> AllRes(int mapId);
    static void MergeNeedDownloadFiles(int mapId, Files& files, bool onlyDownloadGameSceneRes);
    static void MergeRes(const std::string& bundle, Files& files);

private:
    std::vector<DownloadingListener*> _listeners;
};
