/*
 * Queues a group of bundles at DownloadManager, keeps their shared records and answers questions
 * about the group by looking through them.
 */
#include "assets/download/BundleDownloads.h"

#include <algorithm>

#include "assets/download/DownloadManager.h"
#include "assets/versions/VersionManager.h"

namespace Ferrunkit::Asset {

// A free function, so it doesn't depend on the BundleDownloads object, which may be gone when the
// bundle comes.
static void RecordBundle(const DownloadInfo& info) {
    if (info.Result == DownloadResult::Success) VersionManager::Instance().RefreshRemoteToLocal({info.FileName});
}

BundleDownloads::BundleDownloads(const OrderedMap<std::string, std::string>& md5s) {
    for (auto& [name, md5] : md5s) {
        _downloads.push_back(DownloadManager::Instance().DownloadInSeconds(name, md5, &RecordBundle));
    }
}

bool BundleDownloads::IsRunning() const {
    // One failure ends this at once, even while others still load. An empty group isn't running.
    return !HasFailed() && !std::ranges::all_of(_downloads, &DownloadInfo::IsFinished);
}

bool BundleDownloads::HasFailed() const {
    // Result alone isn't enough: a failed attempt sets it too, while the record waits for its next
    // try.
    return std::ranges::any_of(_downloads,
                               [](auto& one) { return one->IsFinished && one->Result != DownloadResult::Success; });
}

bool BundleDownloads::HasFailed(DownloadResult why) const {
    return std::ranges::any_of(_downloads, [=](auto& one) { return one->IsFinished && one->Result == why; });
}

void BundleDownloads::Abort() const {
    if (!DownloadManager::HasInstance()) return;
    for (const DownloadPtr& one : _downloads) DownloadManager::Instance().AbortDownload(one);
}

float BundleDownloads::Rate() const {
    float sum = 0;
    for (const DownloadPtr& one : _downloads) sum += one->CurrProgress;
    // Progress of 1, 0.5 and 0 gives 0.5; an empty group counts as complete.
    return _downloads.empty() ? 1 : sum / float(_downloads.size());
}

}  // namespace Ferrunkit::Asset
