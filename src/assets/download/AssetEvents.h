#pragma once
#include <string>

#include "app/core/SdkEventBus.h"

namespace Ferrunkit::Asset {
enum class AppUpdateResult { Newest, Suggested, Force };  // Force: the servers don't support this game any more
}

namespace Ferrunkit::SDKEvents {

// A transfer has ended, with a good file or not ("finish"), or its file can't be written ("DiskFullException",
// "IOException").
struct DownloadFileEvent : Subject<DownloadFileEvent> {
    std::string Name, Stage;
    int64_t BytesDownloaded = 0;
    DownloadFileEvent& Data(std::string name, std::string stage, int64_t bytesDownloaded) {
        Name = std::move(name);
        Stage = std::move(stage);
        BytesDownloaded = bytesDownloaded;
        return *this;
    }
};

// Asks the game to tell the player something.
struct ConfirmWindowEvent : Subject<ConfirmWindowEvent> {
    std::string DescString;
    Action OKCallback, CancelCallback;
    std::string OKButtonText, CancelButtonText;
    bool HasCancelButton = false, HasCloseButton = true;
};

// The server has said whether this game is recent enough.
struct CheckUpdateEvent : Subject<CheckUpdateEvent> {
    Asset::AppUpdateResult UpdateResult{};
};

}  // namespace Ferrunkit::SDKEvents
