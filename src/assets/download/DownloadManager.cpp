/*
 * Brings wanted files through a queue to a limited number of downloaders. Each request becomes a
 * shared record in _pendingDownloads; OnFrame lets it join a running task for the same file or
 * starts a new one. EndTask queues a failed task's records again or finishes them and calls their
 * callbacks. Aborted records wait in _aborted, so their callbacks run in the next frame and not
 * inside the abort call.
 */
#include "assets/download/DownloadManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/download/BreakPointDownloader.h"
#include "assets/resources/FilePathTools.h"
#include "assets/versions/AssetUtils.h"
#include "assets/versions/VersionManager.h"

namespace Ferrunkit::Asset {

void DownloadManager::SetMaxDownloadsCount(int count) {
    _maxDownloads = count;
    DebugUtil::Log("Set Max Downloads Count:{0}", count);
}

DownloadPtr DownloadManager::Queue(DownloadInfo info) {
    return _pendingDownloads.emplace_back(std::make_shared<DownloadInfo>(std::move(info)));
}

DownloadPtr DownloadManager::DownloadInSeconds(const std::string& fileName, const std::string& md5,
                                               Callback onComplete) {
    // Running tasks are found by this name, so two spellings of one path must become the same.
    std::string name = FilePathTools::NormalizePath(fileName);
    std::string url = VersionManager::Instance().GetRemoteAssetBundleUrl(name);
    return Queue({.FileName = name, .FileMd5 = md5, .Url = url, .OnComplete = std::move(onComplete)});
}

DownloadPtr DownloadManager::DownloadInSeconds(const std::string& directory, const std::string& serverName,
                                               ActivityResType type, Callback onComplete) {
    DownloadInfo info = DownloadInfo::ByServerName(directory, FilePathTools::NormalizePath(serverName), type);
    info.OnComplete = std::move(onComplete);
    return Queue(std::move(info));
}

DownloadPtr DownloadManager::DownloadInSeconds(const std::string& directory, const std::string& fileName,
                                               const std::string& md5, Callback onComplete,
                                               Delegate<void(int64_t, int64_t)> onProgress) {
    std::string name = FilePathTools::NormalizePath(fileName);
    std::string url = FilePathTools::AssetBundleDownloadPath() + '/' + directory + '/' + name;
    return Queue({name, md5, url, std::move(onComplete), std::move(onProgress)});
}

// Records of the same file come as far together.
static void Follow(DownloadInfo& record, const DownloadInfo& first) {
    // Compared before the sizes are copied. For the leading record, which is compared with itself,
    // it is false, so its progress callback isn't called a second time.
    bool isFurther = record.DownloadedSize != first.DownloadedSize;
    record.DownloadSize = first.DownloadSize;
    record.DownloadedSize = first.DownloadedSize;
    record.CurrProgress = first.CurrProgress;
    record.Result = first.Result;
    if (isFurther) record.OnProgressChange(record.DownloadedSize, record.DownloadSize);
}

static void TellEnd(const DownloadInfo& record) {
    Guarded("the end of a download", [&] { record.OnComplete(record); });
}

void DownloadManager::OnFrame() {
    // The list is emptied before the callbacks run; what they abort goes into the new list and is
    // told a frame later.
    for (const DownloadPtr& record : std::exchange(_aborted, {})) TellEnd(*record);
    std::erase_if(_pendingDownloads, [this](const DownloadPtr& record) {
        auto running = _downloadingTasks.find(record->FileName);
        // With another MD5 it is another version of the file, which has to wait until the running
        // one is done.
        bool isSame = running != _downloadingTasks.end() && running->second.Records.front()->FileMd5 == record->FileMd5;
        if (!isSame) return false;
        DebugUtil::Log("task already in progress :{0}", record->FileName);
        running->second.Records.push_back(record);
        return true;
    });
    // Goes through a copy, because a progress callback may abort downloads and so change the map.
    for (auto& [name, task] : std::map(_downloadingTasks)) {
        for (const DownloadPtr& record : task.Records) Follow(*record, *task.Records.front());
    }
    // May be negative after the limit was lowered: 4 running with a limit of 2 give -2. Nothing is
    // stopped then, but nothing new starts either.
    int free = _maxDownloads - int(_downloadingTasks.size());
    // A record that StartTask puts back uses up a turn too, so the loop ends even if no record can
    // start.
    for (int i = 0; i < free && !_pendingDownloads.empty(); ++i) {
        DownloadPtr record = _pendingDownloads.front();
        _pendingDownloads.pop_front();
        StartTask(record);
    }
}

void DownloadManager::StartTask(const DownloadPtr& record) {
    auto [task, isNew] = _downloadingTasks.try_emplace(record->FileName);
    // Two tasks of one name would write to the same temporary file. A record with the same MD5
    // joins the running task in the next frame.
    if (!isNew) return _pendingDownloads.push_back(record);  // when the one that runs is done
    using End = BreakPointDownloader::End;
    auto onEnd = [this, name = record->FileName](End end) { EndTask(name, end == End::Again); };
    DebugUtil::Log("Start Download:{0}", record->FileName);
    auto downloader = std::make_shared<BreakPointDownloader>(record, onEnd);
    // The task must be in the map before Start, which may call EndTask at once. The local
    // downloader keeps the object alive when EndTask then drops the task.
    task->second = {downloader, {record}};
    downloader->Start();
}

void DownloadManager::EndTask(const std::string& fileName, bool mayTryAgain) {
    // Taken out of the map first, so a callback below can ask for the same file again without
    // touching these records.
    auto ended = _downloadingTasks.extract(fileName);
    const std::vector<DownloadPtr>& records = ended.mapped().Records;
    DownloadInfo& first = *records.front();
    // Only the leading record pays for an attempt. A Retry of 3 allows four attempts: the first
    // and three more.
    if (mayTryAgain && first.Retry > 0) {
        --first.Retry;
        std::ranges::copy(records, std::back_inserter(_pendingDownloads));
        return;
    }
    for (const DownloadPtr& record : records) {
        // All records get the sizes and the result before their callbacks; the followers may be a
        // frame behind.
        Follow(*record, first);
        record->IsFinished = true;
        TellEnd(*record);
    }
}

static void MarkAborted(DownloadInfo& record) {
    record.IsFinished = true;
    record.Retry = 0;
    record.Result = DownloadResult::ForceAbort;
}

void DownloadManager::AbortDownload(const DownloadPtr& record) {
    if (record->IsFinished) return;
    auto task = _downloadingTasks.find(record->FileName);
    // The downloader works on the first record, so it can't go on without it. The others go to the
    // front of the queue and continue from the temporary file; the aborted one is copied along and
    // taken out again below.
    if (task != _downloadingTasks.end() && task->second.Records.front() == record) {
        task->second.Downloader->Abort();
        std::ranges::copy(task->second.Records, std::front_inserter(_pendingDownloads));
        _downloadingTasks.erase(task);
    } else if (task != _downloadingTasks.end()) {
        // A follower just leaves; the download goes on for the rest.
        std::erase(task->second.Records, record);
    }
    std::erase(_pendingDownloads, record);
    MarkAborted(*record);
    _aborted.push_back(record);
}

void DownloadManager::AbortDownloadTask(const std::string& fileName) {
    // Collected first, since AbortDownload changes both the queue and the tasks. The name is
    // compared as it stands, so it must have the normalized form that the records have.
    std::vector<DownloadPtr> records(_pendingDownloads.begin(), _pendingDownloads.end());
    if (auto task = _downloadingTasks.find(fileName); task != _downloadingTasks.end()) {
        std::ranges::copy(task->second.Records, std::back_inserter(records));
    }
    for (const DownloadPtr& record : records) {
        if (record->FileName == fileName) AbortDownload(record);
    }
}

void DownloadManager::AbortAllDownloadTask() {
    for (auto& [name, task] : _downloadingTasks) {
        task.Downloader->Abort();
        std::ranges::move(task.Records, std::back_inserter(_aborted));
    }
    _downloadingTasks.clear();
    std::ranges::move(std::exchange(_pendingDownloads, {}), std::back_inserter(_aborted));
    // Marked right away, so whoever looks at a record before the next frame already sees it
    // finished.
    for (const DownloadPtr& record : _aborted) MarkAborted(*record);
}

OrderedMap<std::string, std::string> DownloadManager::FiterUpdateFiles(
    const OrderedMap<std::string, std::string>& files) {
    // If nothing is missing this stays empty, and a BundleDownloads made from it is complete at
    // once.
    OrderedMap<std::string, std::string> missing;
    for (auto& [name, md5] : files) {
        if (!AssetUtils::HasMd5(name, md5)) missing.Set(name, md5);
    }
    return missing;
}

}  // namespace Ferrunkit::Asset
