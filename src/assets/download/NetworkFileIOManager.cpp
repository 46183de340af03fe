/*
 * Downloads files by address and shares each result among all who wait for it. A request is
 * answered from FileMemoryCacheManager if possible; otherwise its callback joins the list under
 * the address's key, and only the first in a new list starts a transfer. WebCache adds to the
 * request what it knows of the file and later turns the reply into bytes, which go into memory
 * before the callbacks run.
 */
#include "assets/download/NetworkFileIOManager.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Codec.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"

namespace Ferrunkit {

static constexpr int Timeout = 60;                  // seconds
static constexpr int64_t MaxCacheSize = 100 << 20;  // bytes
static constexpr int MaxCacheDays = 7;

void NetworkFileIOManager::InitImmediately() {
    _cache.Maintain(MaxCacheDays, MaxCacheSize);
    std::string path = Files::Path(Folder::Downloads, "web");
    DebugUtil::Log("http cache is support : {0}", !path.empty());
    DebugUtil::Log("http cache path : {0}", path);
}

std::string NetworkFileIOManager::Url2Key(const std::string& url) {
    return url.empty() ? "" : Codec::Hex(Codec::Md5(url));
}

// Asks the memory alone, so a file that only WebCache has doesn't count. Asking also makes the
// file the one used last.
bool NetworkFileIOManager::IsImageDownloaded(const std::string& url) const {
    return FileMemoryCacheManager::Instance().GetDataFromMemoryCache(Url2Key(url)) != nullptr;
}

FileBytes NetworkFileIOManager::GetFileBytesWithUrl(const std::string& url, Callback callback) {
    if (url.empty()) {
        DebugUtil::LogWarning("GetFileBytesWithUrl url is null or empty");
        return nullptr;
    }
    std::string key = Url2Key(url);
    if (FileBytes known = FileMemoryCacheManager::Instance().GetDataFromMemoryCache(key)) {
        callback(true, *known, 0);
        return known;
    }
    auto [waiting, isNew] = _downloadingActions.try_emplace(key);
    waiting->second.push_back(std::move(callback));
    if (isNew) DownloadFile(url);
    return nullptr;
}

void NetworkFileIOManager::RemoveGetFileBytesResponse(const std::string& url, const void* owner) {
    auto waiting = _downloadingActions.find(Url2Key(url));
    if (waiting == _downloadingActions.end()) return;
    // The entry stays even if its list is now empty: the transfer goes on, and OnDownloaded needs
    // the entry to extract.
    std::erase_if(waiting->second, [=](const Callback& callback) { return callback.Is(owner); });
}

void NetworkFileIOManager::DownloadFile(const std::string& url) {
    std::string key = Url2Key(url);
    HttpRequest request{.Url = url, .Timeout = Timeout, .FollowsRedirects = true};
    _cache.Ask(key, request);
    request.OnEnd = {this, [this, url](const HttpReply& reply) { OnDownloaded(url, reply); }};
    HttpClient::Instance().Send(std::move(request));
}

void NetworkFileIOManager::OnDownloaded(const std::string& url, const HttpReply& reply) {
    std::string key = Url2Key(url);
    // 304 is a success without a new body: WebCache::Take then reads the bytes from disk. Any
    // status from 200 to 299 gives 2 when divided by 100.
    bool isThere = reply.End == HttpEnd::Finished && (reply.Status / 100 == 2 || reply.Status == 304);
    if (reply.End != HttpEnd::Finished) {
        DebugUtil::LogError("download unfinished : {0}", url);
    } else {
        constexpr const char* text = "download finished : {0} , isSuccess : {1} , StatusCode : {2}";
        isThere ? DebugUtil::Log(text, url, isThere, reply.Status)
                : DebugUtil::LogError(text, url, isThere, reply.Status);
    }
    auto bytes = std::make_shared<const std::string>(isThere ? _cache.Take(key, reply) : reply.Body);
    if (isThere) FileMemoryCacheManager::Instance().AddDataToMemoryCache(key, bytes);
    // The list leaves the map before the callbacks run, so they can't change the list that is
    // being walked through.
    auto waiting = _downloadingActions.extract(key);  // whoever asks again in the callback begins anew
    for (const Callback& callback : waiting.mapped()) {
        Guarded("a file from the net", [&] { callback(isThere, *bytes, reply.Status); });
    }
}

}  // namespace Ferrunkit
