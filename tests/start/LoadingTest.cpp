#include <semaphore>

#include "LoopServer.h"
#include "app/platform/PlatformBridge.h"
#include "assets/download/AssetEvents.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "player/scene/UiLoadingController.h"
#include "services/content/ContentUpdates.h"
#include "services/content/NetworkSubSystem.h"
#include "start/WholeGame.h"
#include "ui/notices/NoticeController.h"
#include "ui/window/WaitingManager.h"

using Ferrunkit::Network::API::DeviceNetwork;

namespace {

// Content that is as far as the test says.
struct TestContent : ContentUpdates {
    static inline Progress Now;
    static inline AppVersion Version;
    static inline int Checks, Offline, Reloads;

    TestContent() {
        Now = {Progress::Ready};
        Version = AppVersion::Newest;
        Checks = Offline = Reloads = 0;
    }
    void StartOfflineMode() override { ++Offline; }
    void Reload(Delegate<void(bool)> onDone) override { ++Reloads, onDone(true); }
    void CheckAppVersion(Delegate<void(AppVersion)> onChecked) override { onChecked(Version); }
    std::shared_ptr<const Progress> BringUpToDate(SceneType) override {
        ++Checks;
        return {std::shared_ptr<void>(), &Now};
    }
};

// A game whose player has agreed long ago.
struct LoadingGame : TestFolder, WholeGame {
    explicit LoadingGame(std::function<void()> prepare = [] {})
        : WholeGame(*static_cast<TestFolder*>(this), [=] {
              Preferences::Instance().SetInt("GDPR", 1);
              ContentUpdates::Use(std::make_unique<TestContent>());
              prepare();
          }) {}
    float Bar() { return UIRoot::Instance().mUILoading->Get<Slider>("Slider")->Value(); }
    Ref<UIWindow> Notice() {
        Run(0.5);
        return Window(NoticeController::Path);
    }
};

}  // namespace

TEST_CASE("the bar follows what is loaded, and a lost connection asks the player") {
    for (bool tryAgain : {true, false}) {
        CAPTURE(tryAgain);
        LoadingGame game([] { TestContent::Now = {ContentUpdates::Progress::Loading, 0.5f}; });
        game.Run(5);
        CHECK(game.Bar() == doctest::Approx(0.75f * 0.4f).epsilon(0.02));
        TestContent::Now.State = ContentUpdates::Progress::Failed;
        auto notice = game.Notice();
        CHECK_FALSE(notice->Host().Find("Root/BGGroup/CloseButton")->IsOn());
        CHECK(TestContent::Checks == 1);
        TestContent::Now.State = ContentUpdates::Progress::Ready;
        Tap(game, notice, tryAgain ? "Root/ButtonGroup/YesButton" : "Root/ButtonGroup/NoButton");
        CHECK(game.RunToHome());
        CHECK(TestContent::Checks == 3);                    // again, and once more on the way home
        CHECK(TestContent::Offline == (tryAgain ? 0 : 2));  // each time before the servers would be asked
    }
}

TEST_CASE("who plays offline isn't asked again on the way home, however long the servers say nothing") {
    struct SilentContent : TestContent {
        double OfflineUntil = 0;
        void StartOfflineMode() override {
            TestContent::StartOfflineMode();
            OfflineUntil = Clock::Instance().SinceStart() + 11;
        }
        std::shared_ptr<const Progress> BringUpToDate(SceneType scene) override {
            Now.State = Clock::Instance().SinceStart() < OfflineUntil ? Progress::Ready : Progress::Failed;
            return TestContent::BringUpToDate(scene);
        }
    };
    std::binary_semaphore end(0);
    LoopServer server([&](int, const std::string&) { end.acquire(), end.release(); });
    LoadingGame game([&] {
        DeviceNetwork::Instance().Server = "http://" + server.Address;
        ContentUpdates::Use(std::make_unique<SilentContent>());
    });
    Tap(game, game.Notice(), "Root/ButtonGroup/NoButton");
    CHECK(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; }, 60));
    CHECK(TestContent::Checks == 3);
    end.release();
}

TEST_CASE("a player whose disk is full sees it above the picture behind the bar") {
    LoadingGame game([] { TestContent::Now = {ContentUpdates::Progress::Loading, 0.5f}; });
    game.Run(1);
    auto event = Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::ConfirmWindowEvent>();
    event.DescString = "UI_storagefull_notice_text";
    event.Trigger();
    auto notice = game.Notice();
    REQUIRE(notice);
    CHECK(notice->Host().Get<Label>("Root/MiddleGroup/Title")->Text().starts_with("Your disk is full"));
    CHECK(notice->Host().Get<Canvas>()->Order() > UIRoot::Instance().mUILoading->Get<Canvas>()->Order());
}

TEST_CASE("a game that is too old for the servers lets nobody pass") {
    LoadingGame game([] { TestContent::Version = ContentUpdates::AppVersion::Force; });
    for (const char* button : {"Root/ButtonGroup/YesButton", "Root/BGGroup/CloseButton"}) {
        Tap(game, game.Notice(), button);
        game.Run(1);
    }
    CHECK(game.Notice());
    CHECK(TestContent::Checks == 0);
}

TEST_CASE("without a network the game is played offline, until there is one") {
    LoadingGame game([] { DeviceNetwork::Instance().Status = DeviceNetwork::None; });
    CHECK(game.RunToHome());
    auto& network = Gameplay::NetworkSubSystem::Instance();
    CHECK_FALSE(network.UseNetwork());
    CHECK(TestContent::Offline > 0);
    CHECK(TestContent::Reloads == 0);
    DeviceNetwork::Instance().Status = DeviceNetwork::Local;
    game.Run(5);
    CHECK(network.UseNetwork());
    CHECK(TestContent::Reloads == 1);
}

TEST_CASE("the login repairs maps that are saved more than once, and comes to an end whatever the server does") {
    LoadingGame game;
    CHECK(game.RunToHome());
    auto& maps = game.Hotel().Maps;
    maps.Clear();
    struct {
        int Id;
        bool IsUnlocked;
    } saved[] = {{11, true}, {12, false}, {13, true}, {12, false}, {13, false}, {14, false}};
    for (auto& [id, isUnlocked] : saved) {
        auto map = Shared<StorageMap>::New();
        map->MapId = id;
        map->Unlock = isUnlocked;
        maps.Add(map);
    }
    DeviceNetwork::Instance().Status = DeviceNetwork::None;
    Ferrunkit::Account::AccountManager::Instance().Clear();
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Login});
    CHECK(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Login; }));
    CHECK(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Loading; }, 40));
    std::map<int, int> copies;  // whoever asks about another map gives it a record, too
    for (const auto& map : maps) {
        CHECK(++copies[map->MapId] == 1);
        if (map->MapId == 13) CHECK(map->Unlock);
    }
    CHECK(game.RunToHome());
    CHECK_FALSE(WaitingManager::IsOpening());
}

TEST_CASE("the picture behind the bar is that of the player's world") {
    LoadingGame game;
    Node& place = *UIRoot::Instance().mUILoading->Find("bgNode");
    CHECK(place.ChildCount() == 0);  // nobody knows the player yet
    REQUIRE(game.RunToHome());
    game.Run(0.5);
    auto load = [&](int level) {
        ClientMgr::Instance().SetCurLevelId(level);
        UIManager::Instance().ShowLoading();
        game.Frames(2);
        UIManager::Instance().HideLoading();
        return place.ChildCount() == 1 ? place.Child(0).Name : "";
    };
    CHECK(load(11003) == "World1Loading");
    CHECK(load(21001) == "World2Loading");
    UiLoadingController::SetLoadingTemplet("TarvikMaps/WorldCommon/Plane_Loading");
    CHECK(load(21001) == "Plane_Loading");
    CHECK(load(21001) == "World2Loading");
}

namespace {
struct Phone : Ferrunkit::PlatformBridge {
    Ferrunkit::DeviceFacts GetFacts() override { return {.HasNotch = true}; }
};
}  // namespace

TEST_CASE("windows hear when a phone is turned round") {
    LoadingGame game([] { Ferrunkit::PlatformBridge::Use(std::make_unique<Phone>()); });
    int turns = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::SCREEN_ORIENTATION_CHANGED,
                                                 [&](const BaseEvent&) { ++turns; });
    for (auto turned : {Orientation::LandscapeRight, Orientation::Portrait, Orientation::LandscapeRight,
                        Orientation::Unknown, Orientation::LandscapeLeft}) {
        Screen::Instance().Turned = turned;
        game.Frames(2);
    }
    CHECK(turns == 2);
    Ferrunkit::PlatformBridge::Instance().OnLowMemory();
    CHECK(game.RunToHome());
}
