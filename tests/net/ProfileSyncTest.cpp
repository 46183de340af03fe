/*
 * Checks how the save and the server's copy are matched by their version numbers: at a login,
 * during an upload, and when the player changes while an upload is under way. A test sets the copy
 * through game.Ask() and the three local versions through the StorageManager, starts ProfileSync,
 * and waits until a callback or a version shows the outcome. LocalVersion counts the changes of
 * the save, SYN is the version last sent and ACK the one last confirmed. These singletons are
 * shared by all cases of a test, so each case sets the versions it needs anew.
 */
#include "net/account/ProfileSync.h"

#include "net/ServerGame.h"

namespace {
// A player who has logged in, and whose save is uploaded only when the test says so.
struct SavedGame : ServerGame {
    // Automatic uploads are turned off after the login, since one of them would move the very
    // versions that the tests set by hand.
    explicit SavedGame(const TestServer& server) : ServerGame(server) {
        REQUIRE(Login());
        StorageManager::Instance().SetUpload({.CanUpload = [] { return false; }});
        FrameTime = 0;  // from time to time the save notes things of its own, and each counts as a change
    }
};
}  // namespace

TEST_CASE("the save and its copy on the server find together") {
    TestServer server;
    SavedGame game(server);
    StorageManager& storage = StorageManager::Instance();
    ProfileSync& sync = ProfileSync::Instance();

    enum { None, Own, Server };
    // The quotes are escaped because this save travels as a text inside another JSON.
    const std::string good = R"({\"StorageCommon\": {\"playerId\": 5}})";
    // If the server's version equals Sent or Acknowledged, its copy came from this device, and the
    // local save stays. Any other version means a conflict. Keeping the own save then takes the
    // local version past the server's, 30 + 1 = 31, so it counts as newer and can be uploaded;
    // taking the server's sets all three to 30. A copy that can't be read changes nothing.
    struct {
        const char* Name;
        uint64_t Acknowledged, Sent, Local;
        // Hides the enum value of the same name, but just within this struct; the cases and the
        // loop below mean the enum.
        uint64_t Server;
        std::string Json;
        bool IsForced;
        int Choice;  // None: nobody is asked
        uint64_t AcknowledgedThen, SentThen, LocalThen;
        bool IsServers;  // the save
    } cases[] = {
        {"the last upload had arrived", 10, 12, 15, 12, good, false, None, 12, 12, 15, false},
        {"none had", 10, 12, 15, 10, good, false, None, 10, 10, 15, false},
        {"another device has played, the player keeps this", 10, 12, 15, 30, good, false, Own, 30, 30, 31, false},
        {"the player takes that of the server", 10, 12, 15, 30, good, false, Server, 30, 30, 30, true},
        {"the server leaves no choice", 10, 12, 15, 30, good, true, None, 30, 30, 30, true},
        {"its save can't be read", 10, 12, 15, 30, "{", true, None, 10, 12, 15, false},
        {"and the player wants it", 10, 12, 15, 30, "", false, Server, 10, 12, 15, false},
    };
    for (auto& meeting : cases) {
        CAPTURE(meeting.Name);
        StorageCommon& common = *storage.GetStorage<StorageCommon>();
        // The server's save has player 5, so the id tells at the end whose save is in use.
        common.PlayerId = 4711;
        game.Ask(R"({"set": {"disagrees": true, "profile": {"version": )" + std::to_string(meeting.Server) +
                 R"(, "json": ")" + meeting.Json + R"(", "force": )" + (meeting.IsForced ? "true" : "false") + "}}}");
        storage.SetRemoteVersionACK(meeting.Acknowledged);
        storage.SetRemoteVersionSYN(meeting.Sent);
        storage.SetLocalVersion(meeting.Local);
        // -1 means that no answer has come yet; the callback makes it 0 or 1.
        int result = -1;
        sync.GetOrCreateProfile([&](bool done) { result = done; });
        CHECK(game.WaitUntil([&] { return result >= 0 || sync.InConflictProfile(); }));
        bool isRead = meeting.Json == good;
        if (meeting.Choice != None) {
            // As long as the player hasn't chosen, the callback has to wait.
            CHECK(result == -1);
            REQUIRE(sync.InConflictProfile());
            CHECK(sync.ResolveProfileConfict(meeting.Choice == Server) == isRead);
        }
        CHECK(result == isRead);
        // Also after a copy that couldn't be read the conflict is over, with result 0.
        CHECK_FALSE(sync.InConflictProfile());
        CHECK(storage.RemoteVersionACK() == meeting.AcknowledgedThen);
        CHECK(storage.RemoteVersionSYN() == meeting.SentThen);
        CHECK(storage.LocalVersion() == meeting.LocalThen);
        CHECK((common.PlayerId == 5) == meeting.IsServers);
    }
}

TEST_CASE("an upload goes on from what the server has") {
    TestServer server;
    SavedGame game(server);
    StorageManager& storage = StorageManager::Instance();

    // In the second case the server already has version 12, whose answer got lost. The first step
    // just confirms that one, so both numbers stand at 12 while the local version is 15. In the
    // other cases 15 is sent and confirmed at once.
    struct {
        const char* Name;
        std::string OnServer;
        uint64_t Sent, AcknowledgedThen, SentThen;
    } cases[] = {
        {"it has what it acknowledged", R"({"version": 10})", 10, 15, 15},
        {"it has an upload of which nothing was heard", R"({"version": 12})", 12, 12, 12},
        {"it has lost its copy", "null", 10, 15, 15},
    };
    for (auto& upload : cases) {
        CAPTURE(upload.Name);
        game.Ask(R"({"set": {"profile": )" + upload.OnServer + "}}");
        storage.SetRemoteVersionACK(10);
        storage.SetRemoteVersionSYN(upload.Sent);
        storage.SetLocalVersion(15);
        ProfileSync::Instance().UploadNow();
        // Each case starts with 10 confirmed, so any other number means that the answer has
        // arrived.
        CHECK(game.WaitUntil([&] { return storage.RemoteVersionACK() != 10; }));
        CHECK(storage.RemoteVersionACK() == upload.AcknowledgedThen);
        CHECK(storage.RemoteVersionSYN() == upload.SentThen);
    }
}

TEST_CASE("an upload of one player isn't taken for the copy of the next") {
    TestServer server;
    SavedGame game(server);
    StorageManager& storage = StorageManager::Instance();
    game.Ask(R"({"set": {"profile": {"version": 10}, "slow": "GetProfile"}})");
    game.Seen({});
    storage.SetRemoteVersionACK(10);
    storage.SetLocalVersion(15);
    ProfileSync::Instance().UploadNow();
    // The player changes while the upload of the previous one is still unanswered. Its late answer
    // must not bring back the versions forgotten in the next line.
    storage.GetStorage<StorageCommon>()->PlayerId = 4712;
    storage.ForgetServerVersions();
    // Doctest runs the whole test once for each SUBCASE. Here the login below waits until the
    // server has seen the upload; the empty one goes on at once, so that both requests are under
    // way together.
    SUBCASE("answered before the next login") {
        while (game.Seen({"UpdateProfile"}).empty()) {
        }
        game.Ask("");
    }
    SUBCASE("answered while the server is asked for the next player's copy") {}

    int result = -1;
    ProfileSync::Instance().GetOrCreateProfile([&](bool done) { result = done; });
    CHECK(game.WaitUntil([&] {
        ProfileSync::Instance().UploadNow();  // has to wait for the copy
        return result >= 0 || ProfileSync::Instance().InConflictProfile();
    }));
    // The new player has confirmed nothing, so the copy on the server is foreign to him and he has
    // to be asked. If the old answer had counted, its version would be taken for his own, and the
    // conflict would go unnoticed.
    CHECK(ProfileSync::Instance().InConflictProfile());
    CHECK(storage.RemoteVersionSYN() == 0);
    CHECK(storage.RemoteVersionACK() == 0);
}
