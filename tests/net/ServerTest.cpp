// The game against a server that was written in another language from the same schemas.
#include <set>

#include "TestEngine.h"
#include "TestServer.h"
#include "app/platform/Settings.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/net/HttpClient.h"
#include "error_code.pb.h"
#include "helpers.pb.h"
#include "mail.pb.h"
#include "net/APIManager.h"
#include "net/Routes.h"
#include "net/account/AccountManager.h"
#include "others.pb.h"
#include "profile.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Network::API;
using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::LoginStatus;

struct ServerGame : TestEngine {
    explicit ServerGame(const std::string& address) {
        Log::SetSink([](LogLevel, std::string_view) {});  // errors are what these tests are about
        DeviceNetwork::Instance().Server = address;
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>()});
    }

    // Frames, with time for the other process, until it holds or some seconds have gone by.
    bool RunUntil(std::function<bool()> holds) {
        for (int i = 0; i < 2000 && !holds(); ++i) {
            Frame(Step);
            usleep(1000);
        }
        return holds();
    }

    struct Result {
        std::string Config;  // of a reply
        int Code = -1;       // of a failure
        std::string Text;
        bool HasReply = false;
        auto operator<=>(const Result&) const = default;
    };
    Result Ask(const std::string& route) {
        CGetConfig request;
        request.set_route(route);
        Result result;
        bool isDone = false;
        APIManager::Instance().Send<CGetConfig, SGetConfig>(
            request,
            [&](const SGetConfig& reply) {
                isDone = true;
                result.Config = reply.config().json();
            },
            [&](ErrorCode code, const std::string& text, const SGetConfig* reply) {
                isDone = true;
                result = {"", code, text, reply != nullptr};
            });
        CHECK_FALSE(isDone);
        CHECK(RunUntil([&] { return isDone; }));
        return result;
    }
    // What has reached the server since the last time.
    std::string Seen(const std::set<std::string>& wanted) {
        std::string names;
        const Json seen = Json::Parse(Ask(R"({"seen": true})").Config);
        for (const Json& request : seen) {
            if (!wanted.count(request["name"].Text())) continue;
            names += request["name"].Text() + (request["isCompressed"].Bool() ? "(compressed) " : " ");
        }
        return names;
    }
    bool Login() {
        int result = -1;
        AccountManager::Instance().Login([&](bool done) { result = done; });
        CHECK(RunUntil([&] { return result >= 0; }));
        return result == 1;
    }
};

TEST_CASE("what a server answers is what the caller hears") {
    TestServer server;
    REQUIRE(server.Address != "");
    ServerGame game(server.Address);
    std::string longText(3000, 'x');
    struct {
        std::string Route;
        ServerGame::Result Result;
    } cases[] = {
        {"minSupportAppVer", {R"({"google":1})"}},
        {R"({"answer": {"config": ")" + longText + R"("}})", {longText}},
        {R"({"answer": {"bytes": ""}})", {""}},
        {R"({"answer": {"headers": {"x-errno": "-5"}, "config": "fine"}})", {"fine"}},
        {R"({"answer": {"headers": {"x-errno": "18", "x-errmsg": "closed"}}})", {"", 18, "closed", true}},
        {R"({"answer": {"headers": {"x-errno": "12345", "x-errmsg": null}}})", {"", 12345, "Unknow", true}},
        {R"({"answer": {"headers": {"x-errno": null, "x-errmsg": null}}})", {"", 1, "Unknow", true}},
        {R"({"answer": {"headers": {"x-errno": "7up"}}})", {"", 1, "", true}},
        {R"({"answer": {"status": 503}})", {"", 6, "503"}},
        {R"({"answer": {"status": 302, "headers": {"location": "/announcement"}}})", {"", 6, "302"}},
        {R"({"answer": {"bytes": "ffffff"}})", {"", 1, "the reply is no SGetConfig"}},
        {R"({"answer": {"bytes": "00", "headers": {"x-gzip": "1"}}})",
         {"", 1, "the compressed reply can't be unpacked"}},
    };
    for (auto& expected : cases) {
        CAPTURE(expected.Route.substr(0, 80));
        auto result = game.Ask(expected.Route);
        CHECK(result.Config == expected.Result.Config);
        CHECK(result.Code == expected.Result.Code);
        CHECK(result.Text == expected.Result.Text);
        CHECK(result.HasReply == expected.Result.HasReply);
    }
}

TEST_CASE("the server's time goes on with the device's clock as long as that can be trusted") {
    TestServer server;
    REQUIRE(server.Address != "");
    ServerGame game(server.Address);
    APIManager& api = APIManager::Instance();
    Clock& clock = Clock::Instance();
    CHECK(api.GetServerTime() == uint64_t(clock.UtcMilliseconds()));

    game.Ask(R"({"answer": {"headers": {"x-server-time": ["soon", "5000000000000"]}}})");
    game.Ask(R"({"answer": {"headers": {"x-server-time": "0"}}})");
    const int64_t hours = 2 * 60 * 60 * 1000, synced = int64_t(api.GetLastSyncLocalTime());
    struct {
        int64_t Device, Server;  // milliseconds since they were compared
    } cases[] = {{0, 0}, {1000, 1000}, {hours, hours}, {hours + 1, 0}, {-1, 0}};
    for (auto& time : cases) {
        clock.SetUtc(synced + time.Device);
        CHECK(api.GetServerTime() == 5'000'000'000'000 + uint64_t(time.Server));
    }
}

TEST_CASE("a request is compressed when it is longer than 1024 bytes, if its route allows it") {
    TestServer server;
    REQUIRE(server.Address != "");
    ServerGame game(server.Address);
    REQUIRE(game.Login());
    for (size_t size : {1024, 1025}) {
        CUploadFile upload;
        upload.mutable_file()->set_file_data(std::string(size - 6, 'x'));  // beside tags and lengths
        REQUIRE(upload.ByteSizeLong() == size);
        bool isDone = false;
        APIManager::Instance().Send<CUploadFile, SUploadFile>(upload, [&](auto&) { isDone = true; });
        CHECK(game.RunUntil([&] { return isDone; }));
    }
    CHECK(game.Seen({"UploadFile"}) == "UploadFile UploadFile(compressed) ");
}

TEST_CASE("the player is kept logged in with what is left of a login") {
    TestServer server;
    REQUIRE(server.Address != "");
    struct {
        const char* Name;
        const char *Token, *RefreshToken;
        int Expire;  // milliseconds from the start; -1: unknown
        LoginStatus Status;
        const char* Seen;  // by the server, of a request that needs a login and what it takes
    } cases[] = {
        {"all is fine", "T", "R", 1000, LoginStatus::LOGIN, "ListMail "},
        {"nobody knows how long the token lasts", "T", "", -1, LoginStatus::LOGIN, "ListMail "},
        {"the token has run out", "T", "R", 0, LoginStatus::TOKEN_EXPIRED, "Login ListMail "},
        {"nothing is left", "", "", -1, LoginStatus::LOGOUT, "Login ListMail "},
        {"the server refuses the token", "old", "R", 1000, LoginStatus::LOGIN, "ListMail Login "},
        {"it does, and there is no other", "old", "", 1000, LoginStatus::LOGIN, "ListMail Login "},
        {"it refuses both", "old", "old", 1000, LoginStatus::LOGIN, "ListMail Login Login "},
    };
    for (auto& left : cases) {
        CAPTURE(left.Name);
        ServerGame(server.Address).Ask(R"({"set": {"token": "T", "refreshToken": "R"}, "seen": true})");
        ServerGame game(server.Address);
        int64_t start = Clock::Instance().UtcMilliseconds();
        Preferences& kept = Preferences::Instance();
        kept.SetText("token", left.Token);
        kept.SetText("refreshToken", left.RefreshToken);
        kept.SetText("tokenExpire", std::to_string(start + left.Expire));
        if (left.Expire < 0) kept.Delete("tokenExpire");

        AccountManager& account = AccountManager::Instance();
        CHECK(account.Status() == left.Status);
        account.Login();
        bool isAnswered = false;
        APIManager::Instance().Send<CListMail, SListMail>(
            {}, [&](auto&) { isAnswered = true; }, [&](auto...) { isAnswered = true; });
        CHECK(game.RunUntil([&] { return isAnswered && account.HasLogin(); }));
        CHECK(game.Seen({"Login", "ListMail"}) == left.Seen);
    }
}

TEST_CASE("the server speaks unasked while the player is logged in") {
    TestServer server;
    REQUIRE(server.Address != "");
    // No request of the game travels this way, so one gets a route for it.
    static const RouteSet bySocket("SocketTest", {{"CListProfiles", {.Scheme = "wss", .Gzip = true}}});
    ServerGame game(server.Address);
    ConfigurationController::Instance().SocketIoEnabled = true;
    APIManager& api = APIManager::Instance();
    auto isConnected = [&] { return api.WebsocketConnected(); };
    game.Run(15);
    CHECK_FALSE(isConnected());
    REQUIRE(game.Login());
    CHECK(game.RunUntil(isConnected));

    uint64_t pushed = 0;
    api.OnPush<SHeartBeat>([](auto&) { FAIL("the later one takes its place"); });
    api.OnPush<SHeartBeat>([&](const SHeartBeat& beat) { pushed += beat.timestamp(); });
    game.Ask(R"({"emit": [["/push", "SHeartBeat", {"hex": "0801"}], ["/push", "Nonsense", {"hex": "00"}], ["/push"],
                          ["/push", "SHeartBeat", {"hex": "ffff"}], ["/debug", "hello"], ["/push", "SHeartBeat"],
                          ["/push", "SHeartBeat", {"hex": "0802"}]]})");
    CHECK(game.RunUntil([&] { return pushed == 3; }));

    CListProfiles request;
    request.add_routes(std::string(2000, 'x'));
    bool isAnswered = false;
    api.Send<CListProfiles, SListProfiles>(request, [&](auto&) { isAnswered = true; });
    CHECK(game.RunUntil([&] { return isAnswered; }));
    CHECK(game.Seen({"ListProfiles", "push connection"}) == "push connection ListProfiles(compressed) ");

    game.Ask(R"({"drop": true})");
    CHECK(game.RunUntil([&] { return !isConnected(); }));
    CHECK(game.RunUntil(isConnected));

    // A new login takes the channel along.
    game.Ask(R"({"set": {"token": null}})");
    api.HeartBeat();
    CHECK(game.RunUntil([&] { return !isConnected(); }));
    CHECK(game.RunUntil(isConnected));
    CHECK(game.Seen({"push connection", "Login"}) == "push connection Login push connection ");
}
