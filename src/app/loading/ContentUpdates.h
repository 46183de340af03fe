#pragma once
#include <memory>

#include "app/core/SceneType.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Routine.h"

// What the loading flow wants of those who know the versions of the game and its content, and download what is new.
// Until somebody does, all content is what came with the game.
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

    virtual void StartOfflineMode() {}                                  // content stays as it is
    virtual void Reload(Delegate<void(bool)> onDone) { onDone(true); }  // the network is there at last

    virtual bool NeedsPatch() { return false; }  // the game was installed since the last time
    virtual Routine Patch() { co_return; }
    virtual void CheckAppVersion(Delegate<void(AppVersion)> onChecked) { onChecked(AppVersion::Newest); }
    virtual std::shared_ptr<const Progress> BringUpToDate(SceneType forScene);
    virtual std::shared_ptr<const Progress> LoadWorld(int worldId);  // what its map shows
    virtual void Abort() {}
};
