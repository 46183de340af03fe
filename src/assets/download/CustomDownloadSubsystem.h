#pragma once
#include <deque>
#include <string>

#include "app/core/SubSystem.h"
#include "engine/core/Delegate.h"

struct HttpReply;

// Fetches any address as it is, four at a time, without a second try: small texts and pictures.
class CustomDownloadSubsystem : public Framework::GlobalSystem<CustomDownloadSubsystem> {
public:
    static constexpr const char* TypeName = "CustomDownloadSubsystem";

    using Callback = Delegate<void(bool isThere, const HttpReply&)>;  // the reply is empty when it isn't
    void Download(const std::string& url, Callback callback);
    void CancelAllDownloading() { _pendingDownloads.clear(); }  // those that wait; they hear nothing
    int CurrentDownloadCount() const { return _currentDownloadCount; }

private:
    struct DownloadInfo {
        std::string Url;
        Callback OnDone;
    };
    void Update(float seconds) override;
    void OnReply(const DownloadInfo& info, const HttpReply& reply);

    int _currentDownloadCount = 0;
    std::deque<DownloadInfo> _pendingDownloads;
};
