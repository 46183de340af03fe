#pragma once
#include <map>
#include <string>
#include <vector>

#include "assets/download/DownloadInfo.h"
#include "engine/core/Singleton.h"
#include "engine/scene/Node.h"

// A small pile of bars in a corner of the screen, one for each hotel or room that is being downloaded. A bar goes by
// itself when all its files are there.
class MapDownloadMgr : public Singleton<MapDownloadMgr> {
public:
    using Downloads = std::vector<Ferrunkit::Asset::DownloadPtr>;
    using OnProgress = Delegate<void(float part)>;  // in each frame

    void AddTask(const std::string& tag, Downloads downloads,
                 OnProgress onProgress = nullptr);  // the first of a tag holds
    void RemoveTask(const std::string& tag);

private:
    Node& Pile();

    Ref<Node> _pile;
    std::map<std::string, Ref<Node>> _bars;
};
