/*
 * Works out where bundles lie, takes paths apart, and searches and copies files. The bundle
 * methods use the downloads folder if the platform has one and the packed content otherwise. The
 * path methods work on text alone and look only for forward slashes, so paths with backslashes
 * have to go through NormalizePath first. The three searches share SelectEntries and differ in
 * what they match the pattern against.
 */
#include "assets/resources/FilePathTools.h"

#include <algorithm>
#include <filesystem>
#include <regex>

#include "app/core/DebugUtil.h"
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

// Without a slash, rfind gives npos, and adding 1 wraps it to 0, so the whole path is the name.
// GetDirectoryPath relies on the same wrap to return nothing.
std::string_view FilePathTools::GetFileName(std::string_view path) { return path.substr(path.rfind('/') + 1); }

std::string FilePathTools::NormalizeDirectory(std::string_view path) {
    std::string normal = NormalizePath(path);
    return normal.empty() || normal.ends_with('/') ? normal : normal + '/';
}

std::string_view FilePathTools::GetDirectoryPath(std::string_view path) { return path.substr(0, path.rfind('/') + 1); }

std::string_view FilePathTools::GetFileExtension(std::string_view name) {
    // Keeps the dot: "a.tar.gz" gives ".gz". Without a dot, min turns npos into the length, and
    // the result is empty.
    return name.substr(std::min(name.rfind('.'), name.size()));
}

std::string FilePathTools::ReplaceFirst(std::string text, std::string_view oldValue, std::string_view newValue) {
    // An empty oldValue is found at 0, so newValue is then put in front.
    if (size_t at = text.find(oldValue); at != text.npos) text.replace(at, oldValue.size(), newValue);
    return text;
}

// --- Files and folders ----------------------------------------------------------------------------------------------

namespace FilePathTools {

enum class Sought { FileNames, FolderNames, FolderPaths };

// A bad pattern and a folder that can't be opened both throw kinds of runtime_error, so the caller
// gets a warning in the log and an empty list.
static Entries SelectEntries(Folder folder, const std::string& path, const std::string& pattern, SearchOption depth,
                             Sought sought) try {
    const std::regex wanted(pattern, std::regex::icase);
    const std::filesystem::path top = Files::Path(folder, path);
    Entries found;
    for (std::filesystem::recursive_directory_iterator entry(top), end; entry != end; ++entry) {
        // Keeps the iterator from entering this folder; the folder itself can still be found.
        if (depth == SearchOption::TopDirectoryOnly) entry.disable_recursion_pending();
        if (entry->is_directory() == (sought == Sought::FileNames)) continue;
        // Puts the caller's path back in front of the part below it: a search in "pics" yields
        // "pics/a/b.png", not a full path of the machine.
        std::string whole = NormalizeDirectory(path) + entry->path().lexically_relative(top).generic_string();
        std::string tested(sought == Sought::FolderPaths ? std::string_view(whole) : GetFileName(whole));
        // The pattern may match anywhere in the text, so it needs ^ and $ to cover the whole of
        // it.
        if (std::regex_search(tested, wanted)) found.push_back(whole);
    }
    // The iterator promises no order; sorting makes the result the same each time.
    std::ranges::sort(found);
    return found;
} catch (const std::runtime_error& fault) {
    DebugUtil::LogWarning("Get files failed from : {0}\n{1}", path, fault.what());
    return {};
}

Entries GetFiles(Folder folder, const std::string& path, const std::string& pattern, SearchOption depth) {
    return SelectEntries(folder, path, pattern, depth, Sought::FileNames);
}

Entries GetDirectories(Folder folder, const std::string& path, const std::string& pattern, SearchOption depth) {
    return SelectEntries(folder, path, pattern, depth, Sought::FolderNames);
}

Entries GetDirectoriesEx(Folder folder, const std::string& path, const std::string& pathPattern, SearchOption depth) {
    return SelectEntries(folder, path, pathPattern, depth, Sought::FolderPaths);
}

bool CopyFile(Folder folder, const std::string& from, const std::string& to) {
    std::string bytes;
    return Files::Read(folder, from, bytes) == FileResult::Done && Files::Write(folder, to, bytes) == FileResult::Done;
}

bool CopyDirectory(Folder folder, const std::string& from, const std::string& to) {
    // Stops at the first file that fails, and those already copied stay. From "a" to "b",
    // "a/x/a/y" becomes "b/x/a/y", as only the first match is replaced.
    return std::ranges::all_of(Files::List(folder, from), [&](const std::string& file) {
        return CopyFile(folder, file, ReplaceFirst(file, NormalizeDirectory(from), NormalizeDirectory(to)));
    });
}

}  // namespace FilePathTools

}  // namespace Ferrunkit::Asset
