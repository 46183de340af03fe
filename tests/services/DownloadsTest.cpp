/*
 * Plays the whole game against its own content server and checks how lacking content is found,
 * fetched, broken off and reported. A test takes the list of files that hotel 21 lacks, starts a
 * download through a window or a manager, and then runs frames until the effect shows. Restart()
 * acts as a new launch that keeps the download folder, so what is on disk before it must be found
 * after it. The managers are singletons, which is why the tests reach them through Instance() and
 * not through the game object.
 */
#include "TestGame.h"
#include "assets/download/DownloadManager.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/VersionManager.h"
#include "engine/data/Preferences.h"
#include "engine/ui/Controls.h"
#include "net/APIManager.h"
#include "services/content/ContentUpdates.h"
#include "services/content/QzRestaurantDownloadController.h"
#include "services/content/UIDownload.h"
#include "ui/notices/NoticeController.h"
#include "ui/texts/LocalizationManager.h"

namespace {

using Ferrunkit::Asset::DownloadManager;
using Ferrunkit::Asset::VersionManager;
using Ferrunkit::Network::API::DeviceNetwork;
using Gameplay::SubSystems::LevelResVisiter;

// The game with the content server that it brings along. World 2 and its hotel 21 didn't come with it.
struct DownloadingGame : TestGame {
    static constexpr const char* HotelWindow = "Common/QzRestaurantDownload";

    // The optional is taken without a check, so the tables must know hotel 21. An empty list means
    // that nothing is lacking.
    static LevelResVisiter::FileList Lacking() { return *LevelResVisiter::Instance().GetMapNeedDownloadRes(21); }
    std::string Notice() {
        RunUntil([] { return bool(Window(NoticeController::Path)); }, 5);
        return Text("MiddleGroup/Title");
    }
    void FillDiskFor(const std::string& bundle) {
        // A download writes to the bundle's name with ".temp" added. Linking that name to
        // /dev/full makes each write fail with "no space left" while the real disk stays as it is.
        // The folder is made first, because create_symlink doesn't create parents and bundle names
        // contain folders.
        std::filesystem::path growing = Files::Path(Folder::Downloads, bundle + ".temp");
        std::filesystem::create_directories(growing.parent_path());
        std::filesystem::create_symlink("/dev/full", growing);
    }
    // Clears the last answer first, so that a test can't mistake it for the new one. The callback
    // captures this, so the game must outlive the window. The second argument is a hotel of the
    // world: world 2 gives 2 * 10 + 1 = 21.
    Ref<UIWindow> OpenWorld(int world) {
        WorldResult.reset();
        Delegate<void(bool)> onFinished = [this](bool isGood) { WorldResult = isGood; };
        return UIManager::Instance().OpenWindow(UINameConst::WorldLoadingUI, UIWindowType::Normal,
                                                {world, world * 10 + 1, onFinished});
    }
    void GoOffline() {
        DeviceNetwork::Instance().Status = DeviceNetwork::None;
        Run(1);
    }
    // Empty until the world window has answered, so comparing it with false also fails when there
    // was no answer yet.
    std::optional<bool> WorldResult;
};

}  // namespace

TEST_CASE("a newer build of the game finds what an older one has downloaded") {
    DownloadingGame game;
    game.Restart();  // now it asks the server, and fetches the tables of all hotels
    REQUIRE(Files::Has(Folder::Downloads, "configs/map21config.ab"));
    // A copy, so that the changed id reaches the file on disk but not the list in memory.
    auto list = VersionManager::Instance().GetLocalVersion()->Copy();
    CHECK(Preferences::Instance().GetText("VersionUniqueID") ==
          std::string(VersionManager::Instance().GetRemoteVersion()->UniqueID));
    list->UniqueID = "older";
    Files::Write(Folder::Downloads, "Version.txt", WriteFields(*list));
    game.Restart();
    CHECK(LevelResVisiter::Instance().IsMapResReady(11));
}

TEST_CASE("a hotel's bar only grows, and what has come counts although its download is broken off") {
    for (bool isClosed : {true, false}) {  // otherwise another feature ends all downloads
        CAPTURE(isClosed);
        DownloadingGame game;
        game.Restart();
        size_t all = game.Lacking().size();
        auto window = UIManager::Instance().OpenWindow(game.HotelWindow, {21});
        auto bar = window->Host().Get<Slider>("BaseBoard/Downloading/Slider");
        // shown holds the value of the frame before, so the check compares neighbouring frames.
        // Leaving the loop at one half makes the break fall in the middle of the download.
        for (float shown = 0; shown < 0.5f; shown = bar->Value()) {
            game.Frames(1);
            REQUIRE(bar->Value() >= shown);
        }
        if (isClosed) {
            window->Host().Get<Button>("BaseBoard/CloseButton")->Click();
        } else {
            DownloadManager::Instance().AbortAllDownloadTask();
            CHECK(game.Notice() == Localized("UI_download_resources_error"));
        }
        game.Run(2);
        CHECK_FALSE(window);
        game.Restart();
        // At half the bar no more than half of the files may still be lacking after the restart,
        // so finished files were kept. That some are lacking proves that the download really was
        // broken off.
        CHECK(game.Lacking().size() <= all / 2);
        CHECK(game.Lacking().size() > 0);

        // YesButton agrees to the download. ConfirmButton belongs to the panel for a complete one,
        // so the second click needs the remaining files to have come.
        QzRestaurantDownloadController::ShowLackRes(21);
        game.Click("YesButton");
        game.Click("ConfirmButton");
        CHECK(LevelResVisiter::Instance().IsMapResReady(21));
    }
}

TEST_CASE("a player whose disk is full is told so, and then that the download has failed") {
    DownloadingGame game;
    // The link must be there before the window starts to download. One blocked file is enough to
    // make the whole download fail.
    game.FillDiskFor(game.Lacking().front().Key);
    game.ExpectError("DiskFullException");
    UIManager::Instance().OpenWindow(game.HotelWindow, {21});
    game.Run(2);
    CHECK(game.Notice() == Localized("UI_storagefull_notice_text"));
    // The notice about the full disk has to be answered first; the one about the failed download
    // follows it.
    game.Click("YesButton");
    game.Run(1);
    CHECK(game.Notice() == Localized("UI_download_resources_error"));
}

TEST_CASE("a world opens when its content is there, and only then") {
    DownloadingGame game;
    auto hasPicture = [] {
        return Ferrunkit::Asset::ResourcesManager::Instance().GetSpriteVariant("World2Atlas", "map_21") != nullptr;
    };
    game.OpenWorld(1);
    game.Run(0.6);
    // World 1 came with the game, so a little more than half a second is enough and no file has to
    // be fetched.
    CHECK(game.WorldResult == true);
    CHECK(VersionManager::Instance().ProtectMode());  // no server was asked

    game.GoOffline();
    game.OpenWorld(2);
    CHECK(game.Notice() == Localized("UI_no_internet_tips"));
    game.Click("YesButton");
    CHECK(game.WorldResult == false);

    DeviceNetwork::Instance().Status = DeviceNetwork::Local;
    game.Run(1);
    auto window = game.OpenWorld(2);
    // The label shows 30.0% and not the bare fraction of 33.3%. The short limit is there because
    // this stage must be seen before the other files arrive.
    CHECK(game.RunUntil([&] { return window->Host().Get<Label>("Slider/progressinfo")->Text() == "30.0%"; },
                        0.4));  // one of three files
    CHECK(game.RunUntil([&] { return game.WorldResult == true; }));
    CHECK(hasPicture());
    for (auto bundle : LevelResVisiter::WORLD_RES_TEMPLATES) CHECK(Files::Has(Folder::Downloads, Format(bundle, 2)));

    game.GoOffline();
    // With the files in place, the same world that was refused offline now opens without a
    // network.
    game.OpenWorld(2);
    CHECK(game.RunUntil([&] { return game.WorldResult == true; }));
}

TEST_CASE("the window of a download offers another try, and its caller hears how it has ended") {
    DownloadingGame game;
    std::string heard;
    auto hear = [&](bool isThere) { heard += isThere ? "there " : "not "; };
    UIDownload::Open({}, hear);
    CHECK_FALSE(game.Window(UIDownload::Path));
    UIDownload::Open(game.Lacking(), hear, false);
    game.Click("BGGroup/CloseButton");
    game.Frames(1);
    // The first "not" comes from the empty list, which is answered without a window, the second
    // from closing the window.
    CHECK(heard == "not not ");

    game.GoOffline();
    // A failed try isn't reported to the caller: the window stays, can be closed, and offers the
    // button. Therefore heard gains nothing but "there" once the second try succeeds.
    UIDownload::Open(game.Lacking(), hear);
    game.Run(1);
    CHECK(game.Text("Root/Desc") == Localized("UI_Postcard_activity_PoorNetwork"));
    CHECK(game.CanClick(*game.Find("BGGroup/CloseButton")));
    DeviceNetwork::Instance().Status = DeviceNetwork::Local;
    game.Click("Root/Button");
    CHECK(game.RunUntil([&] { return heard == "not not there "; }));
    CHECK(game.Lacking().empty());
}

TEST_CASE("who closes the window of a download gives up its files, but not what others want of them") {
    // Closing after 0, 1 or 2 frames meets the downloads at different moments of their start.
    for (int framesLater : {0, 1, 2}) {
        CAPTURE(framesLater);
        DownloadingGame game;
        game.Restart();
        auto files = game.Lacking();
        UIDownload::Open(files, nullptr);
        // Asks for a file that the window is fetching too, so two callers share it when the window
        // closes.
        auto wanted = DownloadManager::Instance().DownloadInSeconds(files[0].Key, files[0].Md5, nullptr);
        game.Frames(framesLater);
        game.Window(UIDownload::Path)->CloseWindowWithinUIMgr(true);
        game.Run(2);
        CHECK(wanted->Result == Ferrunkit::Asset::DownloadResult::Success);
        // Exactly one file fewer is lacking: the shared one came, and the others were given up.
        CHECK(game.Lacking().size() == files.size() - 1);
    }
}

TEST_CASE("a list of versions that was fetched a short while ago isn't waited for") {
    // One hour and seven hours lie on either side of the limit of six.
    for (int hours : {1, 7}) {
        CAPTURE(hours);
        DownloadingGame game;
        game.Restart();
        VersionManager::Instance().EndProtect();  // which makes the list in hand count as old
        game.SkipSeconds(hours * 3600);
        bool isLoaded = false;
        ContentUpdates::Instance().TryLoadVersionFile([&](bool isGood) { isLoaded = isGood; });
        // Read before another frame runs. A recent list must be reported within the call itself,
        // while an old one is reported during the next two frames.
        CHECK(isLoaded == (hours < 6));
        game.Frames(2);
        CHECK(isLoaded);
    }
}
