#pragma once
#include <map>
#include <string>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "engine/draw/Sprite.h"

// Pictures from the net that stay as files, and are found again as long as the game runs. For pictures that outlast a
// start; the game shows its own by WebPicture.
class OnlineImgManager : public Singleton<OnlineImgManager> {
public:
    // None when there is no such picture. Its pivot is the lower left corner.
    void LoadImage(const std::string& url, Delegate<void(SpritePtr)> onLoaded, bool forceRefresh = false);
    void DownloadImage(const std::string& url, Delegate<void(bool)> onDone);

private:
    SpritePtr LoadLocally(const std::string& url) const;

    std::map<std::string, std::string> _onlineImgs;  // the files by address
};
