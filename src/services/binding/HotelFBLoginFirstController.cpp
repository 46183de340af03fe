/*
 * Offers to bind the player's account to Facebook and reports each step to analytics. A home
 * button, there only while nothing is bound, opens the window through Open, as other callers do
 * with a source of their own. OnBind starts the binding behind a waiting window, and OnBindOver
 * either closes this window or tells of the failure and leaves it open for another try.
 */
#include "services/binding/HotelFBLoginFirstController.h"

#include "meta/home/HomeRows.h"
#include "net/account/AccountManager.h"
#include "player/analytics/ZovuzAD.h"
#include "services/ads/AdLogicManager.h"
#include "services/binding/AccountBindUtils.h"
#include "services/friends/HotelFBModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"
#include "ui/window/WaitingManager.h"

WINDOW_CLASS_AT(HotelFBLoginFirstController, HotelFBLoginFirstController::Path)

using Ferrunkit::Account::AccountManager;

static bool IsUnbound() { return !AccountManager::Instance().HasBindFacebook(); }

static void OnClickConnect() {
    PlayClickSound();
    // Asked again at the press, as the binding may have come about since the button was last
    // drawn.
    if (IsUnbound()) HotelFBLoginFirstController::Open("lobby");
}

static const Registered<HomeButton> NAMELESS{{HomeSlot::SocialLogin, &IsUnbound, &OnClickConnect}};

Ref<HotelFBLoginFirstController> HotelFBLoginFirstController::Open(const std::string& source, UIWindowType type) {
    auto window = UIManager::Instance().OpenWindow<HotelFBLoginFirstController>(Path, type);
    // The window is null when it couldn't be opened. An empty source sends no event.
    if (window && !source.empty()) window->SendOpenBI(source);
    return window;
}

void HotelFBLoginFirstController::SendOpenBI(const std::string& source) {
    // Kept for OnBind, so that the event of the press names the same source as that of the
    // opening.
    _openFrom = source;
    ZovuzAD::SendGameEvent("GAME_EVENT_BIND_FACEBOOK_POP", source, "", "", "", true);
}

void HotelFBLoginFirstController::PrivateAwake() {
    OnClick("Root/FirstButton", {this, &HotelFBLoginFirstController::OnBind});
    OnClick("Root/LaterButton", [this] {
        PlayClickSound();
        ZovuzAD::SendGameEvent("GAME_EVENT_BIND_FACEBOOK_LATER");
        Dismiss();
    });
    OnClick("Root/BGGroup/CloseButton", [this] {
        PlayCancelSound();
        Dismiss();
    });
}

void HotelFBLoginFirstController::OnOpenWindow(const Args&) {
    Appear();
    ApplyTheme();
}

// Runs however the window closes. OnBindOver clears the flag as well, because after a failure the
// window stays.
void HotelFBLoginFirstController::OnCloseWindow(bool) { HotelFBModel::Instance().IsFirstBindPop = false; }

void HotelFBLoginFirstController::OnBind() {
    PlayClickSound();
    WaitingManager::OpenWindow();
    ZovuzAD::SendGameEvent("GAME_EVENT_BIND_FACEBOOK_BIND", _openFrom);
    AdLogicManager::Instance().SetSpecialOrder();
    // The player may have closed the window before the answer comes, hence a Ref that is checked.
    // The waiting window is closed either way, or it would stay over the game.
    Common::AccountBindUtils::Instance().BindFacebook([window = Ref<HotelFBLoginFirstController>(*this)](bool isBound) {
        WaitingManager::CloseWindow();
        if (window) window->OnBindOver(isBound);
    });
}

void HotelFBLoginFirstController::OnBindOver(bool isBound) {
    HotelFBModel::Instance().IsFirstBindPop = false;
    if (!isBound) {
        // The error's own words go to analytics alone, while the player reads a fixed text.
        const std::string& why = AccountManager::Instance().LastErrorMessage();
        ZovuzAD::SendGameEvent("GAME_EVENT_BIND_FACEBOOK_FAIL", why, "", "", "False");
        return CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_bind_fb_fail_authen_error_text"});
    }
    // Reached only when bound. No diamonds are granted here: the event carries 0 and 0.
    DismissNow();
    ZovuzAD::SendItemChangeEvent("Diamond", 0, 0, ItemChangeReason::BindFacebook);
}
