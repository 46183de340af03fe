/*
 * Makes one attempt at a file as a chain of callbacks. Start sends a HEAD request, OnSize reads
 * the length from the reply, Fetch asks for what the temporary file lacks, OnBytes appends the
 * pieces, and Check compares the MD5 and moves the file to its final name. A step that fails goes
 * to Finish, whose End value tells DownloadManager whether another attempt makes sense. Sizes,
 * progress and result travel in the shared record _info, and _isOver shuts out callbacks that come
 * after the end.
 */
#include "assets/download/BreakPointDownloader.h"

#include "app/core/DebugUtil.h"
#include "assets/download/AssetEvents.h"
#include "assets/versions/AssetUtils.h"
#include "bi.pb.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/net/HttpClient.h"
#include "net/BIManager.h"

using Event = Ferrunkit::Network::API::Protocol::BiEventCommon;

namespace Ferrunkit::Asset {

static constexpr double ConnectTimeout = 5, Timeout = 20;  // seconds
// 67,108,864 bytes; a file of exactly this size is still taken.
static constexpr int64_t LongestFile = 64 << 20;
// 30 attempts of at most 20 seconds each make 600 seconds. OnFetched derives from it how much a
// timed-out attempt must have brought.
static constexpr int MostAttempts = 30;  // a slower line would hold the player for more than ten minutes

static void TellGame(const DownloadInfo& info, const char* stage) {
    EventManager::Instance()
        .Trigger<SDKEvents::DownloadFileEvent>()
        .Data(info.FileName, stage, info.DownloadedSize)
        .Trigger();
}

// The file's name goes first in each event; an empty third value is left out, not sent as an empty
// text.
void BreakPointDownloader::Tell(int event, const std::string& second, const std::string& third) {
    std::vector<std::string> parameters{_info->FileName, second};
    if (!third.empty()) parameters.push_back(third);
    Network::BI::BIManager::Instance().SendCommonGameEvent(Event::CommonGameEventType(event), parameters);
}

void BreakPointDownloader::Start() {
    // Neither an empty address nor a name without a path gets better by waiting, so this ends with
    // Never. _onEnd then runs before Start returns, and the caller must be ready for that.
    if (_info->Url.empty() || Files::Path(Folder::Downloads, _info->FileName).empty()) {
        DebugUtil::LogError("{0} can't be downloaded.", _info->FileName);
        return Finish(End::Never, DownloadResult::Failed);
    }
    // The file on disk decides where to go on, not the record, so bytes from an earlier run of the
    // game count too. A negative size counts as 0.
    _info->DownloadedSize = std::max<int64_t>(0, Files::Size(Folder::Downloads, _info->TempName()));
    Tell(Event::COMMON_GAME_EVENT_TYPE_HEAD_FILE_START, "0", std::to_string(_info->Retry));
    HttpRequest request{.Url = _info->Url, .Method = HttpMethod::Head};
    request.ConnectTimeout = ConnectTimeout;
    request.Timeout = Timeout;
    // The captured self keeps this object alive until the reply comes, even if the manager has
    // dropped its task by then.
    request.OnEnd = [self = shared_from_this()](const HttpReply& reply) {
        if (self->_isOver) return DebugUtil::Log("Cancelled Task :{0}", self->_info->FileName);
        self->OnSize(reply);
    };
    _request = HttpClient::Instance().Send(std::move(request));
}

void BreakPointDownloader::OnSize(const HttpReply& reply) {
    std::string retry = std::to_string(_info->Retry);
    bool hasAnswer = reply.End == HttpEnd::Finished;
    if (reply.End == HttpEnd::ConnectTimeout || reply.End == HttpEnd::Timeout) {
        Tell(Event::COMMON_GAME_EVENT_TYPE_HEAD_FILE_TIMEOUT, "0", retry);
    } else if (!hasAnswer || reply.Status >= 400) {
        Tell(Event::COMMON_GAME_EVENT_TYPE_HEAD_FILE_FAILURE, "0", retry);
    }
    // Without an answer the temporary file stays as it is, and the next attempt goes on from it.
    if (!hasAnswer) {
        DebugUtil::LogWarning("Download failed due to network for :{0}", _info->FileName);
        return Finish(End::Again, DownloadResult::ServerUnreachable);
    }

    auto size = ToNumber<int64_t>(reply.Header("content-length"));
    if (reply.Status != 200 && reply.Status != 206) {
        DebugUtil::LogError("statecode = {0}.Response is not ok! for: {1}", reply.Status, _info->Url);
        return Finish(End::Again, DownloadResult::Failed);
    }
    if (!size) {
        DebugUtil::LogError("An error occured during download '{0}' due to {1}", _info->FileName, "no size of it");
        return Finish(End::Again, DownloadResult::Failed);
    }
    _info->DownloadSize = *size;
    // A further attempt would meet the same length, so this one ends with Never and uses up no
    // retries.
    if (*size > LongestFile) {
        DebugUtil::LogError("An error occured during download '{0}' due to {1} bytes, which are too many",
                            _info->FileName, _info->DownloadSize);
        return Finish(End::Never, DownloadResult::Failed);
    }
    DebugUtil::Log("Will download {0} bytes for  '{1}'", _info->DownloadSize, _info->FileName);
    Tell(Event::COMMON_GAME_EVENT_TYPE_HEAD_FILE_SUCCESS, std::to_string(_info->DownloadSize), retry);
    // With 1000 bytes announced, a temporary file of 400 is continued at 400. One of 1000 or 1200
    // has nothing left to ask for, so its MD5 decides between Check and a new beginning.
    if (_info->DownloadedSize < _info->DownloadSize) return Fetch();
    // All of it came the last time, but wasn't checked any more; or it is of another version.
    if (AssetUtils::HasMd5(_info->TempName(), _info->FileMd5)) return Check();
    Files::Remove(Folder::Downloads, _info->TempName());
    _info->DownloadedSize = 0;
    Fetch();
}

void BreakPointDownloader::Fetch() {
    // From here on Abort reports an aborted download instead of an aborted HEAD request.
    _isFetching = true;
    _fetchedFrom = _info->DownloadedSize;
    HttpRequest request{.Url = _info->Url};
    request.Headers = {{"Range", Format("bytes={0}-{1}", _info->DownloadedSize, _info->DownloadSize)}};
    request.ConnectTimeout = ConnectTimeout;
    request.Timeout = Timeout;
    request.OnData = [self = shared_from_this()](const HttpReply& reply, std::string_view bytes) {
        if (!self->_isOver) self->OnBytes(reply, bytes);
    };
    request.OnEnd = [self = shared_from_this()](const HttpReply& reply) {
        if (!self->_isOver) self->OnFetched(reply);
    };
    Tell(Event::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_START, std::to_string(_info->DownloadedSize));
    _request = HttpClient::Instance().Send(std::move(request));
}

void BreakPointDownloader::OnBytes(const HttpReply& reply, std::string_view bytes) {
    if (reply.Status < 200 || reply.Status > 299) return;  // what an error has to say
    // Status 206 brings the part that was asked for, 200 the whole file. With 400 bytes already
    // there, the first piece of a 200 reply drops them and counts from 0. _isWhole lets this
    // happen once; otherwise each later piece would delete those before it.
    if (reply.Status == 200 && std::exchange(_isWhole, true) == false && _info->DownloadedSize > 0) {
        Files::Remove(Folder::Downloads, _info->TempName());  // the server begins at the beginning
        _info->DownloadedSize = 0;
    }
    // The count may stay as it is after the removal, since Start measures the file again.
    if (_info->DownloadedSize + int64_t(bytes.size()) > _info->DownloadSize) {  // more than it has announced
        HttpClient::Instance().Abort(_request);
        Files::Remove(Folder::Downloads, _info->TempName());
        return Finish(End::Again, DownloadResult::Failed);
    }
    FileResult result = Files::Append(Folder::Downloads, _info->TempName(), bytes);
    // What was written before stays on disk, so an attempt after the player has made room can go
    // on from there.
    if (result != FileResult::Done) {
        const char* why = result == FileResult::DiskFull ? "DiskFullException" : "IOException";
        DebugUtil::LogError("An error occured while downloading {0} due to {1}.Cancelling!", _info->TempName(), why);
        TellGame(*_info, why);
        Tell(Event::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_FAILURE, std::to_string(_info->DownloadedSize), why);
        HttpClient::Instance().Abort(_request);
        return Finish(End::Again, DownloadResult::Failed);
    }
    _info->DownloadedSize += int64_t(bytes.size());
    // 400 of 1000 bytes give 0.4. The lower bound of 1 keeps an empty piece of a file announced
    // with 0 bytes from dividing 0 by 0.
    _info->CurrProgress = float(double(_info->DownloadedSize) / double(std::max<int64_t>(1, _info->DownloadSize)));
    // This reaches only the record that leads the task; DownloadManager passes the numbers on to
    // the others in its next frame.
    _info->OnProgressChange(_info->DownloadedSize, _info->DownloadSize);
}

void BreakPointDownloader::OnFetched(const HttpReply& reply) {
    if (reply.End != HttpEnd::Finished) {
        DebugUtil::LogError("Response null. Server unreachable? Try again later. {0}", _info->FileName);
        Tell(Event::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_FAILURE, "0", "rep=null");
        // A slow line is no fault: as long as it brings a fair part each time, it may take the attempts that it needs.
        int64_t come = _info->DownloadedSize - _fetchedFrom;
        // EndTask takes one from Retry, so adding one here makes the attempt free. Of a file of
        // 30,000,000 bytes, more than 1,000,000 must have come before the timeout.
        if (reply.End == HttpEnd::Timeout && come > _info->DownloadSize / MostAttempts) ++_info->Retry;
        return Finish(End::Again, DownloadResult::ServerUnreachable);
    }
    if (reply.Status >= 200 && reply.Status <= 299) return Check();
    DebugUtil::LogError("Unexpected response from server: {0}, StatusCode = {1}", _info->Url, reply.Status);
    // The range begins beyond the end of the server's file. Were the temporary file kept, the next
    // attempt could ask for the same range again.
    if (reply.Status == 416) Files::Remove(Folder::Downloads, _info->TempName());  // the server's file is another one
    Tell(Event::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_FAILURE, std::to_string(_info->DownloadedSize),
         std::to_string(reply.Status));
    Finish(End::Again, DownloadResult::Failed);
}

// All has come: the file takes its place if it is the right one.
void BreakPointDownloader::Check() {
    DebugUtil::Log("Download finished : {0}", _info->FileName);
    bool isGood = AssetUtils::HasMd5(_info->TempName(), _info->FileMd5);
    if (isGood) {
        DebugUtil::Log("md5 check success, move temp to final :{0}", _info->FileName);
        // The final name is given only after the MD5 was right. If the move fails, the temporary
        // file stays whole, and the next attempt finds it in OnSize and comes back here without
        // fetching it again.
        FileResult moved = Files::Move(Folder::Downloads, _info->TempName(), Folder::Downloads, _info->FileName);
        if (moved != FileResult::Done) return Finish(End::Again, DownloadResult::Failed);
    } else {
        DebugUtil::LogError("md5 error, retry download:{0} => {1} ## {2}", _info->TempName(),
                            AssetUtils::BuildFileMd5(_info->TempName()), _info->FileMd5);
        // The next attempt must begin at 0 and not append to wrong bytes.
        Files::Remove(Folder::Downloads, _info->TempName());
    }
    // Set before Finish, because the manager copies the progress to all records of the file while
    // _onEnd runs.
    _info->CurrProgress = isGood ? 1.f : 0.f;
    Finish(isGood ? End::Whole : End::Again, isGood ? DownloadResult::Success : DownloadResult::Md5Error);
    // The manager has given up its reference by now; the self in the request's callback still
    // holds this object. At the last attempt the records' callbacks have already run when the game
    // hears this.
    TellGame(*_info, "finish");
    if (!isGood) return;
    Tell(Event::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_SUCCESS, std::to_string(_info->DownloadedSize));
}

void BreakPointDownloader::Finish(End end, DownloadResult result) {
    // The flag and the result come before _onEnd: the manager reads the result there, and no late
    // callback may end the attempt a second time.
    _isOver = true;
    _info->Result = result;
    _onEnd(end);
}

void BreakPointDownloader::Abort() {
    DebugUtil::Log("Cancelling download: {0}", _info->FileName);
    // Set before the request is stopped, so that its OnEnd finds the attempt over. _onEnd isn't
    // called: whoever aborts takes care of the task and its records.
    _isOver = true;
    Tell(
        _isFetching ? Event::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_ABORT : Event::COMMON_GAME_EVENT_TYPE_HEAD_FILE_ABORT,
        "0", std::to_string(_info->Retry));
    HttpClient::Instance().Abort(_request);
}

}  // namespace Ferrunkit::Asset
