/*
 * Tests two ways in which the game finds extra assets on a server. Decorations go the whole way: a
 * test server offers a list of names and the files, the manager fetches them through the download
 * subsystem, and the callbacks tell what arrived. For the bundles of rooms and cooking games only
 * the records are built and their dependencies, addresses and checksums compared, without a
 * download.
 */
#include "TestEngine.h"
#include "TestFolder.h"
#include "app/platform/Settings.h"
#include "assets/TestContentServer.h"
#include "assets/download/CustomDownloadSubsystem.h"
#include "engine/data/Archive.h"
#include "engine/data/Codec.h"
#include "services/unused/NewDecoAssetManager.h"
#include "services/unused/ResFamilies.h"

using namespace Ferrunkit::Asset;

TEST_CASE("decorations that the server names are fetched when they are first wanted") {
    TestEngine engine;
    TestFolder downloads(Folder::Downloads);
    TestContentServer server;
    CustomDownloadSubsystem subsystem;
    Log::SetSink([](LogLevel, std::string_view) {});
    ConfigurationController::Instance().ResServerUrlBeta = server.Address;
    subsystem.ToGlobal();
    // Puts a file on the server together with the checksum that belongs to it, under the same name
    // with .txt in place of the ending.
    auto put = [&](const std::string& path, const std::string& bytes) {
        server.Files["/android/DynRes/" + path] = bytes;
        server.Files["/android/DynRes/" + path.substr(0, path.rfind('.')) + ".txt"] =
            Codec::Hex(Codec::Md5(bytes)) + "\n";
    };
    put("pathfile.json", R"({"Swan": {"BatchName": "lake", "path": "ui/remotedyn/swan.ab"}, "None": null,
                             "Photo": {"path": "ui/remotedyn/photo.png"}, "Gone": {"path": "ui/remotedyn/gone.ab"}})");
    put("ui/remotedyn/swan.ab", Archive::Pack({{"swan.xml", "<Swan><Neck/></Swan>"}}));
    put("ui/remotedyn/photo.png", Pixels{2, 1, std::vector<uint8_t>(8, 255)}.EncodePng());

    NewDecoAssetManager decorations;
    decorations.Init();
    // The subsystem has to be updated by hand, so this does it with each frame before it looks at
    // the condition.
    auto waitUntil = [&](const std::function<bool()>& holds) {
        return engine.WaitUntil([&] {
            static_cast<Framework::SubSystem&>(subsystem).Update(0);
            return holds();
        });
    };
    // Stays -1 until the answer comes, which then makes it 0 or 1.
    int named = -1;
    decorations.DownPathFile([&](bool isThere) { named = isThere; });
    CHECK(waitUntil([&] { return named == 1; }));

    std::string heard;
    auto hear = [&](ResObject* object) {
        heard += !object ? "none " : object->GetInstance() ? object->GetInstance()->Name + ' ' : "picture ";
    };
    // The list has a null for this name, so the callback gets nothing at once and no handle is
    // returned.
    CHECK_FALSE(decorations.Load("none", hear));
    CHECK(std::exchange(heard, "") == "none ");
    // Names are found whatever their case. The second handle is let go before its file arrives, so
    // its callback must stay silent: swan is heard once, not twice.
    auto gone = decorations.Load("gone", hear), dropped = decorations.Load("SWAN", hear);
    dropped = nullptr;
    auto swan = decorations.Load("swan", hear);
    CHECK(waitUntil([&] { return heard == "Swan "; }));
    auto photo = decorations.Load("photo", hear);
    CHECK(waitUntil([&] { return heard == "Swan picture "; }));
    // Empties the server's list of requests, so that the check below sees only what came after.
    server.Seen();
    auto another = decorations.Load("swan", hear);
    CHECK(heard == "Swan picture Swan ");
    CHECK(server.Seen() == "");

    // What is used stays; of the rest what was used last.
    Ref<Node> node = swan->GetInstance();
    swan = nullptr;
    photo = nullptr;
    // The node goes only with the next frame, after the last handle to it was dropped.
    engine.Frames(1);
    CHECK_FALSE(node);
    decorations.CleanUnusedAsset(0);
    heard = "";
    swan = decorations.Load("swan", hear);
    // No frame has passed since Load, so the answer must have come within the call itself.
    CHECK(heard == "Swan ");
    photo = decorations.Load("photo", hear);  // its file is still there
    CHECK(heard == "Swan picture ");
    CHECK(server.Seen() == "");
    // A second Init starts afresh, and the fetched photo is gone from the disk afterwards.
    decorations.Init();
    CHECK_FALSE(Files::Has(Folder::Downloads, "ui/remotedyn/photo.png"));
}

TEST_CASE("bundles of families with servers of their own are listed like others") {
    TestEngine engine;
    Log::SetSink([](LogLevel, std::string_view) {});
    auto& rooms = HomeRoomConfigController::Instance();
    rooms.ResVersionCode = 7;
    rooms.Res_Server_URL_Release = "http://rooms/";
    rooms.Res_Server_URL_Beta = "http://Beta/";
    const RoomFolderInfo folder{"Home/Room12", true};
    // Each child is paired with the bundles that it must list, in this order and each followed by
    // a space.
    struct {
        const char* child;
        std::string needs;
    } cases[] = {{"2DRes", ""}, {"Item", "dummymaterial.ab "}, {"ROOM", "dummymaterial.ab home/room12/item.ab "}};
    for (auto& [child, needs] : cases) {
        ResFakeInfo info = rooms.MakeInfo(folder, child);
        std::string found;
        for (auto& bundle : info.DependenciesBundleNames) found += bundle + ' ';
        CHECK(found == needs);
        // The local path keeps its case, while the look-up and the addresses below use small
        // letters.
        CHECK(info.LocalABPath == std::string("Home/Room12/") + child + ".ab");
        rooms.FakeVersionInfos.push_back(Row(info));
    }
    auto room = rooms.GetRoomResInfoByABPath("home/room12/room.ab");
    REQUIRE(room);
    // The address is made of the server, the platform, the version code 7 and the path.
    CHECK(rooms.GetDownLoadUrl(*room) == "http://Beta/android/7/home/room12/room.ab");
    ConfigurationController::Instance().Version = VersionStatus::RELEASE;
    CHECK(rooms.GetDownLoadUrl(*room) == "http://rooms/android/7/home/room12/room.ab");
    // The initial download still goes to the beta server although the game is now a release.
    CHECK(rooms.GetDownLoadUrlForInitial(*room) == "http://Beta/android/7/home/room12/room.ab");
    // Both entries name the same target, but only the second has the version code 7 of these
    // rooms, so its checksum is taken.
    rooms.RefreshMd5({{"old", {.targetPath = "7/home/room12/room.ab", .md5 = "1", .versionCode = 6}},
                      {"new", {.targetPath = "7/home/room12/room.ab", .md5 = "2", .versionCode = 7}}},
                     false);
    CHECK(room->GetPlatformMd5() == "2");
    CHECK(rooms.FakeVersionInfos[0]->Md5 == "");
    // The target is built from the second of the two paths.
    CHECK(CookingGameConfigController::Instance().MakeInfo(true, "Cook/1", "Far/2").TargetPath == "0/Far/2.ab");
}
