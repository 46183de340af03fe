#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class Folder { Player, Content, Downloads };

enum class FileResult { Done, Refused, Missing, DiskFull, Failed };

// All the files that the game touches. They lie below known folders: a name that leads out of its folder ("..", a
// leading slash) is refused, so names from a server can be used as they come.
class Files {
public:
    static void SetFolder(Folder folder, const std::string& path);  // "" takes it away
    static bool HasFolder(Folder folder);

    // The whole path, for libraries that open files themselves; "" for a refused name.
    static std::string Path(Folder folder, std::string_view name);

    static FileResult Read(Folder folder, std::string_view name, std::string& bytes);
    // The file holds either the old bytes or the new ones, whatever happens. Missing folders are made.
    static FileResult Write(Folder folder, std::string_view name, std::string_view bytes);
    static FileResult Append(Folder folder, std::string_view name, std::string_view bytes);
    static FileResult Move(Folder from, std::string_view name, Folder to, std::string_view newName);
    // The same file under a second name, for files that are replaced but never changed. A copy where the disks differ.
    static FileResult Link(Folder from, std::string_view name, Folder to, std::string_view newName);
    static FileResult Remove(Folder folder, std::string_view name);  // a file, or a folder with all that is in it
    static void RemoveAll(Folder folder);

    static bool Has(Folder folder, std::string_view name) { return Size(folder, name) >= 0; }
    static int64_t Size(Folder folder, std::string_view name);  // -1 when there is no such file

    // The names of all files below, folders in front, in order: they can be given to the functions above.
    static std::vector<std::string> List(Folder folder, std::string_view below = "");
};
