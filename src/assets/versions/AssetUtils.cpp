/*
 * Computes a downloaded bundle's digest from its file on disk. A missing or unreadable file gives
 * "", which the comparison rejects first, so an empty expected digest can't match it.
 */
#include "assets/versions/AssetUtils.h"

#include <fstream>
#include "engine/data/Codec.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"

namespace Ferrunkit::Asset {

std::string AssetUtils::BuildFileMd5(const std::string& bundle) {
    if (!Files::Has(Folder::Downloads, bundle)) return "";
    std::ifstream file(Files::Path(Folder::Downloads, bundle), std::ios::binary);
    return file ? Codec::Hex(Codec::Md5(file)) : "";
}

bool AssetUtils::HasMd5(const std::string& bundle, std::string_view md5) {
    std::string own = BuildFileMd5(bundle);
    return !own.empty() && own == Trim(md5);
}

}  // namespace Ferrunkit::Asset
