#include <filesystem>

#include "TestGame.h"
#include "app/platform/DeviceNetwork.h"
#include "meta/scene/SceneFsm.h"
#include "net/TestServer.h"
#include "net/account/AccountManager.h"
#include "net/account/ProfileSync.h"
#include "net/server/LocalServer.h"
#include "services/binding/ChooseProgressController.h"

namespace {

namespace fs = std::filesystem;

// A phone and a tablet that take turns. Each has its preferences, and in them its save and login; the server is the same.
class TwoDevices {
public:
    explicit TwoDevices(const std::string& server) : _server(server), Game({.BeforeEachStart = [this] { Prepare(); }, .IsAtHome = false}) {
        ReachHome();
    }

    // Up to home, or to the question which save holds.
    void TakeOther() {
        _swaps = true;
        Game.Restart(60);
        ReachHome();
    }
    void ReachHome() {
        REQUIRE(Game.WaitUntil([] { return IsAsked() || IsHome(); }));
        if (!IsAsked()) Game.RunToHome();
    }
    void Play(int level, int diamonds) {
        Save::Hotel().MaxLevel = level;
        Save::Hotel().DiamondData.SetValue(diamonds);
        Save::Hotel().RateUsData.Finished = Save::Hotel().LikeUsData.IsLiked = true;
    }
    void Upload() {
        StorageManager& storage = StorageManager::Instance();
        uint64_t version = storage.LocalVersion();
        storage.SetRemoteInterval(1);
        REQUIRE(Game.WaitUntil([&] { return storage.RemoteVersionACK() >= version; }));
    }
    void SetOnline(bool isOnline) { _isOnline = isOnline, DeviceNetwork::Instance().IsOff = !isOnline; }
    static bool IsAsked() { return ChooseProgressController::IsOpenWindow(); }

private:
    static bool IsHome() { return SceneFsm::HasInstance() && SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; }

    void Prepare() {
        if (std::exchange(_swaps, false)) SwapPreferences(Game.PlayerFolder());
        Preferences::Instance().SetInt("GDPR", 1);
        DeviceNetwork::Instance().Server = _server;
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

    std::string _server;
    bool _swaps = false;

public:
    TestGame Game;
};

}  // namespace
