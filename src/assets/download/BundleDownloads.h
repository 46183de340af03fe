#pragma once
#include <string>
#include <vector>

#include "assets/download/DownloadInfo.h"
#include "engine/data/OrderedMap.h"

namespace Ferrunkit::Asset {

// Bundles that are wanted together. Each counts as this machine's as soon as it has come, whatever becomes of the
// others and of whoever wanted them.
class BundleDownloads {
public:
    explicit BundleDownloads(const OrderedMap<std::string, std::string>& md5s);  // by their names in the server's list
    explicit BundleDownloads(std::vector<DownloadPtr> downloads) : _downloads(std::move(downloads)) {}  // under way

    bool IsRunning() const;  // until all are there, or one has failed
    bool HasFailed() const;  // or was aborted
    bool HasFailed(DownloadResult why) const;
    float Rate() const;  // the mean of all, 0 to 1
    void Abort() const;  // whoever else wants one of them still gets it

private:
    std::vector<DownloadPtr> _downloads;
};

}  // namespace Ferrunkit::Asset
