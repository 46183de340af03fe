#include "assets/versions/AssetUtils.h"

#include "engine/data/Codec.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"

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

}  // namespace Ferrunkit::Asset
