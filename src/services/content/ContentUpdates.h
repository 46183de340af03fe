#pragma once
#include <memory>

#include <cstdint>
#include "app/states/SceneType.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Routine.h"

// What the loading flow wants of those who know the versions of the game and its content, and download what is new.
class ContentUpdates {
public:
    enum class AppVersion { Newest, Suggested, Force };  // Force: the server doesn't talk to this one any more
    struct Progress {
        enum { Checking, Loading, Ready, Failed } State = Checking;
        float Part = 0;                                     // of what is being loaded
        const char* Fault = "UI_download_resources_error";  // what the player is told of a failure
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
    virtual void Abort();

    // Has the two lists there with as little waiting as can be: a server's list that was fetched within the last hours
    // is taken on trust, and looked at again in the background.
    void TryLoadVersionFile(Delegate<void(bool)> onDone);

private:
    static Routine Fetch(SceneType forScene, std::shared_ptr<Progress> progress);

    int64_t _requestTime = 0;  // of the last look in the background; seconds since 1970
};
