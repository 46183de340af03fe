/*
 * Runs the binding and unbinding of a Facebook account from the request to the announcement of its
 * result. Without a network Login and Logout tell their listeners false at once. Otherwise a
 * waiting screen goes up, the account service is asked, and OnLogin or OnLogout takes the screen
 * down, shows a failure and tells the listeners. Logout puts a question before this, and Unbind
 * runs from its button.
 */
#include "services/unused/FaceBookSubSystem.h"

#include "app/platform/GamePauseManager.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageMain.h"
#include "services/binding/AccountBindUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

static constexpr float LongestWait = 10;  // seconds

static bool HasNetwork() { return Ferrunkit::Network::API::APIManager::Instance().HasNetwork(); }

// The list is taken by value, so a listener may register or unregister during its call without
// upsetting the loop.
static void TellAll(std::vector<FaceBookSubSystem::Listener> listeners, bool success) {
    for (const auto& listener : listeners) listener(success);
}

static void ShowQuestion(const char* title, const char* text, const char* button, Action onButton = nullptr) {
    UIMsgBoxController::Popup(
        {.title = Localized(title), .content = Localized(text), .txtOk = Localized(button), .onButtonOk = onButton});
}

void FaceBookSubSystem::Login(std::string position) {
    _position = std::move(position);
    if (!HasNetwork()) return TellAll(_onLogin, false);
    GamePauseManager::RegisterPauseReason(GamePauseManager::BindFacebook);
    Global::ShowUIWaiting(LongestWait);
    _bindingMark = true;
    Common::AccountBindUtils::Instance().BindFacebook({this, &FaceBookSubSystem::OnLogin});
}

// The listeners hear of a failure without waiting for the player's answer to the offer: a failed
// try and a good second one give them false, then true.
void FaceBookSubSystem::OnLogin(bool success) {
    Global::HideUIWaiting();
    if (!success) {
        ShowQuestion(UIMsgBoxController::COMMON_TITLE_FAILED, "UI_POPUP_FB_FAILED_Content",
                     UIMsgBoxController::COMMON_BUTTON_RETRY, {this, [this] { Login(_position); }});
    } else if (auto* save = StorageManager::Instance().GetStorage<StorageMain>()) {
        save->CommonData.ConnectFacebook = true;
    }
    TellAll(_onLogin, success);
}

// The listeners hear nothing if the player leaves the question without pressing its button.
void FaceBookSubSystem::Logout() {
    if (!HasNetwork()) {
        Global::ShowHint(Localized("UI_NTWORKXNET_Content"));
        return TellAll(_onLogout, false);
    }
    ShowQuestion("UI_POPUP_EXIT_Title", "UI_POPUP_EXIT_Content", "UI_POPUP_EXIT_BUTTON_Exit",
                 {this, &FaceBookSubSystem::Unbind});
}

void FaceBookSubSystem::Unbind() {
    Global::ShowUIWaiting(LongestWait);
    Ferrunkit::Account::AccountManager::Instance().LogoutWithFacebook({this, &FaceBookSubSystem::OnLogout});
}

void FaceBookSubSystem::OnLogout(bool success) {
    Global::HideUIWaiting();
    if (!success) {
        ShowQuestion(UIMsgBoxController::COMMON_TITLE_FAILED, "UI_LOGOUT_POPUP_FAILED_Content",
                     UIMsgBoxController::COMMON_BUTTON_CONTINUE);
    }
    TellAll(_onLogout, success);
}
