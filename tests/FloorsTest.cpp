#include <doctest/doctest.h>

#include <fstream>
#include <map>

#include "TestFolder.h"

namespace {

// The folders of src, from the cellar up. Those of one floor may know each other.
const std::map<std::string, int> s_floors = {{"engine", 0},  {"app", 1},    {"save", 2},  {"net", 3},
                                             {"assets", 4},  {"config", 5}, {"ui", 6},    {"player", 7},
                                             {"level", 8},   {"meta", 9},   {"guide", 9}, {"services", 9},
                                             {"events", 10}, {"start", 11}, {"debug", 11}};

// What is wrong with a file that includes another, both named from src on; "" when nothing is.
std::string FaultOfInclude(const std::filesystem::path& file, const std::filesystem::path& included) {
    std::string from = *file.begin(), to = *included.begin();
    if (!s_floors.contains(from)) return file.has_parent_path() ? "its folder is no floor" : "";
    if (!s_floors.contains(to)) return "";  // generated messages
    if (s_floors.at(to) > s_floors.at(from)) return "runs up";
    if (from != "events" || to != "events") return "";
    std::string event = *++file.begin(), other = *++included.begin();
    return other == event || other == "common" ? "" : "runs into another event";
}

}  // namespace

TEST_CASE("an include may run down, along a floor, and from an event to what events share") {
    struct {
        const char *File, *Included, *Fault;
    } cases[] = {{"ui/a/A.cpp", "save/Save.h", ""},
                 {"meta/A.cpp", "guide/world/B.h", ""},
                 {"level/A.cpp", "meta/rooms/B.h", "runs up"},
                 {"events/garden/A.cpp", "events/common/B.h", ""},
                 {"save/A.cpp", "net/B.h", "runs up"},
                 {"level/A.cpp", "events/common/B.h", "runs up"},
                 {"events/garden/A.cpp", "events/race/B.h", "runs into another event"},
                 {"events/common/A.cpp", "events/race/B.h", "runs into another event"},
                 {"attic/A.cpp", "save/Save.h", "its folder is no floor"}};
    for (auto& one : cases) CHECK(FaultOfInclude(one.File, one.Included) == one.Fault);
}

TEST_CASE("each folder of the sources includes only what stands below it") {
    const std::string opening = "#include \"";
    std::filesystem::path sources = ProjectFolder() / "src";
    int includes = 0;
    for (auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        std::filesystem::path file = entry.path().lexically_relative(sources);
        std::ifstream text(entry.path());
        for (std::string line; entry.is_regular_file() && std::getline(text, line);) {
            if (!line.starts_with(opening)) continue;
            ++includes;
            std::string included = line.substr(opening.size(), line.find('"', opening.size()) - opening.size());
            std::string fault = FaultOfInclude(file, included);
            if (!fault.empty()) FAIL_CHECK(file.string() << " includes " << included << ": " << fault);
        }
    }
    CHECK(includes > 1000);
}
