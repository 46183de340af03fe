/*
 * Checks which files a world, hotel, room or colour lacks and how they are fetched, with the
 * engine and the content services but without the whole game. LevelResVisiter compares the local
 * list of versions with the remote one and answers in three ways: no list for what the settings
 * don't know, an empty list when nothing is lacking, or the files. Such lists go to DownloadUtils,
 * the download window or a background downloader, after which the same questions must get new
 * answers. ContentGame prepares storage, services, versions and tables in that order, because each
 * step uses the ones before.
 */
#include "GameWindows.h"
#include "TestFolder.h"
#include "TestTexts.h"
#include "assets/download/DownloadRecorder.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/AssetConfigController.h"
#include "assets/versions/GroupEnum.h"
#include "assets/versions/VersionManager.h"
#include "config/home_tables/DataVisiter.h"
#include "config/home_tables/TableManager.h"
#include "config/world/WorldConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "save/StorageManager.h"
#include "save/records/StorageHome.h"
#include "services/content/ContentUpdates.h"
#include "services/content/LevelResVisiter.h"
#include "services/content/NetworkSubSystem.h"
#include "services/content/QzRestaurantDownloadController.h"
#include "services/unused/ResDownloaders.h"

using namespace Ferrunkit::Asset;
using namespace Gameplay::SubSystems;

namespace {
// A game that has what came with it, and can have the rest from the content server that it brings along.
struct ContentGame : TestEngine {
    // Declared before the services, so it is destroyed after them and the folder outlasts whatever
    // still uses it.
    TestFolder Downloads{Folder::Downloads};
    TestTexts Texts;
    DataVisiter Tables;
    LevelResVisiter Resources;
    Gameplay::DownloadRecorder Times;
    Gameplay::NetworkSubSystem Network;
    VersionManager& Versions = VersionManager::Instance();

    ContentGame() {
        // Drops the log's messages, as some tests fail downloads on purpose.
        Log::SetSink([](LogLevel, std::string_view) {});
        StorageManager::Instance().Init({StorageRoot::Of<StorageHome>()});
        // Makes these objects the ones that other code gets from Instance(), so it has to happen
        // before anything asks for them.
        Tables.ToGlobal();
        Resources.ToGlobal();
        Times.ToGlobal();
        Network.ToGlobal();
        TableManager::Instance().InitLocation("configs/home");
        // A routine that needs frames to get on. It must be finished before the versions are
        // compared and content is fetched.
        auto patch = Routines::Start(Versions.PatchVersionAfterOverLayInstall());
        REQUIRE(RunUntil([&] { return !patch.Running(); }));
        // Brings the tables up to date before the world's settings are read from them below.
        BringUpToDate(SceneType::Login);
        Tamberlo::ConfigHub::World::WorldConfigManager::Instance().InitConfig();
        WorldConfigModel::Instance().Init();
    }
    void BringUpToDate(SceneType scene) { Finish(ContentUpdates::Instance().BringUpToDate(scene)); }
    // Drives frames until the progress is Ready. A download that gets stuck or fails shows up as a
    // failed check here.
    void Finish(const std::shared_ptr<const ContentUpdates::Progress>& progress) {
        CHECK(RunUntil([&] { return progress->State == ContentUpdates::Progress::Ready; }));
    }
    // Tells "none", for no list, from an empty text, for a list without files. Each name is
    // followed by a space, which is why the expected texts end with one.
    static std::string Names(const std::optional<LevelResVisiter::FileList>& files) {
        if (!files) return "none";
        std::string names;
        for (auto& file : *files) names += file.Key + ' ';
        return names;
    }
};
}  // namespace

TEST_CASE("what a world, a hotel or a room lacks is fetched when the player goes there") {
    ContentGame game;
    const LevelResVisiter& resources = game.Resources;
    auto hasPicture = [] { return ResourcesManager::Instance().GetSpriteVariant("World2Atlas", "map_21") != nullptr; };
    CHECK(resources.IsWorldResReady(1));
    CHECK(resources.IsMapResReady(11));
    CHECK(resources.IsMapResReady(12));
    CHECK(resources.IsRoomExist(1));
    const std::string room =
        "roomres/templets/room/room3003.ab roomres/textures/blueprint/room3003.ab roomres/configs/room/room3003.ab "
        "spriteatlas/3003.ab "
        "spriteatlas/icon3003.ab ";
    CHECK(ContentGame::Names(resources.GetRoomNeedDownloadRes(5)) == room);
    // A hotel's list holds its own three files and then those of its room, so hotel 21 needs room
    // 5 as well.
    CHECK(ContentGame::Names(resources.GetMapNeedDownloadRes(21)) ==
          "ui/tarvikmaps/map21.ab audios/bgm/bg_hotel21.ab spriteatlas/hotelmap21atlas.ab " + room);
    CHECK(ContentGame::Names(resources.GetWorldNeedDownloadRes(2)) ==
          "ui/tarvikmaps/world2.ab spriteatlas/world2atlas.ab spriteatlas/world2bgatlas.ab ");
    CHECK_FALSE(hasPicture());

    // Fetching the world's files makes its picture available, but the hotel within it has files of
    // its own and stays unready.
    auto world = Routines::Start(DownloadUtils::DownloadRes(nullptr, *resources.GetWorldNeedDownloadRes(2)));
    CHECK(game.RunUntil([&] { return !world.Running(); }));
    CHECK(hasPicture());
    CHECK(resources.IsWorldResReady(2));
    CHECK_FALSE(resources.IsMapResReady(21));

    // The room's five files are there now, and the hotel still lacks its own three.
    auto third = Routines::Start(DownloadUtils::DownloadRoomRes(nullptr, 5));
    CHECK(game.RunUntil([&] { return !third.Running(); }));
    CHECK(resources.IsRoomExist(5));
    CHECK_FALSE(resources.IsMapResReady(21));

    // The saved room decides what the Home scene needs: for room 5 that includes the rest of hotel
    // 21.
    StorageManager::Instance().GetStorage<StorageHome>()->CurrentRoom = 5;
    game.BringUpToDate(SceneType::Home);
    CHECK(resources.IsMapResReady(21));
    CHECK(resources.IsRoomExist(5));
}

TEST_CASE("what a hotel has from another one is fetched with it") {
    ContentGame game;
    auto lacks = [&](int hotel) { return ContentGame::Names(game.Resources.GetMapNeedDownloadRes(hotel)); };
    auto& there = game.Versions.GetRemoteVersion()->ResGroups.Get(GroupEnum::Map)->AssetBundles;
    const std::string pictures = "spriteatlas/hotelmap44atlas.ab", parts = "ui/tarvikmaps/map44.ab";
    for (const std::string& bundle : {pictures, parts}) {  // the server has new ones
        // A copy is changed and set again under the same name. The local list keeps its old hash,
        // and the difference marks the bundle as lacking.
        AssetBundleInfo info = *there.Find(bundle);
        info.HashString = "new";
        there.Set(bundle, info);
    }
    CHECK(lacks(44) == parts + ' ' + pictures + ' ');
    CHECK(lacks(95) == parts + ' ' + pictures + ' ');  // the same house on another night
    // A hotel that doesn't use these bundles must not be affected by them.
    CHECK(lacks(11) == "");
}

TEST_CASE("what the settings don't know can't be shown, and needs no download") {
    ContentGame game;
    // Replaces the room table: room 1 keeps usable resources, rooms 2 and 3 point to numbers that
    // the settings don't know, and room 7 has no row at all.
    game.Texts["configs/home/room"] = R"([{"id": 1, "RoomRes_id": 3001}, {"id": 2, "RoomRes_id": 3004},
                                          {"id": 3, "RoomRes_id": 999999}])";
    // A new visitor, made global after the text was replaced, so that the rooms come from the new
    // table and not from one read earlier.
    DataVisiter rooms;
    rooms.ToGlobal();
    const LevelResVisiter& resources = game.Resources;
    for (auto& files : {resources.GetWorldNeedDownloadRes(6), resources.GetMapNeedDownloadRes(14),
                        resources.GetRoomNeedDownloadRes(2), resources.GetRoomNeedDownloadRes(7),
                        resources.GetColorNeedDownloadRes("")}) {
        CHECK(ContentGame::Names(files) == "none");
    }
    // No list to download doesn't mean ready: an unknown hotel is still refused.
    CHECK_FALSE(resources.IsMapResReady(14));
    CHECK(resources.IsRoomExist(1));
    for (int room : {2, 3, 7}) CHECK(resources.TryShowHomeLackRes(room));
    // A colour with a name gets a list, though an empty one, unlike the empty name above.
    CHECK(ContentGame::Names(resources.GetColorNeedDownloadRes("cat")) == "");

    // Rooms may be given out without bundles of their own.
    auto list = [&](const char* bundle, const char* here, const char* there) {
        // The local list gets the hash `here` and the remote one `there`; equal hashes stand for a
        // current bundle, different ones for an outdated one. The Md5 is the same on both sides,
        // so it makes no difference between the lists.
        for (auto& [version, hash] :
             {std::pair(game.Versions.GetLocalVersion(), here), std::pair(game.Versions.GetRemoteVersion(), there)}) {
            version->ResGroups.Get(GroupEnum::HomeRoom)
                ->AssetBundles.Set(bundle, {.AssetBundleName = bundle, .HashString = hash, .Md5 = "md5"});
        }
        // The file exists, but its content doesn't have the Md5 that the lists name.
        Files::Write(Folder::Downloads, bundle, "x");
    };
    list("spriteatlas/3001.ab", "old", "new");
    CHECK(ContentGame::Names(resources.GetRoomNeedDownloadRes(1)) == "spriteatlas/3001.ab ");
    // The hashes still differ, yet with this switch off the room counts as ready.
    AssetConfigController::Instance().ResPubLibraryUseAssetBundle = false;
    CHECK(resources.IsRoomResReady(1));

    // The files of two rooms are compared themselves; a path's own ending doesn't count.
    for (const char* bundle : {"spriteatlas/3006.ab", "spriteatlas/3005.ab"}) list(bundle, "same", "same");
    // Both bundles have equal hashes in the two lists, and files that don't match their Md5. Only
    // 3006 comes back, so for 3005 the equal hashes are enough. The paths are given with capitals
    // and once with ".png", and the result is in small letters with ".ab".
    CHECK(ContentGame::Names(resources.CheckNeedUpdateFile(
              {{"SpriteAtlas/3005", GroupEnum::HomeRoom}, {"SpriteAtlas/3006.png", GroupEnum::HomeRoom}})) ==
          "spriteatlas/3006.ab ");
}

TEST_CASE("a hotel is downloaded when the player agrees, and can then be entered") {
    ContentGame game;
    // Windows need this root to be opened in, and no whole game is there to make it.
    Content::Instance().FindTemplate("UIRoot")->MakeIn(World::Instance().StayingRoot());
    QzRestaurantDownloadController::ShowLackRes(21);
    game.Run(0.5);
    // Agreeing in the notice is what opens the download window looked up below.
    Tap(game, UIManager::Instance().GetOpenedWindowByPath("TarvikUI/Common/Notice"), "Root/ButtonGroup/YesButton");
    game.Run(0.5);
    auto window = UIManager::Instance().GetOpenedWindowByPath("Common/QzRestaurantDownload");
    REQUIRE(window);
    CHECK(game.RunUntil([&] { return window->FindObj("BaseBoard/DownloadComplete")->IsOn(); }));
    CHECK(game.Resources.IsMapResReady(21));
    Tap(game, window, "BaseBoard/DownloadComplete/ButtonGroup/ConfirmButton");
    // The window needs frames to close; after that the reference to it is empty.
    game.Frames(2);
    CHECK_FALSE(window);

    // There is no such hotel: it says so instead.
    UIManager::Instance().OpenWindow("Common/QzRestaurantDownload", {99});
    // For an unknown hotel a notice takes the place of the window, which must not stay open behind
    // it.
    CHECK(game.RunUntil([] { return UIManager::Instance().IsWindowOpen("TarvikUI/Common/Notice"); }));
    CHECK_FALSE(UIManager::Instance().IsWindowOpen("Common/QzRestaurantDownload"));
}

TEST_CASE("downloads in the background come one after the other, and those that fail come last") {
    ContentGame game;
    SingleResDownloader downloader;
    // With nothing to do, the progress is complete and not zero.
    CHECK(downloader.GetProcess() == 1);
    // No such file exists on the server. It is added first, so hearing of it last shows that a
    // failed file is moved behind the others.
    downloader.AddDownloadRes({GroupEnum::HomeRoom, "none.ab", "1"});
    auto room = game.Resources.GetRoomNeedDownloadRes(5);
    REQUIRE(room->size() > 1);
    for (auto& file : *room) downloader.AddDownloadRes(file);
    std::string heard;
    CHECK(downloader.GetProcess() == 0);
    downloader.StartWork([&](const DownloadInfo& info) {
        heard += info.FileName + (info.Result == DownloadResult::Success ? " " : " not ");
    });
    // A file that has failed for good counts as done, or the progress would never reach 1.
    CHECK(game.RunUntil([&] { return downloader.GetProcess() == 1; }));
    CHECK(heard == ContentGame::Names(room) + "none.ab not ");
    CHECK(game.Resources.IsRoomResReady(5));
    downloader.AddDownloadRes((*room)[0]);
    // Files done earlier stay in the count. With five files in the room, five and the failed one
    // are done and one is new, which gives 6 of 7.
    CHECK(downloader.GetProcess() == doctest::Approx(float(room->size() + 1) / float(room->size() + 2)));
    // Drops what is waiting, so the progress is that of an empty downloader again.
    downloader.EndWork();
    CHECK(downloader.GetProcess() == 1);
}

TEST_CASE("the room that the player is in can be fetched in the background") {
    ContentGame game;
    StorageManager::Instance().GetStorage<StorageHome>()->CurrentRoom = 5;
    AutoResDownloader downloads;
    // With this set, StartWork must fetch nothing; six seconds leave it time enough to show
    // otherwise.
    downloads.StopAutoDownload = true;
    downloads.StartWork();
    game.Run(6);
    CHECK_FALSE(game.Resources.IsRoomResReady(5));
    downloads.StopAutoDownload = false;
    // Started again after the flag is cleared, as the first start was held back.
    downloads.StartWork();
    CHECK(game.RunUntil([&] { return game.Resources.IsRoomResReady(5); }));
}
