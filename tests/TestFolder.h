#pragma once
#include <stdlib.h>

#include <filesystem>

#include "engine/data/Files.h"

// A folder of the test's own in place of one of the game's, gone with the test.
class TestFolder {
public:
    explicit TestFolder(Folder folder = Folder::Player) : _folder(folder) {
        std::string path = std::filesystem::temp_directory_path() / "hotel-test-XXXXXX";
        Path = mkdtemp(path.data());
        Files::SetFolder(folder, Path);
    }
    TestFolder(const TestFolder&) = delete;
    ~TestFolder() {
        Files::SetFolder(_folder, "");
        std::filesystem::remove_all(Path);
    }

    std::string Path;

private:
    Folder _folder;
};

// Where the sources of the game under test lie: its content is a link to build/content there.
inline std::filesystem::path ProjectFolder() {
    namespace fs = std::filesystem;
    return fs::canonical(fs::read_symlink("/proc/self/exe").parent_path() / "content").parent_path().parent_path();
}
