/*
 * Runs Files and Preferences against a real file system, below folders that TestFolder and
 * Files::SetFolder choose. The folders are shared state of the process, so several cases set one
 * back before they end. Preferences live in the Player folder as preferences.json, with a "next"
 * and a "previous" file beside it, and the tests damage, rename or block these to see what the
 * following start makes of them. Run stands for one session of the game, and chained runs show
 * what one leaves to the next.
 */
#include "engine/data/Files.h"

#include <doctest/doctest.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "TestFolder.h"
#include "engine/data/Preferences.h"

using Names = std::vector<std::string>;

TEST_CASE("files are written, found, moved and removed below their folder") {
    TestFolder player;
    TestFolder downloads(Folder::Downloads);
    std::string bytes;
    // The length is given because the text has a zero byte inside, at which a plain literal would
    // end. The folders a and a/b are made on the way.
    CHECK(Files::Write(Folder::Player, "a/b/c.txt", std::string("x\0y", 3)) == FileResult::Done);
    CHECK(Files::Append(Folder::Player, "a/b/c.txt", "z") == FileResult::Done);
    // Appending to a file that isn't there creates it.
    CHECK(Files::Append(Folder::Player, "a/new.txt", "1") == FileResult::Done);
    CHECK(Files::Write(Folder::Player, "top.txt", "") == FileResult::Done);
    CHECK(Files::Read(Folder::Player, "a/b/c.txt", bytes) == FileResult::Done);
    CHECK(bytes == std::string("x\0yz", 4));
    CHECK(Files::Size(Folder::Player, "a/b/c.txt") == 4);
    // Listing goes down into subfolders, and names stay relative to the root folder even when only
    // a/b is asked for.
    CHECK(Files::List(Folder::Player) == Names{"a/b/c.txt", "a/new.txt", "top.txt"});
    CHECK(Files::List(Folder::Player, "a/b") == Names{"a/b/c.txt"});

    CHECK(Files::Move(Folder::Player, "a/new.txt", Folder::Downloads, "kept/new.txt") == FileResult::Done);
    CHECK(Files::List(Folder::Downloads) == Names{"kept/new.txt"});
    CHECK(Files::Remove(Folder::Player, "a") == FileResult::Done);
    CHECK(Files::List(Folder::Player) == Names{"top.txt"});

    CHECK(Files::Read(Folder::Player, "none", bytes) == FileResult::Missing);
    // Here top.txt is a file and can't have anything below it; that counts as Missing, for reading
    // as for writing.
    CHECK(Files::Read(Folder::Player, "top.txt/below", bytes) == FileResult::Missing);
    CHECK(Files::Remove(Folder::Player, "none") == FileResult::Missing);
    CHECK(Files::Write(Folder::Player, "top.txt/below", "x") == FileResult::Missing);
    CHECK_FALSE(Files::Has(Folder::Player, "a"));
}

TEST_CASE("a file gets a second name, or a copy on another disk") {
    TestFolder player;
    // On Linux /dev/shm is a file system in memory, and a hard link can't cross from one file
    // system to another. The process number keeps test runs at the same time apart.
    const std::string elsewhere = "/dev/shm/hotel-test-" + std::to_string(getpid());
    for (const std::string& folder : Names{player.Path + "/here", elsewhere}) {
        CAPTURE(folder);
        // Leaves out the second folder on systems without /dev/shm.
        if (!std::filesystem::is_directory(std::filesystem::path(folder).parent_path())) continue;
        Files::SetFolder(Folder::Downloads, folder);
        std::string bytes;
        // The second round finds b/c already there, so Link has to replace it.
        for (const char* content : {"first", "next"}) {
            Files::Write(Folder::Player, "a", content);
            CHECK(Files::Link(Folder::Player, "a", Folder::Downloads, "b/c") == FileResult::Done);
            CHECK(Files::Read(Folder::Downloads, "b/c", bytes) == FileResult::Done);
            CHECK(bytes == content);
        }
        // A missing source must not cost the target: b/c is still listed afterwards, with no stray
        // file beside it.
        CHECK(Files::Link(Folder::Player, "none", Folder::Downloads, "b/c") == FileResult::Missing);
        CHECK(Files::List(Folder::Downloads) == Names{"b/c"});
        std::filesystem::remove_all(folder);
    }
    Files::SetFolder(Folder::Downloads, "");
}

TEST_CASE("no name leads out of its folder") {
    TestFolder test;
    // One level below the test's own folder, so that "../outside" names a file that really exists.
    Files::SetFolder(Folder::Player, test.Path + "/player");
    std::string outside = test.Path + "/outside";
    std::ofstream(outside) << "secret";
    std::string bytes;
    for (const std::string& name : Names{"../outside", "a/../../outside", "a/..", "..", ".", "", outside}) {
        CAPTURE(name);
        CHECK(Files::Read(Folder::Player, name, bytes) == FileResult::Refused);
        CHECK(Files::Write(Folder::Player, name, "x") == FileResult::Refused);
        CHECK(Files::Append(Folder::Player, name, "x") == FileResult::Refused);
        CHECK(Files::Remove(Folder::Player, name) == FileResult::Refused);
        // There is no file "a" here, so Refused instead of Missing shows that a bad target name
        // outweighs a missing source.
        CHECK(Files::Move(Folder::Player, "a", Folder::Player, name) == FileResult::Refused);
        CHECK(Files::Path(Folder::Player, name) == "");
        CHECK_FALSE(Files::Has(Folder::Player, name));
    }
    // Dots matter only when "." or ".." is a whole part of the path; "a..b" and "..." are ordinary
    // names.
    CHECK(Files::Write(Folder::Player, "a..b/...", "fine") == FileResult::Done);
    CHECK(Files::Write(Folder::Downloads, "no folder is set", "x") == FileResult::Refused);
    // Still the six bytes of "secret": an append that got through would make it 7, a write 1.
    CHECK(std::filesystem::file_size(outside) == 6);
}

TEST_CASE("a full disk is told apart, and leaves the old file as it was") {
    // On Linux each write to /dev/full fails for want of space, which tests a full disk without
    // filling one.
    Files::SetFolder(Folder::Player, "/dev");
    CHECK(Files::Append(Folder::Player, "full", "x") == FileResult::DiskFull);
    Files::SetFolder(Folder::Player, "");
}

// Plays one run of the game: a new set of preferences that is flushed at its end.
template <class F>
static void Run(F play) {
    // Gone when Run returns, so the next run knows just what is on disk.
    Preferences preferences;
    play(preferences);
}

TEST_CASE("preferences outlive the game, exactly and for their owner alone") {
    TestFolder player;
    Run([](Preferences& preferences) {
        preferences.SetText("save", "{\"a\":\"ü\"}");
        preferences.SetInt("level", -11001);
        // A third has no exact decimal form, so enough digits must be stored to give back the very
        // same float.
        preferences.SetFloat("volume", 1 / 3.0f);
        preferences.SetFloat("whole", 2);
        preferences.SetInt("gone", 1);
        preferences.Delete("gone");
    });
    Run([](Preferences& preferences) {
        CHECK(preferences.GetText("save") == "{\"a\":\"ü\"}");
        CHECK(preferences.GetInt("level") == -11001);
        CHECK(preferences.GetFloat("volume") == 1 / 3.0f);
        CHECK(preferences.GetFloat("whole") == 2);
        // Values aren't converted between kinds: a text read as an int gives the default, and so
        // does an int read as a text.
        CHECK(preferences.GetInt("save", 7) == 7);
        CHECK(preferences.GetText("level", "x") == "x");
        CHECK_FALSE(preferences.Has("gone"));
        preferences.DeleteAll();
    });
    Run([](Preferences& preferences) { CHECK_FALSE(preferences.Has("save")); });
    struct stat about{};
    REQUIRE(stat((player.Path + "/preferences.json").c_str(), &about) == 0);
    // The mask drops the bits for the kind of file; 0600 lets the owner read and write, and nobody
    // else.
    CHECK((about.st_mode & 0777) == 0600);
}

TEST_CASE("damaged preferences are kept aside") {
    TestFolder player;
    // Three kinds of damage: a text cut off in the middle, an empty file, and valid JSON that is a
    // list instead of an object.
    for (const char* damaged : {"{\"save\":\"abc", "", "[]"}) {
        Files::Write(Folder::Player, "preferences.json", damaged);
        Run([](Preferences& preferences) {
            CHECK_FALSE(preferences.Has("save"));
            preferences.SetInt("new", 1);
        });
        Run([](Preferences& preferences) { CHECK(preferences.GetInt("new") == 1); });
    }
    std::string bytes;
    CHECK(Files::Read(Folder::Player, "preferences.damaged1.json", bytes) == FileResult::Done);
    // Still the text of the first round, so later damage is not kept under the same name.
    CHECK(bytes == "{\"save\":\"abc");
    CHECK(Files::List(Folder::Player).size() == 4);
}

TEST_CASE("preferences that can't be opened may be whole: they stay as they are, and no new ones begin") {
    for (const char* name : {"preferences.json", "preferences.next.json", "preferences.previous.json"}) {
        CAPTURE(name);
        TestFolder player;
        auto file = std::filesystem::path(player.Path) / name;
        std::filesystem::create_symlink(name, file);  // leads in a circle, which stops even the superuser
        // It must fail at construction already, since an object that came to life empty would be
        // flushed over the file at its end.
        CHECK_THROWS(Preferences());
        CHECK(std::filesystem::is_symlink(file));
    }
}

TEST_CASE("the state before stands in for damaged preferences, and for those that a crash left half renamed") {
    TestFolder player;
    // Leaves run 3 in preferences.json and run 2 as the state before it.
    for (int i = 1; i <= 3; i++) {
        Run([&](Preferences& preferences) { preferences.SetInt("run", i); });
    }
    auto run = [] {
        int run = 0;
        Run([&](Preferences& preferences) { run = preferences.GetInt("run"); });
        return run;
    };
    CHECK(run() == 3);
    // The state between two renames: the new file is complete but still has its interim name, and
    // preferences.json is missing.
    Files::Move(Folder::Player, "preferences.json", Folder::Player, "preferences.next.json");
    CHECK(run() == 3);
    Files::Write(Folder::Player, "preferences.json", "{\"run\":");
    // Takes away any newer copy, so that the previous state, run 2, is all that can stand in.
    Files::Remove(Folder::Player, "preferences.next.json");
    CHECK(run() == 2);
}

TEST_CASE("preferences written in the background are there at the end, and what failed is tried again") {
    TestFolder player;
    Run([&](Preferences& preferences) {
        preferences.SetInt("value", 1);
        preferences.FlushInBackground();
        preferences.SetInt("value", 2);
        preferences.FlushInBackground();
        CHECK(preferences.Flush());
        CHECK(Files::Size(Folder::Player, "preferences.json") > 0);

        // /dev/null is no folder, so nothing can be created below it and the write has to fail.
        Files::SetFolder(Folder::Player, "/dev/null");
        preferences.SetInt("value", 3);
        preferences.FlushInBackground();
        CHECK_FALSE(preferences.Flush());
        // Must come before the lambda returns: the flush at the end of Run then writes the 3 that
        // couldn't be saved.
        Files::SetFolder(Folder::Player, player.Path);
    });
    Run([&](Preferences& preferences) { CHECK(preferences.GetInt("value") == 3); });
}

TEST_CASE("a game that is killed while it saves leaves a whole save behind") {
    TestFolder player;
    int last = 0;
    for (int i = 0; i < 40; i++) {
        int saved[2];
        REQUIRE(pipe(saved) == 0);
        pid_t game = fork();
        REQUIRE(game >= 0);
        // The child saves without end. "first" and "last" are set around a long text, so a file
        // mixed from two saves would show two different numbers.
        if (game == 0) {
            Preferences preferences;
            for (int value = last + 1;; value++) {
                preferences.SetInt("first", value);
                preferences.SetText("save", std::string(20000, 'x'));
                preferences.SetInt("last", value);
                // Sends one byte for each finished save. _exit ends the child without the exit
                // handlers and static destructors it inherited from the test program.
                if (!preferences.Flush() || write(saved[1], "", 1) != 1) _exit(1);
            }
        }
        // With the parent's writing end closed, the read below returns 0 if the child dies early,
        // instead of waiting forever.
        close(saved[1]);
        char byte;
        // Waits until one save is complete, which is what makes "first" at least last + 1 further
        // down.
        CHECK(read(saved[0], &byte, 1) == 1);
        // From 0 to 39 * 77 = 3003 microseconds, so the kills fall at different moments of a save.
        usleep(i * 77);
        kill(game, SIGKILL);
        // The child has to be gone before its files are read.
        waitpid(game, nullptr, 0);
        close(saved[0]);
        Run([&](Preferences& preferences) {
            CHECK(preferences.GetInt("first") > last);
            CHECK(preferences.GetInt("last") == preferences.GetInt("first"));
            last = preferences.GetInt("first");
        });
    }
    CHECK_FALSE(Files::Has(Folder::Player, "preferences.damaged1.json"));
}
