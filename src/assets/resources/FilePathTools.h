#pragma once
#include <string>
#include <string_view>

// Where bundles lie: on this machine, and on the content server. A bundle is known by its path below the folder for
// downloads, in lower case: "ui/home.ab". Without that folder, in tools and most tests, bundles are taken from where
// the packer has put them.
namespace Ferrunkit::Asset::FilePathTools {

constexpr const char* TargetName = "android";  // what content servers call this kind of build

std::string GetBundleLoadPath(const std::string& bundle);  // whether there is such a file or not; "" for a bad name
bool IsFileExists(const std::string& bundle);

// All addresses of the content server begin with this.
std::string AssetBundleDownloadPath();

std::string NormalizePath(std::string_view path);          // with "/" for every "\"
std::string_view GetDirectoryName(std::string_view path);  // "" when there is no "/"
std::string_view GetFileName(std::string_view path);       // the last part

}  // namespace Ferrunkit::Asset::FilePathTools
