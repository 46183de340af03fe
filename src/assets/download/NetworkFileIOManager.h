#pragma once
#include <map>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "assets/download/FileMemoryCacheManager.h"
#include "assets/download/WebCache.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit {

// Fetches pictures and other files by their address: once, however many want them.
class NetworkFileIOManager : public Manager<NetworkFileIOManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.NetworkFileIOManager";
    // The status is that of the answer, 0 without one. After a failure the bytes are what has come.
    using Callback = Delegate<void(bool isThere, const std::string& bytes, int status)>;

    // What is known is given back and told at once. Otherwise none is given back, and the callback hears of it later.
    FileBytes GetFileBytesWithUrl(const std::string& url, Callback callback = nullptr);
    void RemoveGetFileBytesResponse(const std::string& url, const void* owner);  // this object's callbacks
    bool IsImageDownloaded(const std::string& url) const;
    static std::string Url2Key(const std::string& url);  // a file name for it

private:
    void InitImmediately() override;
    void DownloadFile(const std::string& url);
    void OnDownloaded(const std::string& url, const HttpReply& reply);

    std::map<std::string, std::vector<Callback>> _downloadingActions;  // by key
    WebCache _cache;
};

}  // namespace Ferrunkit
