#include <filesystem>

#include "TestGame.h"
#include "engine/data/Preferences.h"
#include "net/APIManager.h"
#include "net/TestServer.h"
#include "net/account/AccountManager.h"
#include "net/account/ProfileSync.h"
#include "net/server/LocalServer.h"
#include "player/scene/SceneFsm.h"
#include "save/StorageManager.h"
#include "services/binding/ChooseProgressController.h"

namespace {

namespace fs = std::filesystem;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Network::API::DeviceNetwork;

struct Progress {
    int Level, Diamonds;
    bool operator==(const Progress&) const = default;

    static Progress OfSave() { return {Save::Hotel().MaxLevel, Save::Hotel().DiamondData.GetValue()}; }
    void PutIntoSave() const {
        Save::Hotel().MaxLevel = Level;
        Save::Hotel().DiamondData.SetValue(Diamonds);
    }
};
constexpr Progress OnPhone{11005, 500}, OnTablet{11009, 80};

// A phone and a tablet that take turns at one server. Each has its own preferences, and in them its save and its login.
class TwoDevices {
    std::string _server;
    bool _swaps = false, _isOnline = true;

public:
    bool IsLoginLost = false;  // whatever is under way then is refused, with errors in the log
    TestGame Game{{.BeforeEachStart = [this] { Prepare(); }, .IsAtHome = false}};

    // The phone is connected and has its save on the server; the tablet has been played without a network.
    explicit TwoDevices(std::string server = "") : _server(std::move(server)) {
        RunToHomeOrQuestion();
        OnPhone.PutIntoSave();
        for (const char* button : {"IntegrationButton", "FacebookButton", "FirstButton"}) Game.Click(button);
        REQUIRE(Game.WaitUntil([] { return AccountManager::Instance().HasBindFacebook(); }));
        Upload();
        _isOnline = false;
        TakeOther();
        OnTablet.PutIntoSave();
        _isOnline = true;
    }

    void StartAgain() {
        Game.Restart(60);
        RunToHomeOrQuestion();
    }
    void TakeOther() {
        _swaps = true;
        StartAgain();
    }
    void Choose(bool cloud) {
        Game.Click(cloud ? "Progress1/Button" : "Progress2/Button");
        Game.Run(1);
        RunToHomeOrQuestion();
    }
    void Upload() {
        StorageManager& storage = StorageManager::Instance();
        storage.SetRemoteInterval(1);
        REQUIRE(
            Game.WaitUntil([&, version = storage.LocalVersion()] { return storage.RemoteVersionACK() >= version; }));
    }
    static bool IsAsked() { return ChooseProgressController::IsOpenWindow(); }

private:
    void RunToHomeOrQuestion() {
        REQUIRE(Game.WaitUntil([] { return IsAsked() || SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; }));
        if (!IsAsked()) Game.RunToHome();
    }

    void Prepare() {
        if (std::exchange(_swaps, false)) SwapPreferences(Game.PlayerFolder());
        if (std::exchange(IsLoginLost, false)) Log::SetSink([](LogLevel, std::string_view) {});
        Preferences::Instance().SetInt("GDPR", 1);
        DeviceNetwork::Instance().Server = _server;
        DeviceNetwork::Instance().Status = _isOnline ? DeviceNetwork::Local : DeviceNetwork::None;
    }

    static void SwapPreferences(const fs::path& folder) {
        fs::path other = folder / "other", aside = folder / "aside";
        fs::create_directories(other);
        fs::create_directories(aside);
        for (const char* name : {"preferences.json", "preferences.next.json", "preferences.previous.json"}) {
            if (fs::exists(folder / name)) fs::rename(folder / name, aside / name);
            if (fs::exists(other / name)) fs::rename(other / name, folder / name);
        }
        fs::rename(aside, other);
    }
};

void MeetAndChoose(const std::string& server, bool cloud) {
    TwoDevices devices(server);
    TestGame& game = devices.Game;
    devices.StartAgain();
    REQUIRE(devices.IsAsked());
    CHECK(game.Text("Progress1/Level").ends_with("\nLevel 5"));
    CHECK(game.Text("Progress1/Diamonds") == "500");
    CHECK(game.Text("Progress2/Diamonds") == "80");
    game.PressBack();
    game.Run(server.empty() ? 31 : 1);  // longer than a login may take: once is enough
    game.Picture("two-saves");

    Progress chosen = cloud ? OnPhone : OnTablet;
    devices.Choose(cloud);
    CHECK(Progress::OfSave() == chosen);
    CHECK(game.TryClick("IntegrationButton", 2));
    Save::Hotel().DiamondData.SetValue(++chosen.Diamonds);
    devices.Upload();

    devices.IsLoginLost = true;
    devices.TakeOther();  // the phone learns of that, and logs in anew
    REQUIRE(game.WaitUntil([&] { return game.Find("YesButton") || devices.IsAsked(); }));
    game.TryClick("YesButton", 2);  // unless the login screen has been quicker
    game.Run(1);
    REQUIRE(game.WaitUntil(&TwoDevices::IsAsked));
    devices.Choose(true);
    CHECK(Progress::OfSave() == chosen);
    devices.StartAgain();
    CHECK_FALSE(devices.IsAsked());
    CHECK(Progress::OfSave() == chosen);
}

}  // namespace

TEST_CASE("two devices with different saves meet on one account, and the player's choice holds on both") {
    for (bool cloud : {true, false}) {
        CAPTURE(cloud);
        MeetAndChoose("", cloud);
        TestServer server;
        REQUIRE(server.Address != "");
        MeetAndChoose(server.Address, cloud);
    }
}

TEST_CASE("of two presses on the two saves the first counts") {
    TwoDevices devices;
    devices.StartAgain();
    Ref<Node> cloud = devices.Game.Find("Progress1/Button");
    devices.Game.Click("Progress2/Button");
    devices.Game.Tap(*cloud);
    REQUIRE(devices.Game.RunToHome());
    CHECK(Progress::OfSave() == OnTablet);
}

TEST_CASE("a copy on the server that is no save isn't offered") {
    TestGame game;
    OnPhone.PutIntoSave();
    Json& copy = Ferrunkit::Network::LocalServer::Instance().Memory("profile");
    copy.Set("json", "{\"StorageHotel\": ");
    copy.Set("version", 1'000'000);
    game.ExpectError("nothing to choose");
    game.Run(32);
    CHECK_FALSE(TwoDevices::IsAsked());
    CHECK_FALSE(ProfileSync::Instance().InConflictProfile());
    CHECK(Progress::OfSave() == OnPhone);
}

TEST_CASE("a save that is chosen at home takes the game through a new loading") {
    TestGame game;
    OnTablet.PutIntoSave();
    Json& copy = Ferrunkit::Network::LocalServer::Instance().Memory("profile");
    copy.Set("json", StorageManager::Instance().ToJson());
    copy.Set("version", 1'000'000);
    OnPhone.PutIntoSave();
    REQUIRE(game.RunUntil(&TwoDevices::IsAsked, 35));
    game.Click("Progress1/Button");
    game.Click("YesButton");
    game.Run(1);
    REQUIRE(game.RunToHome());
    CHECK(Progress::OfSave() == OnTablet);
    CHECK(game.TryClick("HeadRoot", 2));
}
