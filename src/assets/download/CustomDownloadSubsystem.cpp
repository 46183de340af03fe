/*
 * Keeps requested addresses in a queue and sends them from Update, one per call, while fewer than
 * four are running. OnReply frees the place and hands the result to the caller.
 */
#include "assets/download/CustomDownloadSubsystem.h"

#include "app/core/DebugUtil.h"
#include "engine/net/HttpClient.h"

using Ferrunkit::DebugUtil;

static constexpr int MaxDownloadCount = 4;

static const Framework::Offered<CustomDownloadSubsystem> NAMELESS;

void CustomDownloadSubsystem::Download(const std::string& url, Callback callback) {
    // The callback runs before Download returns, so the caller must be ready for it by then.
    if (url.empty()) {
        DebugUtil::Log("url为空：{0}", url);
        return callback(false, {});
    }
    _pendingDownloads.push_back({url, std::move(callback)});
}

void CustomDownloadSubsystem::Update(float) {
    if (_currentDownloadCount >= MaxDownloadCount || _pendingDownloads.empty()) return;
    DownloadInfo info = std::move(_pendingDownloads.front());
    _pendingDownloads.pop_front();
    ++_currentDownloadCount;
    HttpRequest request{.Url = info.Url};
    request.ConnectTimeout = 5;
    request.Timeout = 10;
    request.OnEnd = {this, [this, info](const HttpReply& reply) { OnReply(info, reply); }};
    HttpClient::Instance().Send(std::move(request));
}

void CustomDownloadSubsystem::OnReply(const DownloadInfo& info, const HttpReply& reply) {
    // Every way a request can end passes here first, so a failure can't keep a place occupied.
    --_currentDownloadCount;
    // Whole-number division: 204 gives 2 and passes, 304 gives 3 and fails.
    if (reply.End == HttpEnd::Finished && reply.Status / 100 == 2) return info.OnDone(true, reply);
    if (reply.End == HttpEnd::Finished) {
        DebugUtil::LogError("Unexpected response from server: {0}, StatusCode = {1}", info.Url, reply.Status);
    } else {
        DebugUtil::LogError("Response null. Server unreachable? Try again later. {0}", info.Url);
    }
    // The caller gets an empty reply, not the server's; the status is only in the log.
    info.OnDone(false, {});
}
