#include "engine/data/Archive.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <optional>

#include "engine/data/Text.h"

static constexpr std::string_view Mark = "bundle 1 ";  // then the list's size, a checksum of what follows, and blanks
static constexpr size_t HeadSize = 32;

static uint32_t ChecksumOf(std::string_view bytes) {
    return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::string Archive::Pack(const std::vector<std::pair<std::string, std::string>>& files) {
    std::string list, bytes;
    for (auto& [name, content] : files) {
        list += std::to_string(content.size()) + ' ' + name + '\n';
        bytes += content;
    }
    std::string head = std::string(Mark) + std::to_string(list.size()) + ' ';
    list += bytes;
    head += std::to_string(ChecksumOf(list));
    head.resize(HeadSize - 1, ' ');
    return head + '\n' + list;
}

ArchivePtr Archive::Open(const std::string& path, bool* isDamaged) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return nullptr;
    struct stat about{};
    bool isFile = fstat(file, &about) == 0 && S_ISREG(about.st_mode);
    void* bytes = isFile ? mmap(nullptr, size_t(about.st_size), PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
    close(file);
    if (isDamaged) *isDamaged = isFile && about.st_size == 0;
    if (bytes == MAP_FAILED) return nullptr;
    std::shared_ptr<Archive> archive(new Archive);
    archive->_bytes = {static_cast<const char*>(bytes), size_t(about.st_size)};
    if (archive->ReadList()) return archive;
    if (isDamaged) *isDamaged = true;
    return nullptr;
}

Archive::~Archive() { munmap(const_cast<char*>(_bytes.data()), _bytes.size()); }

bool Archive::ReadList() {
    if (!_bytes.starts_with(Mark) || _bytes.size() < HeadSize) return false;
    std::string_view head = _bytes.substr(Mark.size(), HeadSize - Mark.size()), rest = _bytes.substr(HeadSize);
    std::optional<size_t> size = TakeNumber<size_t>(head);
    if (!size || *size > rest.size()) return false;
    head.remove_prefix(1);
    if (std::optional<size_t> checksum = TakeNumber<size_t>(head)) _checksum = uint32_t(*checksum);
    std::string_view list = rest.substr(0, *size);
    rest.remove_prefix(*size);
    while (!list.empty()) {
        size = TakeNumber<size_t>(list);
        size_t end = list.find('\n');
        if (!size || *size > rest.size() || end == list.npos || end < 2) return false;
        _files.emplace(list.substr(1, end - 1), rest.substr(0, *size));
        list.remove_prefix(end + 1);
        rest.remove_prefix(*size);
    }
    return rest.empty();
}

bool Archive::IsIntact() const {
    bool isIntact = !_checksum || ChecksumOf(_bytes.substr(HeadSize)) == *_checksum;
    madvise(const_cast<char*>(_bytes.data()), _bytes.size(), MADV_DONTNEED);  // most of it isn't wanted again soon
    return isIntact;
}

bool Archive::Read(std::string_view name, std::string& bytes) const {
    auto file = _files.find(name);
    if (file == _files.end()) return false;
    bytes = file->second;
    return true;
}

std::vector<std::string> Archive::Names() const {
    std::vector<std::string> names;
    for (auto& [name, bytes] : _files) names.emplace_back(name);
    std::ranges::sort(names);
    return names;
}
