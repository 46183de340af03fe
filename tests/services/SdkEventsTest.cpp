#include "TestGame.h"
#include "assets/download/AssetEvents.h"
#include "net/NetEvents.h"
#include "net/account/AccountManager.h"
#include "net/account/ProfileSync.h"
#include "player/scene/SceneFsm.h"
#include "save/StorageEvents.h"
#include "ui/notices/NoticeController.h"
#include "ui/texts/LocalizationManager.h"

using namespace Ferrunkit::SDKEvents;

template <class Event>
static Event FromOutside() {
    return Ferrunkit::EventManager::Instance().Trigger<Event>();
}

TEST_CASE("a burst of downloads is followed up once, a second after the last") {
    TestGame game;
    game.Run(1.5);
    std::string heard;
    EventDispatcher::Instance().AddEventListener(EventEnum::DOWNLOAD_FINISH, [&](auto&) { heard += "finish"; });
    for (int file = 0; file < 4; ++file) {
        FromOutside<DownloadFileEvent>().Data("some.ab", "finish", 100).Trigger();
        game.Run(0.7);
    }
    CHECK(heard == "");
    game.Run(2);
    CHECK(heard == "finish");
}

TEST_CASE("a login elsewhere must be acknowledged, and no other message takes its place") {
    TestGame game;
    FromOutside<AccountLoginOtherDeviceEvent>().Trigger();
    FromOutside<DownloadFileEvent>().Data("some.ab", "DiskFullException", 0).Trigger();
    game.Run(0.5);
    CHECK(game.Text("MiddleGroup/Title") == Localized("UI_errmsg_duplicate_login_native"));
    CHECK_FALSE(game.Find("Notice/Root/BGGroup/CloseButton"));
    CHECK(NoticeController::IsLockSystemBack());
    game.Click("YesButton");
    CHECK(game.Text("MiddleGroup/Title") == Localized("UI_storagefull_notice_text"));
    CHECK(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Login; }));
}

TEST_CASE("only a version that is a higher number makes a gift due") {
    TestGame game;
    struct {
        const char *Old, *New;
        bool IsDue;
    } cases[] = {{"58", "57", false}, {"x", "58", false}, {"57", "1.2.3", false}, {"57", "58", true}};
    for (auto [before, now, isDue] : cases) {
        FromOutside<NativeVersionChanged>().Data(before, now).Trigger();
        CHECK(Save::Hotel().CanGetNewVersionReward == isDue);
    }
}

TEST_CASE("the news of a login elsewhere comes again when it was swept away unanswered") {
    TestGame game;
    Ferrunkit::Account::AccountManager::Instance().OnRefreshTokenExpire();
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(NoticeController::Path)); }, 1));
    TestGame::Window(NoticeController::Path)->CloseWindowWithinUIMgr(true);
    game.Frames(2);
    REQUIRE(!TestGame::Window(NoticeController::Path));
    game.Run(2);
    game.Click("YesButton");
    game.Run(1);
    REQUIRE(game.RunToHome());
    game.Run(2);
    CHECK(!TestGame::Window(NoticeController::Path));
}
