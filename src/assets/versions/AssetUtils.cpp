#include "assets/versions/AssetUtils.h"

#include "engine/data/Codec.h"
#include "engine/data/Files.h"

namespace Ferrunkit::Asset {

std::string AssetUtils::BuildFileMd5(const std::string& bundle) {
    std::string bytes;
    if (Files::Read(Folder::Downloads, bundle, bytes) != FileResult::Done) return "";
    return Codec::Hex(Codec::Md5(bytes));
}

bool AssetUtils::HasMd5(const std::string& bundle, std::string_view md5) {
    std::string own = BuildFileMd5(bundle);
    return !own.empty() && own == Trim(md5);
}

std::string_view AssetUtils::Trim(std::string_view text) {
    constexpr const char* blanks = " \t\r\n";
    size_t start = text.find_first_not_of(blanks);
    return start == text.npos ? "" : text.substr(start, text.find_last_not_of(blanks) + 1 - start);
}

}  // namespace Ferrunkit::Asset
