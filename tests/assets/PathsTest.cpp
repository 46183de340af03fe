/*
 * Checks the paths that are made from ids, and the search and copying of files. The first case
 * reads the game's tables and so needs a TestGame. The second writes a small tree into its own
 * folder and compares sorted results, whose paths are relative to that folder.
 */
#include "TestEngine.h"
#include "TestFolder.h"
#include "TestGame.h"
#include "assets/resources/FilePathTools.h"
#include "assets/resources/PathManager.h"
#include "config/unused/HomePaths.h"
#include "engine/data/Files.h"

TEST_CASE("paths of resources are put together from ids and the home's table") {
    TestGame game;
    CHECK(PathManager::MapAudioPath(5) == "Audios/BGM/bgm_map5");
    CHECK(PathManager::AudioPath("Sounds/", "bell") == "Audios/Sounds/bell");
    CHECK(PathManager::GetItem2DRes(1001, "sofa") == "RoomRes/Textures/Icons/Icon1001/sofa");
    // The id isn't in this path, unlike in that of the icon.
    CHECK(PathManager::GetRoomAnimationRes(1001, "door") == "RoomRes/Animations/door");
}

TEST_CASE("files and folders are searched by patterns, and copied with all that is in them") {
    using namespace Ferrunkit::Asset::FilePathTools;
    TestEngine engine;
    Log::SetSink([](LogLevel, std::string_view) {});
    TestFolder downloads{Folder::Downloads};
    constexpr Folder in = Folder::Downloads;
    constexpr SearchOption deep = SearchOption::AllDirectories;
    for (const char* file : {"ui/a.ab", "ui/b.txt", "ui/Map1/c.AB", "ui/Map1/old/d.ab"}) Files::Write(in, file, file);

    CHECK(GetFiles(in, "ui", R"(\.ab$)") == Entries{"ui/a.ab"});
    // Case doesn't matter to the pattern, so c.AB is found, but it does to the order: "Map1" comes
    // before "a.ab".
    CHECK(GetFiles(in, "ui/", R"(\.ab$)", deep) == Entries{"ui/Map1/c.AB", "ui/Map1/old/d.ab", "ui/a.ab"});
    CHECK(GetDirectories(in, "ui", "map", deep) == Entries{"ui/Map1"});
    // This one looks at the whole path, so "old" is found because of the Map1 above it.
    CHECK(GetDirectoriesEx(in, "ui", "map", deep) == Entries{"ui/Map1", "ui/Map1/old"});
    for (const char* folder : {"none", ".."}) CHECK(GetFiles(in, folder, "").empty());
    // A pattern that can't be read finds nothing and doesn't throw.
    CHECK(GetFiles(in, "ui", "(").empty());

    CHECK(CopyDirectory(in, "ui/Map1", "ui/Map2"));
    CHECK(Files::List(in, "ui/Map2") == Entries{"ui/Map2/c.AB", "ui/Map2/old/d.ab"});
    CHECK_FALSE(CopyFile(in, "ui/a.ab", "../a.ab"));
}
