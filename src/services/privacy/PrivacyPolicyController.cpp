/*
 * Shows the privacy window and reports to analytics when it opens and when the player agrees. The
 * two links open web pages and leave the window standing.
 */
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "player/analytics/ZovuzAD.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIWindow.h"

namespace {

// Asks a new player to agree to the terms and the privacy policy. There is no other way out.
class PrivacyPolicyController : public UIWindow {
    void PrivateAwake() override {
        BindClick("Root/AgreeButton", {this, &PrivacyPolicyController::OnAgree}, nullptr, false);
        // The address is read at the click, not when the window is built, so a later change of the
        // configuration still counts.
        BindClick("Root/Private/BtnPrivacyPolicy",
                  {this, [this](Node&) { OpenPage(ConfigurationController::Instance().PrivacyPolicyUrl); }}, nullptr,
                  false);
        BindClick("Root/Private/BtnTerms",
                  {this, [this](Node&) { OpenPage(ConfigurationController::Instance().TermsOfServiceUrl); }}, nullptr,
                  false);
        isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    }

    void OnStart() override { ZovuzAD::SendGameEvent("GAME_EVENT_FTE_PRIVACY_POP"); }

    // Agreement is announced through GDPR_ACCEPTED; this window stores nothing itself. The event
    // goes out before the window closes, so its listeners are called while it is still open.
    void OnAgree() {
        AudioManager::PlaySound("sfx_ui_Common_ClickButton");
        ZovuzAD::SendGameEvent("GAME_EVENT_FTE_PRIVACY_ACCEPT");
        CommonEvent::DispatchEvent(EventEnum::GDPR_ACCEPTED);
        CloseWindowWithinUIMgr(true);
    }

    void OpenPage(const std::string& address) {
        AudioManager::PlaySound("sfx_ui_Common_ClickButton");
        Ferrunkit::PlatformBridge::Instance().OpenPage(address);
    }
};
WINDOW_CLASS(PrivacyPolicyController)

}  // namespace
