#pragma once
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

// A content folder of its own, packed by the packer that was built beside the tests.
struct PackedContent {
    std::filesystem::path Folder = std::filesystem::temp_directory_path() / ("packed-" + std::to_string(getpid()));

    ~PackedContent() { std::filesystem::remove_all(Folder); }
    void Write(const std::string& name, const std::string& text) {
        std::filesystem::create_directories((Folder / "source" / name).parent_path());
        std::ofstream(Folder / "source" / name) << text;
    }
    bool Pack() {
        std::filesystem::path packer = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pack";
        std::string command = "'" + packer.string() + "' '" + (Folder / "source").string() + "' '" + Packed() + "'";
        return std::system((command + " > /dev/null 2>&1").c_str()) == 0;
    }
    std::string Packed() const { return (Folder / "packed").string(); }
};
