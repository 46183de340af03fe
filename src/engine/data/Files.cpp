/*
 * Reads, writes and rearranges files that are named relative to one of the set folders. A name
 * becomes a whole path through Path, which gives an empty text for a refused name or an unset
 * folder, and the calls stop there. Write and Link fill a neighbouring name that ends in
 * Unfinished and then rename it into place, so a reader meets the old file or the new one. The
 * folder paths are the only state the calls share, so SetFolder has to come first.
 */
#include "engine/data/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

namespace {

// List passes over names with this ending, so a file that should be found must not carry it.
const char* const Unfinished = "~new";  // ends the name of a file that is being written

// The value of Folder is the index, so a new value needs a longer array. An empty path means that
// the folder isn't set.
struct Folders : Singleton<Folders> {
    std::string Paths[3];
};

// A spent quota counts as a full disk. ENOTDIR, where a file stands in the place of a folder,
// counts as Missing.
FileResult ResultOf(int error) {
    if (error == 0) return FileResult::Done;
    if (error == ENOSPC || error == EDQUOT) return FileResult::DiskFull;
    return error == ENOENT || error == ENOTDIR ? FileResult::Missing : FileResult::Failed;
}

FileResult ResultOf(const std::error_code& error) { return ResultOf(error.value()); }

// Checks the parts between slashes one by one: "a/../b" is refused, "a..b" passes. A zero byte is
// refused because the system calls would take the name to end there.
bool IsSafe(std::string_view name) {
    if (name.empty() || name.front() == '/' || name.find('\0') != std::string_view::npos) return false;
    for (size_t start = 0; start <= name.size();) {
        size_t end = std::min(name.find('/', start), name.size());
        std::string_view part = name.substr(start, end - start);
        if (part == ".." || part == ".") return false;
        // The last part ends at size(), which puts start one beyond it and ends the loop.
        start = end + 1;
    }
    return true;
}

void MakeFolderOf(const std::string& path) {
    std::error_code error;  // what went wrong shows when the file is opened
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
}

// An open file that closes itself.
class File {
public:
    // A failed open leaves a negative number here and the reason in errno, which callers must read
    // before another call changes it. The mode counts only when the file is created.
    File(const std::string& path, int flags) : _file(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    File(const File&) = delete;
    ~File() {
        if (_file >= 0) close(_file);
    }
    operator int() const { return _file; }

    // Gives 0 or the errno. write may take only a part, so the rest is offered again, and a call
    // broken off by a signal is repeated.
    int WriteAll(std::string_view bytes) {
        while (!bytes.empty()) {
            ssize_t written = write(_file, bytes.data(), bytes.size());
            if (written >= 0) {
                bytes.remove_prefix(written);
            } else if (errno != EINTR) {
                return errno;
            }
        }
        return 0;
    }

private:
    int _file;
};

}  // namespace

void Files::SetFolder(Folder folder, const std::string& path) {
    Folders::Instance().Paths[static_cast<int>(folder)] = path;
}

bool Files::HasFolder(Folder folder) { return !Folders::Instance().Paths[static_cast<int>(folder)].empty(); }

std::string Files::Path(Folder folder, std::string_view name) {
    if (!IsSafe(name) || !HasFolder(folder)) return "";
    return Folders::Instance().Paths[static_cast<int>(folder)] + '/' + std::string(name);
}

FileResult Files::Read(Folder folder, std::string_view name, std::string& bytes) {
    bytes.clear();
    std::string path = Path(folder, name);
    if (path.empty()) return FileResult::Refused;
    File file(path, O_RDONLY);
    struct stat about{};
    if (file < 0 || fstat(file, &about) != 0) return ResultOf(errno);
    // A folder can be opened for reading too, so it is sorted out here.
    if (!S_ISREG(about.st_mode)) return FileResult::Missing;
    bytes.resize(about.st_size);
    size_t size = 0;
    while (size < bytes.size()) {
        ssize_t got = read(file, bytes.data() + size, bytes.size() - size);
        // The file got shorter since fstat. What was read is kept, and the resize below cuts off
        // the rest.
        if (got == 0) break;
        if (got > 0) {
            size += got;
        } else if (errno != EINTR) {
            bytes.clear();
            return ResultOf(errno);
        }
    }
    bytes.resize(size);
    return FileResult::Done;
}

FileResult Files::Write(Folder folder, std::string_view name, std::string_view bytes) {
    std::string path = Path(folder, name);
    if (path.empty()) return FileResult::Refused;
    MakeFolderOf(path);
    // Next to the target, so that rename stays on one disk and can swap the old file for the new
    // in a single step.
    std::string unfinished = path + Unfinished;
    int error = 0;
    {
        File file(unfinished, O_WRONLY | O_CREAT | O_TRUNC);
        if (file < 0) return ResultOf(errno);
        error = file.WriteAll(bytes);
        // The bytes must reach the disk before the rename, or a loss of power could leave the
        // final name on a partial file.
        if (!error && fsync(file) != 0) error = errno;
    }
    if (!error && rename(unfinished.c_str(), path.c_str()) != 0) error = errno;
    if (error) {
        unlink(unfinished.c_str());
        return ResultOf(error);
    }
    File parent(std::filesystem::path(path).parent_path(), O_RDONLY | O_DIRECTORY);
    fsync(parent);  // the new name too outlives a loss of power
    return FileResult::Done;
}

FileResult Files::Append(Folder folder, std::string_view name, std::string_view bytes) {
    std::string path = Path(folder, name);
    if (path.empty()) return FileResult::Refused;
    MakeFolderOf(path);
    File file(path, O_WRONLY | O_CREAT | O_APPEND);
    if (file < 0) return ResultOf(errno);
    // O_APPEND finds the end by itself; the size is for cutting back. If 30 of 50 bytes fit behind
    // 100, the file returns to 100 and the result is DiskFull.
    off_t size = lseek(file, 0, SEEK_END);
    int error = file.WriteAll(bytes);
    if (error && ftruncate(file, size) != 0) Log::Warning("A part of what didn't fit stays in " + path + ".");
    return ResultOf(error);
}

FileResult Files::Move(Folder from, std::string_view name, Folder to, std::string_view newName) {
    std::string path = Path(from, name);
    std::string newPath = Path(to, newName);
    if (path.empty() || newPath.empty()) return FileResult::Refused;
    MakeFolderOf(newPath);
    if (rename(path.c_str(), newPath.c_str()) == 0) return FileResult::Done;
    if (errno != EXDEV) return ResultOf(errno);
    std::string bytes;  // the folders lie on different disks
    FileResult result = Read(from, name, bytes);
    if (result == FileResult::Done) result = Write(to, newName, bytes);
    // The source goes last, so a failed read or write leaves it in place.
    return result == FileResult::Done ? Remove(from, name) : result;
}

FileResult Files::Link(Folder from, std::string_view name, Folder to, std::string_view newName) {
    std::string path = Path(from, name);
    std::string newPath = Path(to, newName);
    if (path.empty() || newPath.empty()) return FileResult::Refused;
    MakeFolderOf(newPath);
    // link fails where the name exists, so it can't replace the target itself. A leftover of an
    // earlier try would block it as well and is removed first.
    std::string unfinished = newPath + Unfinished;
    unlink(unfinished.c_str());
    std::error_code error;
    // Whatever stopped link, a copy is tried and its error counts, so a missing source shows here.
    if (link(path.c_str(), unfinished.c_str()) != 0) std::filesystem::copy_file(path, unfinished, error);
    if (!error && rename(unfinished.c_str(), newPath.c_str()) != 0) error = {errno, std::generic_category()};
    unlink(unfinished.c_str());  // still there after a failure, or when both names were the same file already
    return ResultOf(error);
}

FileResult Files::Remove(Folder folder, std::string_view name) {
    std::string path = Path(folder, name);
    if (path.empty()) return FileResult::Refused;
    std::error_code error;
    auto count = std::filesystem::remove_all(path, error);
    // remove_all reports no error when nothing is there, only a count of 0.
    return !error && count == 0 ? FileResult::Missing : ResultOf(error);
}

void Files::RemoveAll(Folder folder) {
    // For "a/b" and "a/c" the first Remove takes the whole folder "a"; the second finds it
    // Missing, which is ignored.
    for (const std::string& file : List(folder)) Remove(folder, file.substr(0, file.find('/')));
}

int64_t Files::Size(Folder folder, std::string_view name) {
    std::error_code error;
    std::string path = Path(folder, name);
    // Folders give -1 as well, so Has is true for files alone.
    if (path.empty() || !std::filesystem::is_regular_file(path, error)) return -1;
    auto size = std::filesystem::file_size(path, error);
    return error ? -1 : static_cast<int64_t>(size);
}

std::vector<std::string> Files::List(Folder folder, std::string_view below) {
    std::vector<std::string> names;
    const std::string& root = Folders::Instance().Paths[static_cast<int>(folder)];
    std::string path = below.empty() ? root : Path(folder, below);
    if (path.empty()) return names;
    std::error_code error;
    std::filesystem::recursive_directory_iterator end;
    // A folder that can't be opened gives an empty list; an error on the way ends the walk with
    // the names found so far.
    for (std::filesystem::recursive_directory_iterator entry(path, error); !error && entry != end;) {
        std::error_code ignored;
        // Relative to the folder, not to `below`, so that the names fit the other functions.
        std::string name = entry->path().lexically_relative(root).string();
        if (entry->is_regular_file(ignored) && !name.ends_with(Unfinished)) names.push_back(name);
        entry.increment(error);
    }
    std::sort(names.begin(), names.end());
    return names;
}
