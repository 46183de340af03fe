#include "GameWindows.h"
#include "TestFolder.h"
#include "app/entry/BackKey.h"
#include "engine/ui/Pointer.h"
#include "meta/scene/SceneFsm.h"
#include "net/account/AccountManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHotel.h"
#include "services/notices/NoticeController.h"

using Ferrunkit::Account::AccountManager;

namespace {

struct PlayerFolder {
    explicit PlayerFolder(const TestFolder& folder) { Files::SetFolder(Folder::Player, folder.Path); }
};

// The whole game, from its first scene on.
struct WholeGame : PlayerFolder, TestEngine {
    explicit WholeGame(const TestFolder& folder) : PlayerFolder(folder) {
        World::Instance().LoadScene("Start");
        Frames(1);
    }
    bool RunUntil(std::function<bool()> holds, double seconds = 20) {
        for (double passed = 0; passed < seconds && !holds(); passed += Step) Frames(1);
        return holds();
    }
    bool RunToHome() {
        return RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; });
    }
    static StorageHotel& Hotel() { return *StorageManager::Instance().GetStorage<StorageHotel>(); }
    static StorageCommon& Common() { return *StorageManager::Instance().GetStorage<StorageCommon>(); }
    static Ref<UIWindow> Window(const char* path) { return UIManager::Instance().GetOpenedWindowByPath(path); }
};

const char* const s_consent = "PrivacyPolicy/PrivacyPolicy";

}  // namespace

TEST_CASE("a new player agrees, is logged in and stands at the door; the next time everything is as it was") {
    TestFolder folder;
    uint64_t player = 0;
    {
        WholeGame game(folder);
        game.Run(10);
        auto consent = game.Window(s_consent);
        REQUIRE(consent);
        CHECK_FALSE(SceneFsm::Instance().ClientInited);
        Tap(game, consent, "Root/AgreeButton");

        auto bar = UIRoot::Instance().mUILoading->Get<Slider>("Slider");
        float shown = 0;
        bool isLoggedIn = false;
        while (SceneFsm::Instance().GetCurrSceneType() != SceneType::Home && Clock::Instance().Time() < 40) {
            game.Frames(1);
            CHECK(bar->Value() >= shown);
            shown = bar->Value();
            isLoggedIn |= AccountManager::Instance().HasLogin();
            if (!isLoggedIn) CHECK(shown <= 0.75f);
        }
        CHECK(shown == 1);
        CHECK(isLoggedIn);
        CHECK_FALSE(game.Window(s_consent));
        player = game.Common().PlayerId;
        CHECK(player != 0);
        CHECK(game.Hotel().DiamondData.GetValue() == 30);
        CHECK(game.Hotel().CoinData.Get(1)->GetValue() == 300);
        CHECK(game.Hotel().EnergyData.GetValue() == 5);
        game.Run(0.5);
        CHECK(game.Window("Home/HomeDoor"));
        CHECK_FALSE(UIRoot::Instance().mUILoading->IsActive());

        game.Hotel().DiamondData.SetValue(7);
        Input::Instance().Tap(Key::Back);
        game.Run(0.5);
        Tap(game, game.Window(NoticeController::Path), "Root/ButtonGroup/YesButton");
        CHECK(game.Over());
        game.Finish();
    }
    WholeGame game(folder);
    CHECK(game.RunToHome());
    CHECK_FALSE(game.Window(s_consent));
    CHECK(game.Hotel().DiamondData.GetValue() == 7);
    CHECK(game.Common().PlayerId == player);
}
