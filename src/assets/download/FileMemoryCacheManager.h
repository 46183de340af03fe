#pragma once
#include <memory>
#include <string>

#include "engine/core/Singleton.h"
#include "engine/data/OrderedMap.h"

namespace Ferrunkit {

using FileBytes = std::shared_ptr<const std::string>;

// Keeps files that were in use lately, up to 50 MB of them. The one that nobody has asked for the longest goes first.
class FileMemoryCacheManager : public Singleton<FileMemoryCacheManager> {
public:
    static constexpr size_t MaxMemoryCacheSize = 50 << 20, MaxSingleFileMemoryCacheSize = 5 << 20;

    void AddDataToMemoryCache(const std::string& key, FileBytes data);  // unless it is too large
    FileBytes GetDataFromMemoryCache(const std::string& key);           // none when it isn't there
    void ClearMemoryCache();
    size_t CurrentMemoryCacheSize() const { return _size; }

private:
    OrderedMap<std::string, FileBytes> _files;  // the one used last at the end
    size_t _size = 0;
};

}  // namespace Ferrunkit
