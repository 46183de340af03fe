// The game against a server that was written in another language from the same schemas.
#include "app/platform/PlatformBridge.h"
#include "engine/net/HttpClient.h"
#include "helpers.pb.h"
#include "net/Routes.h"
#include "net/ServerGame.h"
#include "profile.pb.h"

TEST_CASE("what a server answers is what the caller hears") {
    TestServer server;
    ServerGame game(server);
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

TEST_CASE("requests that make no sense are refused, and don't end the server") {
    TestServer server;
    ServerGame game(server);
    struct {
        const char *Header, *Value;
        int Status;
    } cases[] = {{"x-accept-gzip", "0", 400}, {"x-gzip", "1", 400}, {"content-length", "600", 0}};  // it breaks off
    for (auto& bad : cases) {
        CAPTURE(bad.Header);
        std::optional<int> status;
        HttpClient::Instance().Send({.Url = server.Address + "/client_config",
                                     .Method = HttpMethod::Post,
                                     .Headers = {{"x-method", "GET"}, {bad.Header, bad.Value}},
                                     .Body = "\xff\xfe\xfd\xfc\xfb\xfa",
                                     .Timeout = 0.5,
                                     .OnEnd = [&](const HttpReply& reply) { status = reply.Status; }});
        REQUIRE(game.WaitUntil([&] { return status.has_value(); }));
        CHECK(*status == bad.Status);
    }
    CHECK(game.Ask("minSupportAppVer").Config == R"({"google":1})");
}

TEST_CASE("the server's time goes on with the device's clock as long as that can be trusted") {
    TestServer server;
    ServerGame game(server);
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

TEST_CASE("a late refusal of an old token leaves the new login alone") {
    TestServer server;
    ServerGame game(server);
    REQUIRE(game.Login());
    bool isRefused = false;
    CGetConfig request;
    request.set_route(R"({"answer": {"headers": {"x-errno": "16"}, "delay": 500}})");
    APIManager::Instance().Send<CGetConfig, SGetConfig>(request, nullptr, [&](auto...) { isRefused = true; });
    game.Frames(2);
    AccountManager::Instance().OnTokenExpire();  // as another request has heard
    CHECK(game.WaitUntil([&] { return isRefused && AccountManager::Instance().HasLogin(); }));
    game.Frames(5);
    CHECK(game.Seen({"Login"}) == "Login Login ");
}

TEST_CASE("a request is compressed when it is longer than 1024 bytes, if its route allows it") {
    TestServer server;
    ServerGame game(server);
    REQUIRE(game.Login());
    for (size_t size : {1024, 1025}) {
        CUploadFile upload;
        upload.mutable_file()->set_file_data(std::string(size - 6, 'x'));  // beside tags and lengths
        REQUIRE(upload.ByteSizeLong() == size);
        bool isDone = false;
        APIManager::Instance().Send<CUploadFile, SUploadFile>(upload, [&](auto&) { isDone = true; });
        CHECK(game.WaitUntil([&] { return isDone; }));
    }
    CHECK(game.Seen({"UploadFile"}) == "UploadFile UploadFile(compressed) ");
}

TEST_CASE("the server speaks unasked while the player is logged in") {
    TestServer server;
    // No request of the game travels this way, so one gets a route for it.
    static const RouteSet bySocket("SocketTest", {{"CListProfiles", {.Scheme = "wss", .Gzip = true}}});
    ServerGame game(server);
    ConfigurationController::Instance().SocketIoEnabled = true;
    APIManager& api = APIManager::Instance();
    auto isConnected = [&] { return api.WebsocketConnected(); };
    game.Run(15);
    CHECK_FALSE(isConnected());
    REQUIRE(game.Login());
    CHECK(game.WaitUntil(isConnected));

    uint64_t pushed = 0;
    api.OnPush<SHeartBeat>([](auto&) { FAIL("the later one takes its place"); });
    api.OnPush<SHeartBeat>([&](const SHeartBeat& beat) { pushed += beat.timestamp(); });
    game.Ask(R"({"emit": [["/push", "SHeartBeat", {"hex": "0801"}], ["/push", "Nonsense", {"hex": "00"}], ["/push"],
                          ["/push", "SHeartBeat", {"hex": "ffff"}], ["/debug", "hello"], ["/push", "SHeartBeat"],
                          ["/push", "SHeartBeat", {"hex": "0802"}]]})");
    CHECK(game.WaitUntil([&] { return pushed == 3; }));

    CListProfiles request;
    request.add_routes(std::string(2000, 'x'));
    bool isAnswered = false;
    api.Send<CListProfiles, SListProfiles>(request, [&](auto&) { isAnswered = true; });
    CHECK(game.WaitUntil([&] { return isAnswered; }));
    CHECK(game.Seen({"ListProfiles", "push connection"}) == "push connection ListProfiles(compressed) ");

    game.Ask(R"({"drop": true})");
    CHECK(game.WaitUntil([&] { return !isConnected(); }));
    CHECK(game.WaitUntil(isConnected));

    // A packet with more attachments than any that the game knows ends the connection.
    game.Ask(
        R"({"emit": [["/push", "SHeartBeat", {"hex": "0804"}, {"hex": "00"}, {"hex": "00"}, {"hex": "00"}, {"hex": "00"}]]})");
    CHECK(game.WaitUntil([&] { return !isConnected(); }));
    CHECK(game.WaitUntil(isConnected));
    CHECK(pushed == 3);

    // A new login takes the channel along.
    game.Ask(R"({"set": {"token": null}})");
    api.HeartBeat();
    CHECK(game.WaitUntil([&] { return !isConnected(); }));
    CHECK(game.WaitUntil(isConnected));
    CHECK(game.Seen({"push connection", "Login"}) == "push connection push connection Login push connection ");
}

TEST_CASE("a machine without a line reaches no server but one of its own") {
    struct Unplugged : PlatformBridge {
        bool IsNetworkReachable() override { return false; }
    };
    for (auto [address, isReached] :
         {std::pair("https://hotel.invalid", false), {"http://localhost:1", true}, {"", true}}) {
        CAPTURE(address);
        TestEngine engine;
        DeviceNetwork::Instance().Server = address;
        APIManager& api = APIManager::Instance();
        PlatformBridge::Use(std::make_unique<Unplugged>());
        engine.Run(1.1);
        CHECK(api.HasNetwork() == isReached);
    }
}
