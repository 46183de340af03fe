#pragma once
#include <string>
#include <string_view>
#include <vector>

enum class Folder;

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
std::string NormalizeDirectory(std::string_view path);     // and with a "/" at its end, unless it is empty
std::string_view GetDirectoryPath(std::string_view path);  // up to the last "/", and with it
std::string_view GetFileExtension(std::string_view name);  // from the last point on; "" without one
std::string ReplaceFirst(std::string text, std::string_view oldValue, std::string_view newValue);

// What lies in a folder and has a name in which a regular expression is found, in whatever case; in order. Nothing,
// and a warning, when the folder or the expression is bad.
enum class SearchOption { TopDirectoryOnly, AllDirectories };
using Entries = std::vector<std::string>;  // as Files takes them
Entries GetFiles(Folder folder, const std::string& path, const std::string& pattern, SearchOption depth = {});
Entries GetDirectories(Folder folder, const std::string& path, const std::string& pattern, SearchOption depth = {});
Entries GetDirectoriesEx(Folder folder, const std::string& path, const std::string& pathPattern,
                         SearchOption depth = {});

// Over what is there; missing folders are made. False when something couldn't be copied.
bool CopyFile(Folder folder, const std::string& from, const std::string& to);
bool CopyDirectory(Folder folder, const std::string& from, const std::string& to);

}  // namespace Ferrunkit::Asset::FilePathTools
