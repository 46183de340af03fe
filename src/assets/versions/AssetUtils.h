#pragma once
#include <string>

namespace Ferrunkit::Asset::AssetUtils {

// The digest of a bundle's file in 32 lower-case digits, as the lists of versions have it; "" when there is no file.
std::string BuildFileMd5(const std::string& bundle);
// Whether that is the file's digest.
bool HasMd5(const std::string& bundle, std::string_view md5);

}  // namespace Ferrunkit::Asset::AssetUtils
