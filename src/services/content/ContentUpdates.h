#pragma once
#include <functional>
#include <memory>
#include <string>

#include "app/core/SceneType.h"
#include "engine/core/Delegate.h"
#include "engine/data/OrderedMap.h"
#include "engine/scene/Routine.h"

// What the loading flow wants of those who know the versions of the game and its content, and download what is new.
class ContentUpdates {
public:
    enum class AppVersion { Newest, Suggested, Force };  // Force: the server doesn't talk to this one any more
    struct Progress {
        enum { Checking, Loading, Ready, Failed } State = Checking;
        float Part = 0;  // of what is being loaded
    };

    static ContentUpdates& Instance();
    static void Use(std::unique_ptr<ContentUpdates> other);  // until the game ends
    virtual ~ContentUpdates() = default;

    virtual void StartOfflineMode();                   // content stays as it is
    virtual void Reload(Delegate<void(bool)> onDone);  // the network is there at last

    virtual bool NeedsPatch();  // content that came with the game has yet to be put where the game reads it
    virtual Routine Patch();
    virtual void CheckAppVersion(Delegate<void(AppVersion)> onChecked);
    virtual std::shared_ptr<const Progress> BringUpToDate(SceneType forScene);
    virtual std::shared_ptr<const Progress> LoadWorld(int worldId);  // what its map shows
    virtual std::shared_ptr<const Progress> LoadMap(int mapId);      // a hotel with its rooms
    virtual void Abort();

private:
    // Finds files with their MD5 once the server's list is there.
    using Finder = std::function<OrderedMap<std::string, std::string>()>;
    static std::shared_ptr<const Progress> Fetch(Finder find);
    static std::shared_ptr<const Progress> FetchMore(Finder find);
    static Routine FetchAll(Finder find, std::shared_ptr<Progress> progress);
};
