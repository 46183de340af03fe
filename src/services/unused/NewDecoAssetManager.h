#pragma once
#include <map>
#include <memory>
#include <string>

#include "app/core/SubSystem.h"
#include "engine/data/OrderedMap.h"
#include "engine/scene/Routine.h"
#include "ui/unused/ResObject.h"

// Decorations that no list of versions has: single bundles and pictures, which a file of the content server names by
// keys. They are fetched when they are first wanted, and anew after each start. It runs only in a game that lists it
// among its subsystems.
class NewDecoAssetManager : public Framework::GlobalSystem<NewDecoAssetManager> {
public:
    static constexpr const char* TypeName = "NewDecoAssetManager";
    using ResObjectPtr = std::shared_ptr<ResObject>;

    void Init() override;
    void DownPathFile(Delegate<void(bool)> onDone);  // to be called before the first loading

    // None for a key that nobody knows, and the callback gets none. Otherwise the callback comes when the asset is
    // there, unless the object has been let go of until then.
    ResObjectPtr Load(const std::string& resKey, Delegate<void(ResObject*)> onReady);
    void Download(const std::string& resKey, Delegate<void(bool)> onDone);
    void CleanUnusedAsset(size_t saveCount);  // keeps so many of those that nobody uses, the ones used last

private:
    using AssetPtr = std::shared_ptr<AssetData>;
    void ClearDownloadDir();
    bool LocalLoadPathFile();
    std::string GetFilePath(const std::string& resKey) const;
    void DownloadFile(const std::string& path, Delegate<void(bool)> onDone);
    AssetPtr LoadAsset(const std::string& resKey, const std::string& path);
    Routine CleanNowAndThen();

    OrderedMap<std::string, std::string> _paths;  // by key in lower case
    std::map<std::string, AssetPtr> _allRes;
};
