#include "TestGame.h"
#include "engine/data/Preferences.h"
#include "net/NetEvents.h"
#include "net/account/AccountManager.h"
#include "net/server/LocalServer.h"
#include "save/StorageManager.h"
#include "ui/notices/NoticeController.h"
#include "ui/texts/LocalizationManager.h"

namespace {

constexpr double UploadSeconds = 31;

// A player who has come far, and of whose save the server has a good copy.
struct SeasonedGame : TestGame {
    // The damage is done once, before the next start.
    explicit SeasonedGame(std::function<void()>& damage)
        : TestGame({.BeforeEachStart = [&damage] {
              if (auto once = std::exchange(damage, nullptr)) once();
          }}) {
        Save::Hotel().MaxLevel = 11004;
        Save::Hotel().DiamondData.SetValue(5000);
        Save::Hotel().StarData.SetValue(77);
        for (int change = 1; change <= 500; ++change) Save::Hotel().LastLevel = change;
        Run(UploadSeconds);
    }
};

// In both files of the preferences.
void Spoil(const char* key) {
    Preferences& preferences = Preferences::Instance();
    for (size_t length : {10, 9}) {
        preferences.SetText(key, preferences.GetText(key).substr(0, length));
        preferences.Flush();
    }
}

Json& CopyOnServer() { return Ferrunkit::Network::LocalServer::Instance().Memory("profile"); }
int LevelOnServer() { return Json::Parse(CopyOnServer()["json"].Text())["StorageHotel"]["maxLevel"].Int(); }

}  // namespace

TEST_CASE("a save that can't be read comes back from the server whole, whatever is left of the login") {
    for (int daysAway : {0, 8}) {  // a token lasts a week
        CAPTURE(daysAway);
        std::function<void()> damage;
        SeasonedGame game(damage);
        uint64_t player = Save::Common().PlayerId;
        damage = [] { Spoil("StorageData"); };
        game.ExpectError("the save can't be read");
        game.Restart(daysAway * 86'400);
        game.Run(UploadSeconds);

        CHECK(Save::Common().PlayerId == player);
        CHECK(Save::Hotel().MaxLevel == 11004);
        CHECK(Save::Hotel().DiamondData.GetValue() == 5000);
        CHECK(Save::Hotel().StarData.GetValue() == 77);
        CHECK(LevelOnServer() == 11004);
        CHECK(game.TryClick("IntegrationButton", 1));  // nothing stands in the player's way
    }
}

TEST_CASE("the server keeps its copy from a save that doesn't know it") {
    std::function<void()> damage;
    SeasonedGame game(damage);
    Save::Hotel().MaxLevel = 11001;
    StorageManager::Instance().ForgetServerVersions();
    game.Run(UploadSeconds);
    CHECK(LevelOnServer() == 11004);
}

TEST_CASE("the server's copy goes on following a save that has lost its version") {
    std::function<void()> damage;
    SeasonedGame game(damage);
    damage = [] { Spoil("StorageVersion"); };
    game.ExpectError("StorageVersion");
    game.Restart();
    Save::Hotel().MaxLevel = 11005;
    game.Run(UploadSeconds);
    CHECK(LevelOnServer() == 11005);
}

TEST_CASE("a copy on the server that can't be read keeps nobody waiting") {
    std::function<void()> damage;
    SeasonedGame game(damage);
    damage = [] {
        Spoil("StorageData");
        CopyOnServer().Set("json", R"({"StorageHotel": 5})");
    };
    game.ExpectError("the save can't be read");
    game.ExpectError("the server's save doesn't fit");
    game.Restart();
    CHECK(Clock::Instance().SinceStart() < 15);
    CHECK(Save::Hotel().DiamondData.GetValue() == 30);
}

TEST_CASE("a player whom the social network no longer trusts signs in anew") {
    using namespace Ferrunkit::SDKEvents;
    TestGame game;
    auto& events = Ferrunkit::EventManager::Instance();
    bool hasSignedIn = false;
    events.Subscribe<ReauthFacebookAccessTokenSuccessEvent>([&](auto&) { hasSignedIn = true; });
    events.Trigger<ReauthFacebookAccessTokenComfirmEvent>().Trigger();
    game.Click("YesButton");
    CHECK(game.RunUntil([&] { return hasSignedIn; }));
    CHECK(game.RunToHome());
    CHECK(Ferrunkit::Account::AccountManager::Instance().HasBindFacebook());
}

TEST_CASE("a player whose disk is full is told once, and is saved as soon as there is room") {
    TestGame game;
    auto isTold = [] { return bool(TestGame::Window(NoticeController::Path)); };
    game.ExpectError("the disk is full");
    game.Engine().AfterFrame = [next = game.PlayerFolder() + "/preferences.next.json~new"] {
        std::error_code isThere;
        std::filesystem::create_symlink("/dev/full", next, isThere);
    };
    Save::Hotel().DiamondData.SetValue(700);
    REQUIRE(game.RunUntil(isTold));
    CHECK(game.Text("MiddleGroup/Title") == Localized("UI_cant_save_text"));
    game.Click("ButtonGroup/YesButton");
    game.Run(5);
    CHECK_FALSE(isTold());

    game.Engine().AfterFrame = nullptr;
    game.Run(3);
    game.CutOff();
    CHECK(Save::Hotel().DiamondData.GetValue() == 700);
}
