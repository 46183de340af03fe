/*
 * Plays whole runs of the game on a temporary folder and checks what the save manager leaves there
 * and finds again. A test makes a Run, puts the clock or the stored texts in place if it needs to,
 * calls Start to load the records, then changes them and lets frames pass or saves outright. What
 * one run hands to the next goes through the files in that folder, while the manager, the
 * preferences, the clock and the log are single instances of the process. Later tests cut, flip,
 * replace or interrupt the saves and check how much is lost.
 */
#include "save/StorageManager.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <functional>
#include <random>
#include <sstream>

#include "LongRun.h"
#include "TestEngine.h"
#include "TestFolder.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/RijndaelManager.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "net/account/ProfileSync.h"
#include "save/InstallSource.h"
#include "save/StorageEvents.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageFishMain.h"
#include "save/records/StorageHome.h"
#include "save/records/StorageHotel.h"
#include "save/records/StorageMain.h"

namespace {

// One run of the game, from its start to its end, with the player's folder that earlier runs have left.
struct Run : TestEngine {
    explicit Run(const TestFolder& folder) : TestEngine(folder.Path) {
        Log::SetSink([](LogLevel, std::string_view) {});
    }

    // Loading is apart from the constructor, so that a test can first set the clock or the stored
    // texts that Init is to find. StorageMain is not among the roots, and GetStorage gives null
    // for it.
    void Start() {
        Manager.Init({StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>(), StorageRoot::Of<StorageHome>(),
                      StorageRoot::Of<StorageFishMain>()});
    }
    StorageCommon& Common() { return *Manager.GetStorage<StorageCommon>(); }
    StorageHotel& Hotel() { return *Manager.GetStorage<StorageHotel>(); }
    StorageHome& Home() { return *Manager.GetStorage<StorageHome>(); }
    // Reads the version from the preferences and not from the manager, so it tells what has been
    // written, not what has merely changed. Text that can't be deciphered counts as 0.
    uint64_t SavedVersion() {
        auto text = RijndaelManager::Instance().FromBase64(Kept.GetText("StorageVersion"));
        return text ? std::stoull(*text) : 0;
    }

    // Both refer to the one instance of the process. Two Runs alive together would share them, so
    // one has to end before the next is made.
    Preferences& Kept = Preferences::Instance();
    StorageManager& Manager = StorageManager::Instance();
};

struct Source : InstallSource {
    // Rises with each call of GetTrackeeID, which lets a test notice the frame in which the game
    // asks its source.
    int Asked = 0;
    std::string Player, Token;
    std::optional<Attribution> Found;

    std::string GetTrackeeID() override { return ++Asked, "tracked"; }
    std::string GetInviteCode() override { return ""; }
    // Differs from the "known" that the test puts into the save, so a value that was overwritten
    // would show.
    std::string GetIdfa() override { return "idfa"; }
    std::optional<Attribution> GetAttribution() override { return Found; }
    // Joins name and value, so that one comparison covers both: "playerId" and "12" give
    // "playerId12".
    void SetSessionParameter(const std::string& name, const std::string& value) override { Player = name + value; }
    void SetPushToken(const std::string& token) override { Token = token; }
};

}  // namespace

TEST_CASE("changes are saved within a second, urgent ones with the next frame, and sent twice a minute") {
    TestFolder folder;
    Run run(folder);
    run.Start();
    bool isOnline = false;
    int uploads = 0;
    // The upload only counts and acknowledges nothing, so the manager has to go on trying until a
    // step calls SetRemoteVersionACK.
    run.Manager.SetUpload({[&] { return isOnline; }, [&] { uploads++; }, {}});
    // The base has to be named, because inside the struct the name Run means the struct itself and
    // hides the method.
    run.TestEngine::Run(10);
    uint64_t start = run.Manager.LocalVersion();
    CHECK(run.SavedVersion() == start);  // what the game noted of its device
    // With the ten seconds before, this makes the last save long past and the first upload due,
    // which the steps below build on.
    run.TestEngine::Run(20);

    // Saved and Uploads are running totals since the start, not the share of one step. Seconds is
    // the time played after Do.
    struct Step {
        const char* What;
        std::function<void()> Do;
        double Seconds;
        int Saved, Uploads;
    };
    // The order matters, as each step goes on from the one before. The second change waits 0.9 s
    // and is still unsaved; 0.2 s more make 1.1 s, and it is written. Uploads work alike: 29.9 s
    // after the first there is still one, and 0.2 s later there are two. In the last step an
    // interval of 0 would have saved a seventh time.
    const Step steps[] = {
        {"a change after a while is written with the next frame", [&] { run.Hotel().LastLevel = 1; }, 0.02, 1, 0},
        {"one right after it waits", [&] { run.Hotel().LastLevel = 2; }, 0.9, 1, 0},
        {"until a second has passed", [] {}, 0.2, 2, 0},
        {"an urgent one doesn't wait", [&] { run.Hotel().Privacy_agreed = true; }, 0.02, 3, 0},
        {"time stands still in a paused level, and saving goes on",
         [&] { Clock::Instance().SetScale(0), run.Hotel().LastLevel = 3; }, 1.1, 4, 0},
        {"offline, the first upload is overdue", [] {}, 10, 4, 0},
        {"so it comes with the network", [&] { isOnline = true; }, 0.02, 4, 1},
        {"the next one half a minute later, as nothing was acknowledged", [] {}, 29.9, 4, 1},
        {"", [] {}, 0.2, 4, 2},
        {"what the server must know goes at once", [&] { run.Common().Extensions.Set("a", "b"); }, 0.02, 5, 3},
        {"what it has isn't sent", [&] { run.Manager.SetRemoteVersionACK(run.Manager.LocalVersion()); }, 60, 5, 3},
        {"no interval is 0", [&] { run.Manager.SetLocalInterval(0), run.Manager.SetRemoteInterval(-1); }, 1, 5, 3},
        {"it stays as it was", [&] { run.Hotel().LastLevel = 4; }, 0.02, 6, 4},
        {"", [&] { run.Hotel().LastLevel = 5; }, 0.9, 6, 4},
    };
    for (const Step& step : steps) {
        CAPTURE(step.What);
        step.Do();
        run.TestEngine::Run(step.Seconds);
        // The version rises by one with each change, so the saved one also tells which change was
        // the last to reach the disk.
        CHECK(run.SavedVersion() == start + step.Saved);
        CHECK(uploads == step.Uploads);
    }
}

TEST_CASE("a clock that was behind for a while costs nothing of what had been done before") {
    // The clock is 8760 hours, or 365 days, behind. All times here are in milliseconds.
    constexpr int64_t Hour = 3'600'000, Now = 1'700'000'000'000, Behind = Now - 8760 * Hour;
    for (bool isServer : {false, true}) {
        for (bool isRestarted : {false, true}) {
            CAPTURE(isServer);
            CAPTURE(isRestarted);
            TestFolder folder;
            std::unique_ptr<Run> run;
            // Moves the clock to the given time, either under a running game or between two runs.
            // A new run gets its time before Start, so that loading already sees the changed
            // clock.
            auto playAt = [&](int64_t time) {
                // The old run has to end first. The assignment below would otherwise build the new
                // one while the old is still alive.
                if (isRestarted) run.reset();
                if (!run) {
                    run = std::make_unique<Run>(folder);
                    Clock::Instance().SetUtc(time);
                    run->Start();
                }
                Clock::Instance().SetUtc(time);
                if (isServer) run->Manager.TakeServerTime(uint64_t(time));
                // Two seconds are more than the one second between saves, so what changed is on
                // disk before the next restart.
                run->TestEngine::Run(2);
            };
            // A moment in the past, kept by the server's clock or by the device's. It is looked up
            // anew with each call, because a restart replaces the run.
            auto bought = [&]() -> Saved<int64_t>& {
                return isServer ? run->Hotel().LevelRushResetTime : run->Hotel().FirstRevenueTime;
            };
            // A moment in the future. The device's field counts seconds, so it is multiplied by
            // 1000 to compare with the server's milliseconds.
            auto ends = [&] {
                auto& boosts = run->Hotel().InfinityBoosts;
                return isServer ? boosts.Get(1) : run->Hotel().UnlimitEnergyEndUTCTimeInSeconds * 1000;
            };

            playAt(Now);
            bought() = Now - 48 * Hour;
            run->Hotel().InfinityBoosts.Set(1, Now + Hour);
            run->Hotel().UnlimitEnergyEndUTCTimeInSeconds = (Now + Hour) / 1000;
            run->Hotel().LastAddEnergyTime = Now - Hour;
            run->TestEngine::Run(2);

            playAt(Behind);
            // Unmoved, the purchase would lie almost a year ahead of the clock that is now shown.
            CHECK(bought() < Behind);
            // An hour is left, as before. The tolerance of six minutes covers the seconds that
            // were played in between.
            CHECK(std::abs(ends() - (Behind + Hour)) < Hour / 10);
            run->Hotel().LastAddEnergyTime = Behind;
            run->TestEngine::Run(2);
            // A second step back must not make the already moved values the ones to return to.
            playAt(Behind - Hour);  // and further still

            // Half an hour has really gone by. The old values come back exactly and aren't shifted
            // by that half hour, so the boost has 30 minutes left.
            playAt(Now + Hour / 2);
            CHECK(bought() == Now - 48 * Hour);
            CHECK(ends() == Now + Hour);
            CHECK(run->Hotel().LastAddEnergyTime <= Behind);  // it was used meanwhile
        }
    }
}

TEST_CASE("the save learns of its device and its origin, ever more rarely, and only what it doesn't know") {
    struct Phone : Ferrunkit::PlatformBridge {
        int Version = 7;
        int GetVersionCode() override { return Version; }
    };
    TestFolder folder;
    Run run(folder);
    run.Start();
    auto source = std::make_shared<Source>();
    auto phone = std::make_unique<Phone>();
    // Taken before the pointer is moved away; the phone itself stays where it is, so the test can
    // still change its version.
    int& version = phone->Version;
    Ferrunkit::PlatformBridge::Use(std::move(phone));
    run.Manager.SetInstallSource(source);
    // These are set before the first question is asked, to show that a known value is kept and
    // that the player and the token are passed on.
    run.Common().Idfa = "known";
    run.Common().PlayerId = 12;
    run.Common().FirebaseInstanceId = "token";
    std::string versions;
    using Ferrunkit::SDKEvents::NativeVersionChanged;
    Ferrunkit::EventManager::Instance().Subscribe<NativeVersionChanged>(
        [&](const NativeVersionChanged& event) { versions += event.OldVersion + ">" + event.NewVersion + " "; });

    // The wait doubles from 1 to 64 seconds and then stays there. Each pass plays single frames
    // until the source is asked again.
    for (int seconds : {1, 2, 4, 8, 16, 32, 64, 64, 64}) {
        int frames = 0;
        // The limit of 5000 frames ends the loop if the source is never asked, and the check below
        // then fails instead of the test hanging.
        for (int asked = source->Asked; source->Asked == asked && frames < 5000; ++frames) run.Frames(1);
        CHECK(frames * TestEngine::Step == doctest::Approx(seconds).epsilon(0.03));
        // The first answer has no creative. The second brings one and also another tracker: the
        // gap is filled, and the tracker stays "t".
        if (seconds == 4) source->Found = {"t", "n", "c", "a", "", "l"};
        if (seconds == 16) source->Found = {"other", "n", "c", "a", "later", "l"};
        if (seconds == 32) version = 8;
    }
    CHECK(run.Common().AdjustId == "tracked");
    CHECK(run.Common().Idfa == "known");
    CHECK(run.Common().Marketing.Tracker == "t");
    CHECK(run.Common().Marketing.Creative == "later");
    CHECK(run.Common().NaviveVersion == "8");
    CHECK(run.Common().Platform == 3);
    // Three more questions are asked after the version became 8, but the change is announced once.
    CHECK(versions == "7>8 ");
    CHECK(source->Player == "playerId12");
    CHECK(source->Token == "token");
}

TEST_CASE("a save that other tools have enciphered is read, and written in the same form") {
    // printf '%s' TEXT | openssl enc -aes-256-cbc -K KEY -iv VECTOR -base64 -A
    TestFolder folder;
    Run run(folder);
    // The stored texts have to be in place before Start, which reads them.
    run.Kept.SetText(
        "StorageData",
        "0x9lZQ0Ewh+7fPBxMgUX098S08lz3aiDq9Ei3YAh8C1DTWjqeiHZR0kHAX6UyPj1yeW9fv2sr0gp2AehdgKN5X7th0Enn2sToHOfcaFB04wD"
        "Xw7Ehyp6qMQsnAL8Mz8Qp06GVs1ceLNA+/7yWvqqT6czFHcQpv0HMLRctyv+UTokd7NQNIoGfUdgYlIQ+dOMjwGHphzE43po/NwPM5v4Auc1"
        "/txWE5b/vgb8FU5NXGnhb4troO3mScZJ3lfHC/sg");
    run.Kept.SetText("StorageVersion", "YZrBE6rGGA/3F+bLQDoerg==");
    run.Kept.SetText("RemoteStorageVersion", "ZtfMEC+mSru13FmXuCcxxw==");
    run.Kept.SetText("RemoteVersionLocal", "8dUzKJFRntE6psnMuomaEg==");
    run.Start();
    // The greatest 64-bit number would be rounded if it passed through a double on its way.
    CHECK(run.Common().PlayerId == UINT64_MAX);
    CHECK(run.Common().Email == "gäst@hotel");
    CHECK(run.Hotel().DiamondData.GetValue() == 42);
    CHECK(run.Hotel().Maps[0]->LevelId == 11007);
    // The three versions differ, so that one taken for another would show.
    CHECK(run.Manager.LocalVersion() == 42);
    CHECK(run.Manager.RemoteVersionACK() == 40);
    CHECK(run.Manager.RemoteVersionSYN() == 41);
    CHECK(run.Manager.GetStorage<StorageMain>() == nullptr);

    run.Manager.SaveToLocal();
    // Nothing changed, so the version is still 42, and the same key and vector give the same text
    // again.
    CHECK(run.Kept.GetText("StorageVersion") == "YZrBE6rGGA/3F+bLQDoerg==");
    Json saved = Json::Parse(*RijndaelManager::Instance().FromBase64(run.Kept.GetText("StorageData")));
    std::string names;
    for (const JsonMember& member : saved.Members()) names += member.Name + " ";
    // The roots are written in the order in which Start handed them to Init.
    CHECK(names == "StorageCommon StorageHotel StorageHome StorageFishMain ");
    CHECK(saved["StorageCommon"]["updatedAt"].Int64() == Clock::Instance().UtcMilliseconds());

    std::string stored = run.Kept.GetText("StorageData");
    // A key of a wrong length makes enciphering fail. The save that is already there must then
    // stay as it is and not be replaced by an empty one.
    RijndaelManager::Instance().RijndaelKey = "too short";
    run.Hotel().MaxLevel = 5;
    run.Manager.SaveToLocal();
    CHECK(run.Kept.GetText("StorageData") == stored);
}

TEST_CASE("the last second of play is saved when the game is left or put aside") {
    TestFolder folder;
    for (int level : {1, 2, 3}) {
        Run run(folder);
        run.Start();
        // Each run finds the level of the one before: 0, then 1, then 2.
        CHECK(run.Hotel().MaxLevel == level - 1);
        // RunOnce is remembered in the save, so only the first of the three runs carries out its
        // action. The stars that it set are there in the later ones.
        CHECK(run.Manager.RunOnce([&] { run.Hotel().StarData.SetValue(9); }) == (level == 1));
        CHECK(run.Hotel().StarData.GetValue() == 9);
        // This frame writes what has changed so far. The level set next falls into the second of
        // waiting, so only the pause or the quit can bring it to disk.
        run.Frames(1);
        run.Hotel().MaxLevel = level;
        if (level == 1) {
            World::Instance().TellPause(true);
        } else {
            World::Instance().TellQuit();
        }
        Files::SetFolder(Folder::Player, "");  // nothing more comes to disk
    }
}

TEST_CASE("a save that can't be read is kept, and costs no more than it must") {
    TestFolder folder;
    // Two good saves in turn: the first has level 6, the second level 7, and both hold 5 of item
    // 1. The level therefore tells which one was read.
    std::string saves[2];
    for (int i : {0, 1}) {
        Run run(folder);
        run.Start();
        run.Hotel().MaxLevel = 6 + i;
        run.Hotel().ItemData.Set(1, 5);
        run.Manager.SaveToLocal();
        saves[i] = run.Kept.GetText("StorageData");
    }
    const std::string& good = saves[1];
    const std::string& before = saves[0];
    auto cipher = [](const char* text) { return RijndaelManager::Instance().ToBase64(text); };
    // Stored goes into the current preferences and Before into the previous ones. MaxLevel and
    // Items are what the game must find after loading.
    struct Case {
        const char* What;
        std::string Stored, Before;
        int MaxLevel, Items;
    };
    // An unreadable save falls back to the one before, hence level 6. If only a member misfits,
    // the save itself is still used: its level becomes 0 and not 6, and its items stay. The 64
    // characters overwritten from 400 on stay valid Base64 and spoil 48 bytes, so the damage shows
    // only after deciphering.
    const Case cases[] = {
        {"cut off", good.substr(0, good.size() / 2), before, 6, 5},
        {"cut off, and so is the one before", good.substr(0, good.size() / 2), before.substr(64), 0, 0},
        {"overwritten in the middle", std::string(good).replace(400, 64, std::string(64, 'A')), "", 0, 0},
        {"no Base64", "?", "", 0, 0},
        {"gone", "", before, 6, 5},
        {"something else", "AAAA", "", 0, 0},
        {"no JSON", cipher(R"({"StorageHotel":{"maxLevel":7)"), "", 0, 0},
        {"no object", cipher("[7]"), "", 0, 0},
        {"a root of a wrong kind", cipher(R"({"StorageHotel":5})"), before, 6, 5},
        {"a member of a wrong kind", cipher(R"({"StorageHotel":{"maxLevel":"x","itemData":{"1":5}}})"), before, 0, 5},
    };
    for (const Case& one : cases) {
        CAPTURE(one.What);
        Json state = Json::Object({{"StorageData", one.Before}});
        Files::SetFolder(Folder::Player, folder.Path);
        // The previous state holds just the save. The same object then gets the other entries for
        // the current state.
        Files::Write(Folder::Player, "preferences.previous.json", state.Write());
        state.Set("StorageData", one.Stored);
        state.Set("StorageVersion", cipher("90"));
        state.Set("RemoteStorageVersion", "damaged");
        state.Set("RemoteVersionLocal", cipher("88"));
        state.Set("RunOnce", "True");
        Files::Write(Folder::Player, "preferences.json", state.Write());

        Run run(folder);
        run.Start();
        // The items decide, not the level, because the save with the misfitting level is read
        // although its level is 0.
        bool isLost = one.Items == 0;
        CHECK(run.Hotel().MaxLevel == one.MaxLevel);
        CHECK(run.Hotel().ItemData.Get(1) == one.Items);
        CHECK(run.Kept.GetText("StorageDataUnreadable1") == one.Stored);
        CHECK(run.Manager.LocalVersion() == 90);
        CHECK(run.Manager.RemoteVersionACK() == 0);
        CHECK(run.Manager.RemoteVersionSYN() == (isLost ? 0 : 88));  // a lost save must not replace the server's
        // A lost save begins anew, so what is done once may be done again; a recovered one
        // remembers that it was done.
        CHECK(run.Manager.RunOnce([] {}) == isLost);
    }
}

TEST_CASE("an older game may write the player's files in between") {
    TestFolder folder;
    for (int level : {11005, 11006, 11007}) {
        Run run(folder);
        run.Start();
        CHECK(run.Hotel().MaxLevel == (level == 11005 ? 0 : level - 1));
        run.Hotel().MaxLevel = level;
        run.Manager.SaveToLocal();
        // The file is changed behind the game's back below, so the game's own writing has to be
        // finished first.
        run.Kept.Flush();

        // It knows no checksum, and keeps that as it found it.
        const std::string path = folder.Path + "/preferences.json";
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        Json values = Json::Parse(text.str());
        // The level is different in each round, so the text changes every time while the checksum
        // in it stays the old one.
        values.Set("volume", level);
        // The stream is a temporary and closes at the end of the statement, which puts the text
        // into the file.
        std::ofstream(path) << values.Write();
    }
}

TEST_CASE("one flipped bit anywhere in the stored state costs no more than the last change") {
    TestFolder folder;
    constexpr int Levels[] = {11005, 11006, 11007};
    for (int level : Levels) {
        Run run(folder);
        run.Start();
        // Used up in the first run, so that a state which has lost this mark would show below.
        run.Manager.RunOnce([&] { run.Hotel().DiamondData.SetValue(30); });
        run.Hotel().MaxLevel = level;
        // Level, diamonds and item carry the same number, so a mixture of two states can't pass
        // for either of them.
        run.Hotel().DiamondData.SetValue(level);
        run.Hotel().ItemData.Set(1, level);
        run.Manager.SaveToLocal();
    }
    const std::string path = folder.Path + "/preferences.json";
    std::ostringstream whole;
    whole << std::ifstream(path).rdbuf();
    const std::string stored = whole.str();
    const std::string before = folder.Path + "/preferences.previous.json", keptBefore = folder.Path + "/before";
    // Kept aside, because a run may write its own previous state, and each flip has to begin with
    // the same files.
    std::filesystem::copy_file(before, keptBefore);

    const int flips = LongRun::IsOn() ? 20'000 : 400;
    // A fixed seed gives the same bits in each execution, so a failure can be repeated.
    std::mt19937 random(7);
    for (int i = 0; i < flips; ++i) {
        const size_t bit = random() % (stored.size() * 8);
        CAPTURE(bit);
        std::string damaged = stored;
        // Bit 19, for instance, is in byte 2, as 19 / 8 is 2, and has the mask 1 << 3, as 19 % 8
        // is 3.
        damaged[bit / 8] = char(damaged[bit / 8] ^ (1 << bit % 8));
        std::ofstream(path) << damaged;
        std::filesystem::remove(folder.Path + "/preferences.damaged1.json");
        std::filesystem::copy_file(keptBefore, before, std::filesystem::copy_options::overwrite_existing);

        Log::SetSink([](LogLevel, std::string_view) {});  // each is told
        Run run(folder);
        run.Start();
        const int level = run.Hotel().MaxLevel;
        // Either the last state or the one before it is accepted, 11007 or 11006; the oldest would
        // be too great a loss.
        CHECK((level == Levels[2] || level == Levels[1]));
        CHECK(run.Hotel().DiamondData.GetValue() == level);
        CHECK(run.Hotel().ItemData.Get(1) == level);
        CHECK_FALSE(run.Manager.RunOnce([] {}));
        Files::SetFolder(Folder::Player, "");  // nothing more comes to disk
    }
}

TEST_CASE("the server's save takes the place of this one only if it is one") {
    TestFolder folder;
    Run run(folder);
    run.Start();
    StorageHotel* hotel = &run.Hotel();
    hotel->MaxLevel = 11005;
    hotel->DiamondData.SetValue(50);
    hotel->ItemData.Set(1, 2);
    run.Manager.SetLocalVersion(10);
    std::string own = run.Manager.ToJson();
    // The text with the item key "x" is refused as a whole, though its level is fine. The player's
    // own save is treated more mildly, where a misfitting member is merely left out.
    for (const char* text : {"", "null", "{}", "[]", "<html>", R"({"Storage":{}})", R"({"StorageHotel":7})",
                             R"({"StorageHotel":{"maxLevel":11009,"itemData":{"x":1}}})", R"({"StorageHotel":{})"}) {
        CAPTURE(text);
        CHECK_FALSE(run.Manager.Replace(text, 30));
        CHECK(run.Manager.ToJson() == own);
        CHECK(run.Manager.LocalVersion() == 10);
    }
    // A root that the game doesn't know is no reason to refuse, as long as a known one is there.
    CHECK(run.Manager.Replace(R"({"StorageHotel":{"maxLevel":11009,"itemData":{"3":4}},"StorageOld":{}})", 30));
    // The records are refilled in place, so pointers to them stay valid.
    CHECK(&run.Hotel() == hotel);
    CHECK(hotel->MaxLevel == 11009);
    // The server's text names no diamonds, so the 50 go: the save is replaced and not merged. Item
    // 1 goes for the same reason.
    CHECK(hotel->DiamondData.GetValue() == 0);
    CHECK(hotel->ItemData.Keys() == std::vector{3});
    CHECK(run.Manager.LocalVersion() == 30);
    CHECK(run.Manager.RemoteVersionACK() == 30);
    CHECK(run.Manager.RemoteVersionSYN() == 30);

    ProfileSync::Install();
    std::string told;
    using namespace Ferrunkit::SDKEvents;
    auto& bus = Ferrunkit::EventManager::Instance();
    bus.Subscribe<ProfileReplacedEvent>(
        [&](const ProfileReplacedEvent& event) { told += event.Clear ? "clear " : ""; });
    bus.Subscribe<ProfileResolvedEvent>([&](const ProfileResolvedEvent& event) { told += event.Server ? "done" : ""; });
    // Used up here, so that the last check can show that ClearAll gives it back.
    run.Manager.RunOnce([] {});
    run.Manager.ClearAll();
    CHECK(told == "clear done");
    CHECK(hotel->MaxLevel == 0);
    CHECK(run.Manager.LocalVersion() == 0);
    CHECK(run.SavedVersion() == 0);
    CHECK(run.Manager.RunOnce([] {}));
}

TEST_CASE("a game that is killed at any moment, again and again, goes on where it was") {
    // The last argument of 0 leaves a TMPDIR that is already set alone. This has to come before
    // the folder is made.
    if (std::filesystem::is_directory("/dev/shm")) setenv("TMPDIR", "/dev/shm", 0);  // spares the disk
    TestFolder folder;
    const int rounds = LongRun::IsOn() ? 500 : 25;
    int reached = 0;
    for (int round = 0; round < rounds; ++round) {
        int saved[2];
        REQUIRE(pipe(saved) == 0);
        pid_t game = fork();
        // The child plays until it is killed and must never get back into the test, hence _exit,
        // which runs no destructors and so leaves the shared folder in place.
        if (game == 0) {
            Run run(folder);
            run.Start();
            for (int level = run.Hotel().MaxLevel + 1;; ++level) {
                run.Hotel().MaxLevel = level;
                // Ties an item to the level: at level 250, key 50 holds 250. A save with the one
                // but not the other would be noticed.
                run.Hotel().ItemData.Set(level % 100, level);
                run.Frame(1.1);  // saves in the background
                // Changed after the frame that may already have saved the level, so the room can
                // be behind by one, but not by more.
                run.Home().CurrentRoom = level;
                run.Manager.SaveToLocal();
                // A level is reported only after Flush has succeeded, so the parent may demand
                // each number that it reads.
                if (!run.Kept.Flush() || write(saved[1], &level, sizeof level) != sizeof level) _exit(1);
            }
        }
        // As long as the parent holds this end open, the reading loop below would never see the
        // end of the pipe.
        close(saved[1]);
        int level = 0;
        // Waits for the first level, so that each round gets at least one further. The last check
        // counts on that.
        REQUIRE(read(saved[0], &level, sizeof level) == sizeof level);
        // Spreads the kill over three milliseconds: 0, 373, 746 microseconds and so on, and 357 in
        // round 9, where 3357 goes past 3000.
        usleep(round * 373 % 3000);
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        // Takes what is still in the pipe, so that level ends as the last one reported.
        while (read(saved[0], &level, sizeof level) == sizeof level) {
        }
        close(saved[0]);

        Run run(folder);
        run.Start();
        reached = run.Hotel().MaxLevel;
        // The save may be ahead of the report if the child was killed between writing the file and
        // writing to the pipe.
        CHECK(reached >= level);
        CHECK(run.Hotel().ItemData.Get(reached % 100) == reached);
        CHECK(reached - run.Home().CurrentRoom <= 1);
        CHECK_FALSE(run.Kept.Has("StorageDataUnreadable1"));
    }
    CHECK(reached >= rounds);
}
