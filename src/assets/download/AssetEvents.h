#pragma once
#include <string>

#include "app/buses/SdkEventBus.h"

namespace Ferrunkit::Asset {
enum class AppUpdateResult { Newest, Suggested, Force };  // Force: the servers don't support this game any more

inline const char* NameOf(AppUpdateResult result) {
    constexpr const char* names[] = {"Newest", "Suggested", "Force"};
    return names[int(result)];
}
}  // namespace Ferrunkit::Asset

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

struct DiskFullEvent : Subject<DiskFullEvent> {};  // for whoever else can't write a file

// Asks the game to tell the player something.
struct ConfirmWindowEvent : Subject<ConfirmWindowEvent> {
    std::string DescString;
    Action OKCallback, CancelCallback;
    std::string OKButtonText, CancelButtonText;
    bool HasCancelButton = false, HasCloseButton = true;
};

// How far the question is whether this game is recent enough.
struct CheckUpdateEvent : Subject<CheckUpdateEvent> {
    enum class Type { Start, Finish, Failure };
    Type CheckUpdateEventType = Type::Start;
    Asset::AppUpdateResult UpdateResult{};  // at the finish
    std::string Errno;                      // of a failure
    CheckUpdateEvent& Data(Type type, Asset::AppUpdateResult result, std::string error = "") {
        CheckUpdateEventType = type;
        UpdateResult = result;
        Errno = std::move(error);
        return *this;
    }
};

}  // namespace Ferrunkit::SDKEvents
