#pragma once
#include <memory>
#include <string_view>

#include "assets/download/DownloadInfo.h"

struct HttpReply;

namespace Ferrunkit::Asset {

// One attempt at a download: asks how long the file is, fetches what isn't there yet, and checks the whole. What has
// come stays for the next attempt, also that of another day.
class BreakPointDownloader : public std::enable_shared_from_this<BreakPointDownloader> {
public:
    enum class End { Whole, Again, Never };  // Again: another attempt may do better
    BreakPointDownloader(DownloadPtr info, Delegate<void(End)> onEnd) : _info(std::move(info)), _onEnd(onEnd) {}

    void Start();
    void Abort();  // nothing is reported afterwards

private:
    void OnSize(const HttpReply& reply);
    void Fetch();
    void OnBytes(const HttpReply& reply, std::string_view bytes);
    void OnFetched(const HttpReply& reply);
    void Check();
    void Finish(End end, DownloadResult result);
    void Tell(int event, const std::string& second, const std::string& third = "");

    DownloadPtr _info;
    Delegate<void(End)> _onEnd;
    int _request = 0;          // the running one
    int64_t _fetchedFrom = 0;  // what was there before it
    bool _isFetching = false, _isWhole = false, _isOver = false;
};

}  // namespace Ferrunkit::Asset
