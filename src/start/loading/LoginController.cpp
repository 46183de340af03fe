/*
 * Starts a login when the window opens and calls BeforeEnterHome however that login ends. The wait
 * is in the Login routine, which shares one optional answer with the account manager's two
 * callbacks: empty while the login is pending, then true or false. Success adds the setup in
 * OnLoggedIn, failure only an event. Apart from that, OnStart has the starting wallet granted once
 * and mends the saved maps, and binding a Facebook account is a second way on to home.
 */
#include <set>

#include "app/core/DebugUtil.h"
#include "assets/personas/PlayerPropertiesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "net/account/AppleLoginManager.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/binding/AccountBindUtils.h"
#include "services/binding/AppleLoginController.h"
#include "start/loading/StartingWallet.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"
#include "ui/window/WaitingManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::AppleLoginManager;
using Ferrunkit::Network::API::APIManager;
using Ferrunkit::Network::PlayerProperties::PlayerPropertiesManager;

namespace {

// Logs the player in as soon as it opens, and goes on to home whether that works or not. It looks like the loading
// screen: its buttons stay hidden.
class LoginController : public UIWindow {
    // Used twice in Login: as the time given to the waiting window and as the limit of the wait
    // itself.
    static constexpr float LongestLogin = 30;  // seconds
    static constexpr const char* FirstTimeKey = "IsFirstTimeCreateAccount_LoginCtrl";

    void PrivateAwake() override {
        isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
        _playButton = BindClick("ButtonGroup/PlayButton", {this, &LoginController::OnClickPlayButton});
        _facebookButton = BindClick("ButtonGroup/FacebookButton", {this, &LoginController::OnClickFacebookButton});
        _appleButton = BindClick("ButtonGroup/AppleButton", {this, &LoginController::OnAppleLoginClick});
        AddEvent(EventEnum::LOGIN_STATE_CHANGED, {this, &LoginController::OnLoginStateChanged});
        FindObj("ButtonGroup")->SetActive(false);

        Node& loading = *UIRoot::Instance().mUILoading;
        GetItem<Image>("Logo")->SetSprite(loading.Get<Image>("Logo")->Picture());
        loading.Find("BG")->CopyTo(Host()).SetFirst();
    }

    void OnStart() override {
        ZovuzAD::SendGameEvent("GAME_EVENT_FTE_ENTER_LOGIN_SCREEN");
        // GrantStartingWallet dereferences HotelGlobalConfig, so it may run only when that table
        // is loaded. Without the table RunOnce isn't called at all.
        if (HotelConfigManager::Instance().HotelGlobalConfig) StorageManager::Instance().RunOnce(&GrantStartingWallet);
        CheckAndFixMapData();
    }

    void OnOpenWindow(const Args&) override {
        OnLoginStateChanged();
        OnClickPlayButton();
    }

    // At most one of the two buttons is active: Apple's where the platform supports it, Facebook's
    // elsewhere. A bound Facebook account turns off both, while a bound Apple account turns off
    // only Apple's.
    void OnLoginStateChanged() {
        bool isPlatform = AppleLoginManager::Instance().IsCurrentPlatformSupported();
        bool isBound = AccountManager::Instance().HasBindFacebook();
        _facebookButton->SetActive(!isPlatform && !isBound);
        _appleButton->SetActive(isPlatform && !isBound && !AccountManager::Instance().HasBindApple());
    }

    void OnClickPlayButton() { StartRoutine(Login()); }

    Routine Login() {
        ZovuzAD::SendGameEvent("GAME_EVENT_FTE_ENTER_LOGIN_PLAY");
        _playButton->Get<Button>()->SetInteractable(false);
        WaitingManager::OpenWindow(LongestLogin, 0.5f);

        // Held by a shared pointer that both callbacks copy, so an answer that comes after this
        // routine has ended still has a valid place to go.
        auto answer = std::make_shared<std::optional<bool>>();
        AccountManager::Instance().Login([=](bool isLoggedIn) { *answer = isLoggedIn; }, [=] { *answer = false; });
        // Whoever has to choose between two saves may take longer.
        float latest = Clock::Instance().Time() + LongestLogin;
        // Ends at the first answer, or at the time limit if no choice of saves is open. Started at
        // 100, the wait may end unanswered at 130; if the choice is open then, it lasts until an
        // answer comes or that window is closed.
        co_await Until([&] {
            bool isLate = Clock::Instance().Time() >= latest;
            return answer->has_value() ||
                   (isLate && !UIManager::Instance().IsWindowOpen(UINameConst::ChooseProgressUI));
        });
        // No answer in time counts as a failed login. One that comes later is stored but no longer
        // read, so OnLoggedIn doesn't run for it.
        if (answer->value_or(false)) {
            OnLoggedIn();
        } else {
            ZovuzAD::SendGameEvent("GAME_EVENT_CONNECT_SEVER_FAIL", "loginfailed");
        }
        WaitingManager::CloseWindow();
        APIManager::Instance().HeartBeat();
        ClientMgr::Instance().BeforeEnterHome();
    }

    static void OnLoggedIn() {
        Common::AccountBindUtils::SendLoginEvent();
        ZovuzAD::SendGameEvent("GAME_EVENT_FTE_CONNECT_SEVER_SUCCESS");
        PlayerPropertiesManager::Instance().Init();
        Preferences& preferences = Preferences::Instance();
        // Only the key's presence counts, not its value of 0. The check must come before SetInt,
        // or the profile event would never be sent.
        if (!preferences.Has(FirstTimeKey)) ZovuzAD::SendGameEvent("GAME_EVENT_FTE_CREATE_PROFILE_SUCCESS");
        preferences.SetInt(FirstTimeKey, 0);
    }

    void OnClickFacebookButton() {
        WaitingManager::OpenWindow();
        ZovuzAD::SendGameEvent("GAME_EVENT_FTE_LOGIN_TAP_FACEBOOK");
        Common::AccountBindUtils::Instance().BindFacebook({this, &LoginController::OnFacebookBound});
    }

    // A failed binding shows the error and doesn't go on to home; a successful one does so from
    // here, without passing through Login.
    void OnFacebookBound(bool isBound) {
        WaitingManager::CloseWindow();
        if (!isBound) {
            ZovuzAD::SendGameEvent("GAME_EVENT_LOGIN_FACEBOOK_FAILED");
            return CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_bind_fb_fail_authen_error_text"});
        }
        Common::AccountBindUtils::SendLoginEvent();
        _facebookButton->SetActive(false);
        ClientMgr::Instance().BeforeEnterHome();
        PlayerPropertiesManager::Instance().Init();
    }

    void OnAppleLoginClick() { AppleLoginController::Open()->InitFromLogin(); }

    // Of a map that is saved more than once, the locked copies go.
    static void CheckAndFixMapData() {
        auto& maps = Save::Hotel().Maps;
        std::set<int> seen, repeated;
        for (const auto& map : maps) {
            // The insert reports false for an id that is already in the set. All maps are gone
            // through before any is removed, because the first copy may be the locked one: with
            // map 7 locked and then map 7 unlocked, the repeat shows only at the second.
            if (!seen.insert(map->MapId).second) repeated.insert(map->MapId);
        }
        if (repeated.empty()) return;
        DebugUtil::LogError("map数据错误，修复数据");
        maps.RemoveAll([&](const auto& map) {
            bool isSpare = repeated.count(map->MapId) && !map->Unlock;
            if (isSpare) DebugUtil::LogError("修复数据 {0}", map->MapId);
            return isSpare;
        });
    }

    Ref<Node> _playButton, _facebookButton, _appleButton;
};
WINDOW_CLASS(LoginController)

}  // namespace
