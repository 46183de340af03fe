#pragma once
#include <set>

#include "TestEngine.h"
#include "app/platform/Settings.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "net/APIManager.h"
#include "net/TestServer.h"
#include "net/account/AccountManager.h"
#include "net/account/ProfileSync.h"
#include "others.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Network::API;
using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::LoginStatus;

// A game that plays against a server in another process.
struct ServerGame : TestEngine {
    explicit ServerGame(const TestServer& server) {
        REQUIRE(server.Address != "");
        Log::SetSink([](LogLevel, std::string_view) {});  // errors are what these tests are about
        DeviceNetwork::Instance().Server = server.Address;
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>()});
        ProfileSync::Install();
    }

    // How far each frame of waiting moves the game's clock. With 0 it stands still, however long the server takes.
    double FrameTime = Step;

    bool WaitUntil(const std::function<bool()>& holds) { return TestEngine::WaitUntil(holds, FrameTime); }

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
        CHECK(WaitUntil([&] { return isDone; }));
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
        CHECK(WaitUntil([&] { return result >= 0; }));
        return result == 1;
    }
};
