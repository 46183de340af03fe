#pragma once
#include <optional>

#include "TestGame.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "net/APIManager.h"
#include "net/TestServer.h"
#include "others.pb.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/WaitingManager.h"

enum class Server { BuiltIn, OverHttp };

// In a test case: all that follows is played once against each.
inline Server EachServer() {
    Server server = Server::BuiltIn;
    SUBCASE("with the built-in server") {}
    SUBCASE("over HTTP") { server = Server::OverHttp; }
    return server;
}

struct ChosenServer {
    explicit ChosenServer(Server server) {
        if (server == Server::OverHttp) Process.emplace();
    }
    void Use() const {
        Preferences::Instance().SetInt("GDPR", 1);
        if (Process) Ferrunkit::Network::API::DeviceNetwork::Instance().Server = Process->Address;
    }
    std::optional<TestServer> Process;
};

// A player at home, who reads mail, swaps gifts and writes to support.
struct TestPost : private ChosenServer, TestGame {
    explicit TestPost(Server server = Server::BuiltIn)
        : ChosenServer(server), TestGame({.BeforeEachStart = [this] { Use(); }, .IsAtHome = false}) {
        WaitForHome();
    }
    void WaitForHome() {
        REQUIRE(WaitUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; }));
        RunToHome();
    }
    // The server's clock moves along.
    void ComeBackAfter(int64_t seconds) {
        if (Process) MoveServerClock(seconds);
        Restart(seconds);
        WaitForHome();
    }
    void ClickInMenu(std::string_view button) {
        Run(0.6);
        if (!TryClick(button)) {
            Click("IntegrationButton");
            Click(button);
        }
    }
    void WaitForSpinner() {
        REQUIRE(WaitUntil([] { return !WaitingManager::IsOpening(); }));
    }
    void SetOnline(bool isOnline) {
        using Ferrunkit::Network::API::DeviceNetwork;
        DeviceNetwork::Instance().Status = isOnline ? DeviceNetwork::Local : DeviceNetwork::None;
        Run(0.1);
    }
    std::vector<Ref<Node>> Rows() const {  // of the list on top
        Ref<Node> list = Find("Scroll View/Viewport/Content");
        return list ? list->Children() : std::vector<Ref<Node>>();
    }
    void Press(const Ref<Node>& row) {
        Ref<Node> button = row->Find("Button");
        REQUIRE(RunUntil([&] { return CanClick(*button); }));
        Tap(*button);
    }
    void Picture(const std::string& name) {
        if (!Process) TestGame::Picture(name, 0.8);
    }
    static int Owned(int itemId) { return HotelItemModel::Instance().ItemNumber(itemId); }

private:
    void MoveServerClock(int64_t seconds) {
        using namespace Ferrunkit::Network::API;
        uint64_t time = APIManager::Instance().GetServerTime() + uint64_t(seconds) * 1000;
        Protocol::CGetConfig request;
        request.set_route(Json::Object({{"set", Json::Object({{"now", time}})}}).Write());
        bool isAnswered = false;
        APIManager::Instance().Send<Protocol::CGetConfig, Protocol::SGetConfig>(request,
                                                                                [&](auto&) { isAnswered = true; });
        REQUIRE(WaitUntil([&] { return isAnswered; }));
    }
};
