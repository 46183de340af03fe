#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

class Archive;
using ArchivePtr = std::shared_ptr<const Archive>;

// Many files in one, to be read only: a list of their sizes and names, then their bytes, and before all a checksum. An
// open one stays as it is when another file takes the place of its own.
class Archive {
public:
    // None when there is no such file, or none that can be read; isDamaged tells that it is another file or half of
    // one.
    static ArchivePtr Open(const std::string& path, bool* isDamaged = nullptr);
    static std::string Pack(const std::vector<std::pair<std::string, std::string>>& files);  // names and bytes
    ~Archive();

    bool IsIntact() const;  // reads all of it; an archive of before has no checksum
    bool Has(std::string_view name) const { return _files.count(name) > 0; }
    bool Read(std::string_view name, std::string& bytes) const;
    std::vector<std::string> Names() const;  // in order

private:
    Archive() = default;
    bool ReadList();

    std::string_view _bytes;  // the whole of it, as the system maps it into memory
    std::optional<uint32_t> _checksum;
    std::unordered_map<std::string_view, std::string_view> _files;
};
