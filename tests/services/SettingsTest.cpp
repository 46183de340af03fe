#include "GameWindows.h"
#include "TestFolder.h"
#include "TestGame.h"
#include "app/platform/PlatformBridge.h"
#include "net/account/AccountManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHotel.h"
#include "services/TestPhone.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/window/UIUserProfileController.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/AudioManager.h"

namespace {

struct SettingsWindow : TestFolder, GameWindows {
    SettingsWindow() {
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>()});
        Window = UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed);
        Run(0.5);
    }
    bool Shows(const char* path) { return Window->Host().Find(path)->IsActive(); }
    StorageHotel& Hotel() { return *StorageManager::Instance().GetStorage<StorageHotel>(); }
    Ref<UIWindow> Window;
};

}  // namespace

TEST_CASE("the switches of the settings are heard, seen and kept") {
    SettingsWindow game;
    CHECK_FALSE(game.Shows("Set/ButtonObject/ShakeToggle"));  // nothing here can vibrate
    struct {
        const char* Button;
        Saved<bool>& IsOff;
        bool (*IsHeardOff)();
    } cases[] = {{"Set/ButtonObject/ButtonMusic", game.Hotel().MusicClose, &AudioManager::MusicClose},
                 {"Set/ButtonObject/ButtonSound", game.Hotel().SoundEffectClose, &AudioManager::SoundClose}};
    for (auto& [button, isOff, isHeardOff] : cases) {
        CAPTURE(button);
        for (bool off : {true, false}) {
            Tap(game, game.Window, button);
            CHECK(isOff == off);
            CHECK(isHeardOff() == off);
            CHECK(game.Shows((std::string(button) + "/Sp1BG").c_str()) == !off);
            CHECK(game.Shows((std::string(button) + "/Sp2BG").c_str()) == off);
        }
    }
    Tap(game, game.Window, "Set/ButtonObject/ButtonMultilingual");
    CHECK(UIManager::Instance().IsWindowOpen("TarvikUI/Setting/ChooseLanguage"));
}

TEST_CASE("deleting the account is asked for once") {
    SettingsWindow game;
    Ferrunkit::Account::AccountManager::Instance().Login();
    game.Frames(10);
    auto title = [&] {
        game.Run(0.5);
        auto notice = UIManager::Instance().GetOpenedWindowByPath(NoticeController::Path);
        return notice ? notice->Host().Get<Label>("Root/Title")->Text() : "";
    };
    auto answer = [&](const char* button) {
        Tap(game, UIManager::Instance().GetOpenedWindowByPath(NoticeController::Path), button);
    };
    Tap(game, game.Window, "Set/DeleteButton");
    CHECK(title() == "Delete your account?");
    answer("Root/ButtonGroup/NoButton");
    CHECK(title() == "");
    CHECK_FALSE(game.Hotel().IsDeleteAccount);

    Tap(game, game.Window, "Set/DeleteButton");
    game.Run(0.5);
    answer("Root/ButtonGroup/YesButton");
    CHECK(title() == "Request received");
    CHECK(game.Hotel().IsDeleteAccount);
    answer("Root/ButtonGroup/YesButton");
    game.Run(0.5);
    Tap(game, game.Window, "Set/DeleteButton");
    CHECK(title() == "Request received");
}

TEST_CASE("the settings lead to the profile once there is one, and to the binding of an account") {
    TestGame game;
    Save::Hotel().GameProfileData.PortraitUnlock = false;
    UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed);
    CHECK_FALSE(game.Find("Set/HeadIconButton"));
    CHECK_FALSE(game.Find("Set/AppleButton"));
    game.Click("Set/FBButton");
    game.Run(1);
    CHECK(game.Window(HotelFBLoginFirstController::Path));
    CHECK_FALSE(game.Window(UINameConst::Settings));
    UIManager::Instance().CloseWindow(HotelFBLoginFirstController::Path, true);

    UserProfileModel::Instance().DebugUnlockPortraitModel();
    UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed);
    game.Click("Set/HeadIconButton");
    CHECK(game.Window(UIUserProfileController::Path));
}

TEST_CASE("back from the system's settings, the player sees whether notifications are allowed") {
    TestGame game;
    TestPhone& phone = TestPhone::Use();
    UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed);
    game.Click("ButtonPush");
    CHECK(phone.SettingsOpened == 1);
    CHECK_FALSE(game.Find("ButtonPush/Sp1BG"));
    World::Instance().TellPause(true);
    phone.AllowsNotifications = true;
    World::Instance().TellPause(false);
    CHECK(game.Find("ButtonPush/Sp1BG"));
}
