/*
 * Offers sign-in with two accounts in one window, either to log in or to bind. Social and Platform
 * hold all that differs in nodes, texts and checks, so the same code serves both. The opener calls
 * BindButtons with the purpose, which wires the two account buttons; a tap runs SignIn, and its
 * single end hands the outcome to OnLoginOver or OnBindOver.
 */
#include "services/binding/AppleLoginController.h"

#include "app/buses/EventEnum.h"
#include "assets/personas/PlayerPropertiesManager.h"
#include "net/account/AccountManager.h"
#include "player/analytics/ZovuzAD.h"
#include "services/ads/AdLogicManager.h"
#include "services/binding/AccountBindUtils.h"
#include "services/friends/HotelFBModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/WaitingManager.h"

WINDOW_CLASS(AppleLoginController)

using Ferrunkit::Account::AccountManager;

// The two constants are told apart by address, so an Account has to be passed by reference or
// pointer; a copy would match neither.
struct AppleLoginController::Account {
    std::string Button;
    const char *Caption, *Badge;              // below the button
    const char *Offer, *NoLogin, *NoBinding;  // keys of texts
    bool (AccountManager::*IsBound)() const;
};

const AppleLoginController::Account AppleLoginController::Social{
    .Button = "Root/ButtonGroup/FBButton",
    .Caption = "Image/__BurronText_Blue",
    .Badge = "Image/__FBAwardBG",
    .Offer = "UI_login_fb_login",
    .NoLogin = "UI_bind_fb_fail_authen_error_text",
    .NoBinding = "UI_bind_fb_fail_authen_error_text",
    .IsBound = &AccountManager::HasBindFacebook,
};
const AppleLoginController::Account AppleLoginController::Platform{
    .Button = "Root/ButtonGroup/AppleButton",
    .Caption = "Image/__BurronText_Black",
    .Badge = "Image/__AppleAwardBG",
    .Offer = "UI_login_apple_signin",
    .NoLogin = "UI_Apple_accesstoken_ru_pwchange_text",
    .NoBinding = "UI_bind_Apple_fail_authen_error_text",
    .IsBound = &AccountManager::HasBindApple,
};

Ref<AppleLoginController> AppleLoginController::Open() {
    return UIManager::Instance().OpenWindow<AppleLoginController>(Path, UIWindowType::PopupTip);
}

void AppleLoginController::PrivateAwake() { OnClick("Root/TitleGroup/close", {this, &AppleLoginController::Close}); }

void AppleLoginController::OnOpenWindow(const Args&) {
    Appear();
    ResetUI();
}

void AppleLoginController::ResetUI() {
    for (const Account* account : {&Social, &Platform}) {
        // The arrow binds before the .* operator, so the member pointer is fetched first and then
        // called on the manager. The outer brackets are needed for the call.
        bool isBound = (AccountManager::Instance().*account->IsBound)();
        Node& button = *FindObj(account->Button);
        // A bound account reads as connected, loses its award badge and can't be pressed again.
        button.Get<Label>(account->Caption)->SetText(Localized(isBound ? "UI_button_connected" : account->Offer));
        button.Find(account->Badge)->SetActive(!isBound);
        button.Get<Button>()->SetInteractable(!isBound);
    }
}

// PrivateAwake wires only the close button, so the account buttons do nothing until this has been
// called. The lambdas keep a pointer to a static constant, which outlives the window.
void AppleLoginController::BindButtons(Purpose purpose) {
    _purpose = purpose;
    for (const Account* account : {&Social, &Platform}) OnClick(account->Button, [=, this] { SignIn(*account); });
}

void AppleLoginController::SignIn(const Account& account) {
    bool isLogin = _purpose == Purpose::Login, isSocial = &account == &Social;
    PlayClickSound();
    WaitingManager::OpenWindow();
    if (isLogin && isSocial) ZovuzAD::SendGameEvent("GAME_EVENT_LOGIN_TAP_FACEBOOK", "login");
    if (!isLogin) AdLogicManager::Instance().SetSpecialOrder();

    Delegate<void(const Account&, Outcome)> onOver{
        this, isLogin ? &AppleLoginController::OnLoginOver : &AppleLoginController::OnBindOver};
    // Every outcome passes through here, so the waiting window opened above is closed whichever
    // way the sign-in ends, and before a message or another step follows. The reference to account
    // stays valid for a late answer, as it names a static constant.
    auto end = [onOver, &account](Outcome outcome) {
        WaitingManager::CloseWindow();
        onOver(account, outcome);
    };
    auto onDone = [end](bool isBound) { end(isBound ? Outcome::Bound : Outcome::Failed); };
    auto onCancel = [end] { end(Outcome::Canceled); };
    // Facebook goes through AccountBindUtils, which also raises AccountBindStateChange; Apple goes
    // straight to the manager, and no such event is raised here.
    if (isSocial) return Common::AccountBindUtils::Instance().BindFacebook(onDone, onCancel);
    AccountManager::Instance().BindApple(onDone, onCancel);
}

void AppleLoginController::OnLoginOver(const Account& account, Outcome outcome) {
    // Only a real failure with Apple is reported. A cancel isn't, though it gets the same message
    // as a failure below.
    if (outcome == Outcome::Failed && &account == &Platform) {
        ZovuzAD::SendGameEvent("GAME_EVENT_LOGIN_APPLE_FAILED", "login");
    }
    if (outcome != Outcome::Bound) return CommonUtils::OpenCommonConfirmWindow({.DescString = account.NoLogin});
    Common::AccountBindUtils::SendLoginEvent();
    // After a login the window stays open and just the used button goes. The change of login is
    // announced before the player properties are set up again.
    FindObj(account.Button)->SetActive(false);
    CommonEvent::DispatchEvent(EventEnum::LOGIN_STATE_CHANGED);
    Ferrunkit::Network::PlayerProperties::PlayerPropertiesManager::Instance().Init();
}

void AppleLoginController::OnBindOver(const Account& account, Outcome outcome) {
    // This is cleared after any attempt with Facebook, even one that failed or was canceled.
    if (&account == &Social) HotelFBModel::Instance().IsFirstBindPop = false;
    // The window stays open after the message, so the player can try again; only a successful
    // binding closes it.
    if (outcome != Outcome::Bound) return CommonUtils::OpenCommonConfirmWindow({.DescString = account.NoBinding});
    Close();
}

void AppleLoginController::Close() {
    PlayCancelSound();
    Dismiss();
}
