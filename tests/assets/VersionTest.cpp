
/*
 * Checks how VersionManager finds out which bundles a player lacks, from the list that came with
 * the game, the one among the downloads and the server's. PackedGame packs what a test has
 * written, installs it and runs the copying to the downloads. The order is to write the sources,
 * then Install, then Patch, since Install packs only what is there by then. Group builds small
 * lists from short texts where single differences matter, and TestContentServer or TestTexts gives
 * the answers of the server.
 */
#include "PackedContent.h"
#include "TestEngine.h"
#include "TestFolder.h"
#include "TestTexts.h"
#include "app/platform/Settings.h"
#include "assets/TestContentServer.h"
#include "assets/download/AssetEvents.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/AssetConfigController.h"
#include "assets/versions/VersionManager.h"
#include "engine/content/Content.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Routine.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Asset;

namespace {
// The md5 is made from the hash, so two infos with different hashes differ in both.
AssetBundleInfo Info(const std::string& name, const std::string& hash) {
    return {.AssetBundleName = name, .HashString = hash, .Md5 = "md5 of " + hash};
}

// "whole: a=1 b=2": a group with two bundles and their hashes.
Row<VersionItemInfo> Group(const std::string& text) {
    // Any other beginning, or none, makes a group whose bundles are fetched singly.
    Row<VersionItemInfo> group{VersionItemInfo{.UpdateWholeGroup = text.starts_with("whole")}};
    // Each '=' marks a bundle, and the one character before it is its name. In "whole: a=1 b=2"
    // the first is at 8 and the value ends at the blank at 10, which gives a.ab with hash 1.
    for (size_t at = text.find('='); at != text.npos; at = text.find('=', at + 1)) {
        // The last value has no blank after it. The search then gives npos, and the smaller number
        // is the end of the text.
        size_t end = std::min(text.find(' ', at), text.size());
        std::string name = text.substr(at - 1, 1) + ".ab";
        group->AssetBundles.Set(name, Info(name, text.substr(at + 1, end - at - 1)));
    }
    return group;
}

std::string Names(const OrderedMap<std::string, std::string>& files) {
    std::string names;
    for (auto& [name, md5] : files) names += name + ' ';
    return names;
}

// A game whose content is packed from what the test writes.
struct PackedGame : TestEngine {
    PackedContent Source;
    TestFolder Player{Folder::Player}, Downloads{Folder::Downloads};

    PackedGame() {
        Log::SetSink([](LogLevel, std::string_view) {});
        // CommonRes names no paths and gets what the other groups don't match, here ui/home.ab.
        // MapRes isn't updated as a whole, so its bundles have to be asked for by name.
        Source.Write("Settings/AssetConfigPrototype.json", R"({"Groups": [
            {"GroupName": "CommonRes", "UpdateWholeAB": true, "Paths": []},
            {"GroupName": "ConfigRes", "UpdateWholeAB": true, "Paths": [{"Path": "Configs/Map.+"}]},
            {"GroupName": "MapRes", "Paths": [{"Path": "UI\\/.*Map2"}]}]})");
        Source.Write("UI/Home/Door.txt", "a door");
        Source.Write("UI/Maps/Map2/Hill.txt", "a hill");
        Source.Write("Configs/Map2/Numbers.txt", "12");
    }
    // A start of the game that is installed now; its state is that of a new process.
    VersionManager& Install() {
        // The order counts: the settings are read from the folder that was just packed and chosen,
        // and the controller takes its fields from them.
        REQUIRE(Source.Pack());
        Content::Instance().SetFolder(Source.Packed());
        ReadFields(ReadSettingsText(AssetConfigController::Path), AssetConfigController::Instance());
        return VersionManager::Instance();
    }
    void Patch() {
        auto routine = Routines::Start(VersionManager::Instance().PatchVersionAfterOverLayInstall());
        Frames(10);
        // The routine has to be done within these frames. Otherwise the checks after it would look
        // at a half copied folder.
        CHECK_FALSE(routine.Running());
    }
    std::string Text(const std::string& path) {
        auto text = ResourcesManager::Instance().LoadResource<TextAsset>(path, false);
        return text ? text->Text : "none";
    }
};
}  // namespace

TEST_CASE("what is to be downloaded is what differs or isn't there") {
    TestEngine engine;
    TestFolder downloads(Folder::Downloads);
    Log::SetSink([](LogLevel, std::string_view) {});
    // The third bundle is in the lists but not on disk. So it is wanted even when its hashes
    // agree.
    for (const char* name : {"a.ab", "b.ab"}) Files::Write(Folder::Downloads, name, "x");  // c isn't there
    // In a whole group everything that differs is named: b has another hash, c isn't on disk and d
    // is new. In a single one only the wanted bundle is looked at, so with none wanted the result
    // is empty. Without a local list even files on disk are fetched, since nothing tells what they
    // are.
    struct {
        std::string local, remote, wanted, result;
    } cases[] = {
        {"whole: a=1 b=1 c=1", "whole: a=1 b=2 c=1 d=1", "", "b.ab c.ab d.ab "},
        {"whole: a=1", "whole: a=1", "b.ab", ""},
        {"single: a=1 b=1 c=1", "single: a=2 b=1 c=1 d=1", "a.ab", "a.ab "},
        {"single: a=1 b=1 c=1", "single: a=2 b=1 c=1 d=1", "b.ab", ""},
        {"single: a=1 b=1 c=1", "single: a=2 b=1 c=1 d=1", "c.ab", "c.ab "},
        {"single: a=1 b=1 c=1", "single: a=2 b=1 c=1 d=1", "d.ab", "d.ab "},
        {"single: a=1", "single: a=2", "", ""},
        {"single: a=1", "single: a=2", "x.ab", ""},
        {"single: a=1", "whole: a=2 b=1", "a.ab", "a.ab "},  // the local list decides how
        {"", "whole: a=1 b=1", "", "a.ab b.ab "},
        {"", "single: a=1 b=1", "a.ab", "a.ab "},
        {"whole: a=1", "", "", ""},
    };
    auto& versions = VersionManager::Instance();
    CHECK(versions.GetUpdateFilesDict("CommonRes").empty());  // the server's list isn't there yet
    versions.StartProtect();
    for (auto& [local, remote, wanted, result] : cases) {
        CAPTURE(local + " / " + remote + " / " + wanted);
        for (auto& [version, text] :
             {std::pair(versions.GetLocalVersion(), local), {versions.GetRemoteVersion(), remote}}) {
            // The manager is the same for all cases, so the lists are emptied first. An empty text
            // leaves the group out altogether, which is not the same as a group without bundles.
            version->ResGroups.clear();
            if (!text.empty()) version->ResGroups.Set("G", Group(text));
        }
        CHECK(Names(versions.GetUpdateFilesDict("G", wanted)) == result);
    }
}

TEST_CASE("a new player has what came with the game, and later installations keep what still fits") {
    PackedGame game;
    VersionManager& versions = game.Install();
    CHECK(versions.IsFirstInstall());
    CHECK(versions.IsNeedPatchVersionAfterOverLayInstall());
    // Being installed isn't enough: until the patch has run, the downloads are empty and nothing
    // can be loaded.
    CHECK(game.Text("UI/Home/Door") == "none");
    versions.StartProtect();
    game.Patch();
    CHECK(game.Text("UI/Home/Door") == "a door");
    // The hill is packed as online content, so the patch doesn't copy it.
    CHECK(game.Text("UI/Maps/Map2/Hill") == "none");
    CHECK_FALSE(versions.IsNeedPatchVersionAfterOverLayInstall());
    // Nothing is to be fetched for the start; the second map is.
    CHECK(versions.GetUpdateFilesDict("CommonRes").empty());
    CHECK(versions.GetUpdateFilesDict("ConfigRes").empty());
    CHECK(Names(versions.GetUpdateFilesDict("MapRes", "ui/maps/map2.ab")) == "ui/maps/map2.ab ");

    // Another game over this one. Its door is another; the hill, fetched meanwhile, is the same.
    auto fetch = [&] {
        // The hill is taken from the online part of the packed content, as if it had been
        // downloaded.
        Files::Link(Folder::Content, "online/ui/maps/map2.ab", Folder::Downloads, "ui/maps/map2.ab");
        // A file that is in no list. It shows whether a patch only replaces bundles or clears the
        // folder.
        Files::Write(Folder::Downloads, "own.txt", "");
    };
    fetch();
    game.Source.Write("UI/Home/Door.txt", "a gate");
    game.Install();
    CHECK(versions.IsNeedPatchVersionAfterOverLayInstall());
    CHECK_FALSE(versions.IsFirstInstall());
    game.Patch();
    CHECK(game.Text("UI/Home/Door") == "a gate");
    // The new list has the same hash for the hill, so the fetched bundle stays.
    CHECK(game.Text("UI/Maps/Map2/Hill") == "a hill");
    CHECK(Files::Has(Folder::Downloads, "own.txt"));

    // What an older game has left can't be read.
    for (const char* old : {R"({"UniqueID": "x", "KestleVersion": "2020.3.33f1"})", "{}", "damaged"}) {
        CAPTURE(old);
        fetch();
        Files::Write(Folder::Downloads, "Version.txt", old);
        game.Patch();
        // Without a list that can be read, nobody knows what the files are. All of them go, the
        // hill and own.txt too, and only what comes with the game is copied again.
        CHECK(Files::List(Folder::Downloads) == std::vector<std::string>{"PatchLog.txt", "Version.txt", "ui/home.ab"});
    }

    // One that couldn't be copied is copied at a later start.
    auto check = [&] {
        Files::Remove(Folder::Downloads, "ui/home.ab");
        // The copying is skipped as long as a preference says that it has been done. That is why
        // the door stays away until the preference is deleted.
        Routines::Start(versions.CheckInInitialPacketExport(false));
        game.Frames(2);
        return Files::Has(Folder::Downloads, "ui/home.ab");
    };
    CHECK_FALSE(check());
    Preferences::Instance().Delete("InInitialPacketExported");
    CHECK(check());
}

TEST_CASE("the game compares its list with the server's once a day, and keeps its own when there is no answer") {
    PackedGame game;
    VersionManager& versions = game.Install();
    TestContentServer server;
    ConfigurationController::Instance().ResServerUrlBeta = server.Address;
    // The server offers the list of the packed game, so a good answer fits the content that is
    // installed.
    server.Files["/android/Version.1.txt"] = Content::Instance().Text("online/version.txt");
    auto load = [&] {
        // -1 means no answer yet. The callback writes to this variable of the call, so it must
        // have been heard before the function returns.
        int result = -1;
        versions.LoadVersionFile([&](bool isLoaded) { result = isLoaded; });
        game.WaitUntil([&] { return result >= 0; });
        return std::to_string(result) + ' ' + server.Seen();
    };
    const std::string asked = "GET /android/Version.1.txt;";
    using Mood = TestContentServer::Mood;
    for (Mood mood : {Mood::Broken, Mood::WrongBody, Mood::CutOff, Mood::Gone}) {
        server.Set({mood});
        // A failed load asks once and doesn't try again by itself. Each mood is used up by that
        // one GET.
        CHECK(load() == "0 " + asked);
        // After a failure the local list stands in for the server's, so both have the same id.
        CHECK(versions.GetRemoteVersion()->UniqueID == versions.GetLocalVersion()->UniqueID);
    }
    CHECK(load() == "1 " + asked);
    // The good answer holds for the day, so the server sees nothing of this load. The failures
    // before didn't count as one.
    CHECK(load() == "1 ");
    CHECK(versions.GetResDesplayVersion() == "v1.0.0");
    CHECK(Names(versions.GetUpdateFilesDict("ConfigRes")) == "configs/map2.ab ");
    // The version in the address has underscores for dots: v1.0.0 becomes v1_0_0.
    CHECK(versions.GetRemoteAssetBundleUrl("configs/map2.ab") == server.Address + "android/v1_0_0/configs/map2.ab");
    CHECK(versions.GetRemoteAssetBundleUrl("none.ab") == "");

    // What has been downloaded counts as there, also at the next start.
    Files::Write(Folder::Downloads, "configs/map2.ab", "x");
    // Takes the server's entry for this bundle into the local list. It is also stored, as reading
    // that list again below shows.
    versions.RefreshRemoteToLocal({"configs/map2.ab"});
    CHECK(versions.GetUpdateFilesDict("ConfigRes").empty());
    versions.LoadLocalVersionFile();
    CHECK(versions.GetUpdateFilesDict("ConfigRes").empty());

    versions.StartOfflineMode();
    versions.EndProtect();
    versions.StartOfflineMode();
    CHECK(load() == "1 ");
    CHECK(versions.OfflineMode());
    game.Run(12);
    // Offline mode ends by itself, here within twelve seconds.
    CHECK_FALSE(versions.OfflineMode());
}

TEST_CASE("the server says whether the game is recent enough") {
    // The answers come in several forms: a number or text for the version, an object or a text
    // with JSON for the force. A force that is neither leaves a mere suggestion, and without an
    // entry for the shop the game counts as newest.
    struct {
        std::string answer;
        AppUpdateResult result;
        float wait;
    } cases[] = {
        {R"({"google": 1})", AppUpdateResult::Newest, 0},
        {R"({"google": "2"})", AppUpdateResult::Suggested, 0},
        {R"({"google": 2, "force": {"google": true}})", AppUpdateResult::Force, 5},
        {R"({"google": 2, "force": "{\"google\": \"true\"}"})", AppUpdateResult::Force, 5},
        {R"({"google": 2, "force": 7})", AppUpdateResult::Suggested, 0},
        {"{}", AppUpdateResult::Newest, 0},
    };
    for (auto& [answer, result, wait] : cases) {
        CAPTURE(answer);
        // A new engine for each case, since an answer holds for a day and the next case would
        // otherwise hear the one before.
        TestEngine engine;
        Log::SetSink([](LogLevel, std::string_view) {});
        TestTexts texts;
        texts["server/configs"] = R"({"minSupportAppVer": )" + answer + "}";
        std::vector<AppUpdateResult> results;
        auto check = [&] {
            // The 5 is the wait that goes with a forced update. It is stored only then; for the
            // other results the preference is 0.
            VersionManager::Instance().CheckAppVersion([&](AppUpdateResult heard) { results.push_back(heard); }, 5);
        };
        check();
        CHECK(results.empty());
        engine.Run(1);
        check();  // holds for a day
        // The first check is answered after some frames. The second has its result without any,
        // from the answer that was kept.
        CHECK(results == std::vector{result, result});
        CHECK(Preferences::Instance().GetFloat("CheckAppVersionWaitTime") == wait);
    }
}

TEST_CASE("a check that waits for the server leaves the wait of the others alone") {
    TestEngine engine;
    TestTexts texts;
    texts["server/configs"] = R"({"minSupportAppVer": {"google": 2}})";
    // As if an earlier check had left its wait. The same result from CheckAppVersion would set it
    // to 0, so a 5 at the end shows that this check doesn't write it.
    Preferences::Instance().SetFloat("CheckAppVersionWaitTime", 5);
    std::vector<AppUpdateResult> results;
    VersionManager::Instance().CheckAppVersionSync([&](AppUpdateResult heard) { results.push_back(heard); });
    engine.Run(10);
    CHECK(results == std::vector{AppUpdateResult::Suggested});
    CHECK(Preferences::Instance().GetFloat("CheckAppVersionWaitTime") == 5);
}

TEST_CASE("downloaded lists add to the one that came with the game, and replace nothing of it") {
    PackedGame game;
    VersionManager& versions = game.Install();
    CHECK(versions.IsNeedCopyFilesToDownloadPath());
    auto downloaded = std::make_shared<VersionInfo>();
    downloaded->Refresh("CommonRes", Group("a=1"));
    // Refreshing the same group again adds to it: a.ab must still be there beside b.ab. Their
    // hashes 1 and 2 make the "12" below.
    downloaded->Refresh("CommonRes", Group("b=2"));
    downloaded->Refresh("EventRes", Group("whole: c=3"));
    // The game brings a bundle of this name with another hash. The one that came with it must win.
    downloaded->ResGroups["CommonRes"]->AssetBundles.Set("ui/home.ab", Info("ui/home.ab", "other"));
    versions.StartProtectAndMergeDownloadedVersions(downloaded);

    CHECK(versions.ProtectMode());
    CHECK_FALSE(versions.IsNeedCopyFilesToDownloadPath());
    // Read from the downloads again, so that what was merged is seen to be stored and not just
    // held in memory.
    VersionPtr stored = versions.LoadVersionFileInDownloadPath();
    CHECK(stored->GetAssetBundleHash("CommonRes", "a.ab") + stored->GetAssetBundleHash("CommonRes", "b.ab") == "12");
    CHECK(stored->GetAssetBundleHash("CommonRes", "ui/home.ab") != "other");
    // The game had no such group. It is added as a whole, and its bundle is to be fetched because
    // the file isn't there.
    CHECK(versions.GetUpdateFiles("EventRes") == std::vector<std::string>{"c.ab"});
}
