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

    bool IsRunning() const;  // until all are there, or one has failed
    bool HasFailed() const;  // or was aborted
    float Rate() const;      // the mean of all, 0 to 1

private:
    std::vector<DownloadPtr> _downloads;
};

}  // namespace Ferrunkit::Asset
