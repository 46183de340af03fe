#include "assets/resources/FilePathTools.h"

#include <algorithm>

#include "assets/download/ContentServer.h"
#include "engine/content/Content.h"
#include "engine/data/Files.h"

namespace Ferrunkit::Asset {

std::string FilePathTools::GetBundleLoadPath(const std::string& bundle) {
    return Files::HasFolder(Folder::Downloads) ? Files::Path(Folder::Downloads, bundle)
                                               : Files::Path(Folder::Content, Content::PackedBundle(bundle));
}

bool FilePathTools::IsFileExists(const std::string& bundle) {
    return Files::HasFolder(Folder::Downloads) ? Files::Has(Folder::Downloads, bundle)
                                               : !Content::PackedBundle(bundle).empty();
}

std::string FilePathTools::AssetBundleDownloadPath() { return ContentServer::Address() + TargetName; }

std::string FilePathTools::NormalizePath(std::string_view path) {
    std::string normal(path);
    std::ranges::replace(normal, '\\', '/');
    return normal;
}

std::string_view FilePathTools::GetDirectoryName(std::string_view path) {
    size_t slash = path.rfind('/');
    return slash == path.npos ? "" : path.substr(0, slash);
}

std::string_view FilePathTools::GetFileName(std::string_view path) { return path.substr(path.rfind('/') + 1); }

}  // namespace Ferrunkit::Asset
