#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "app/util/TextUtils.h"
#include "assets/versions/VersionManager.h"
#include "error_code.pb.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/HotelUtils.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "net/account/AppleLoginManager.h"
#include "save/Save.h"
#include "services/analytics/ZovuzAD.h"
#include "services/settings/SetModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/redpoints/RedPointController.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "user_complain.pb.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::DebugUtil;
using Ferrunkit::PlatformBridge;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::AppleLoginManager;
using Ferrunkit::Network::API::APIManager;

static const char* const s_clickSound = "sfx_ui_Common_ClickButton";

namespace {

// One of the player's switches, with the pictures that its button has for on and off.
struct Switch {
    const char *Button, *On, *Off;
    bool (*IsOn)();
    void (*Set)(bool on);
};
const Switch s_switches[] = {
    {"Set/ButtonObject/ButtonMusic", "Sp1BG", "Sp2BG", [] { return !SetModel::MusicClose(); },
     [](bool on) { SetModel::SetMusicClose(!on); }},
    {"Set/ButtonObject/ButtonSound", "Sp1BG", "Sp2BG", [] { return !SetModel::SoundClose(); },
     [](bool on) { SetModel::SetSoundClose(!on); }},
    {"Set/ButtonObject/ShakeToggle", "OpenShake", "CloseShake", [] { return SetModel::ShakeEnable(); },
     [](bool on) {
         SetModel::SetShakeEnable(on);
         HapticsManager::Haptics(HapticTypes::Light);
     }},
};

// The settings: sounds, language, accounts, help, and what the law asks for.
class HotelSetController : public UIWindow {
    static constexpr const char* LanguagePath = "TarvikUI/Setting/ChooseLanguage";
    static constexpr const char* BindingPath = "TarvikUI/FBLoginFirst/FBLoginFirst";
    static constexpr const char* HelpPath = "TarvikUI/ContactUs/ContactUs";

    void PrivateAwake() override {
        for (const Switch& one : s_switches) {
            Bind(one.Button, [this, &one] {
                one.Set(!one.IsOn());
                Show(one);
            });
        }
        FindObj("Set/ButtonObject/ShakeToggle")->SetActive(HapticsManager::Avaiable());
        FindObj("Set/ButtonObject/ButtonPush")
            ->SetActive(PlatformBridge::Instance().GetFacts().Kind != Ferrunkit::DeviceFacts::Desktop);
        Bind("Set/ButtonObject/ButtonPush", [] { PlatformBridge::Instance().OpenNotificationSettings(); });
        Bind("Set/ButtonObject/ButtonMultilingual", [] { UIManager::Instance().OpenWindow(LanguagePath); });
        Bind("Set/TextGroup/Private/BtnPrivacyPolicy",
             [] { PlatformBridge::Instance().OpenPage(ConfigurationController::Instance().PrivacyPolicyUrl); });
        Bind("Set/TextGroup/Private/BtnTerms",
             [] { PlatformBridge::Instance().OpenPage(ConfigurationController::Instance().TermsOfServiceUrl); });
        Bind("Set/DeleteButton", [this] { AskToDeleteAccount(); });
        BindClick("Set/bt/close", {this, &HotelSetController::OnClose}, nullptr, false);

        // Buttons that lead to windows which aren't there yet stay away.
        bool isPlatform = AppleLoginManager::Instance().IsCurrentPlatformSupported();
        FindObj("Set/FBButton")->SetActive(!isPlatform && UIRoot::LoadTemplet(BindingPath));
        FindObj("Set/ContactButton")->SetActive(UIRoot::LoadTemplet(HelpPath) != nullptr);
        Bind("Set/FBButton", [this] { OnBind(); });
        Bind("Set/ContactButton", [] {
            ZovuzAD::SendGameEvent("GAME_EVENT_CONTACT_US", "settings");
            NOT_BUILT("the window that asks for help");
            UIManager::Instance().OpenWindow(HelpPath);
        });
        FindObj("Set/ContactButton/Image/Reminder")->Add<Tamberlo::RedPointController>().SetData("menu.set.contact_us");
    }

    void Bind(const char* path, std::function<void()> action) {
        BindClick(path,
                  {this,
                   [=](Node&) {
                       action();
                       AudioManager::PlaySound(s_clickSound);  // after it: not heard by those who switch sounds off
                   }},
                  nullptr, false);
    }

    void OnOpenWindow(const Args&) override {
        const StorageCommon& common = Save::Common();
        GetItem<Label>("Set/TextGroup/Text/UserID")
            ->SetText("UID:" + Ferrunkit::Utils::PlayerIdToString(common.PlayerId));
        GetItem<Label>("Set/TextGroup/Text/Version")
            ->SetText(Ferrunkit::Asset::VersionManager::Instance().GetResDesplayVersion());
        for (const Switch& one : s_switches) Show(one);
        ShowNotifications();
        FindObj("Set/FBButton/Image/checked")->SetActive(AccountManager::Instance().HasBindFacebook());
        HotelUtils::SetUIBgTheme(FindObj("Set/BGGroup"));
        CommonUtils::TweenOpen(FindObj("Set"));
        ZovuzAD::SendGameEvent("GAME_EVENT_SETTINGS_OPEN");
        StartRoutine(CommonUtils::DelayFrameWork(1, [] { HotelWorldGuideManager::Instance().CheckContinue(); }));
    }

    void Show(const Switch& one) { Show(one.Button, one.On, one.Off, one.IsOn()); }
    void Show(const char* button, const char* on, const char* off, bool isOn) {
        auto node = FindObj(button);
        FindObj(on, node.Get())->SetActive(isOn);
        FindObj(off, node.Get())->SetActive(!isOn);
    }
    void ShowNotifications() {
        Show("Set/ButtonObject/ButtonPush", "Sp1BG", "Sp2BG", PlatformBridge::Instance().IsUserNotificationEnabled());
    }
    void OnPause(bool paused) override {
        if (!paused) ShowNotifications();  // the player may come from the system's settings
    }

    void OnClose() {
        AudioManager::PlaySound("sfx_ui_Common_Cancel");
        CommonUtils::TweenClose(FindObj("Set"), {this, [this] { CloseWindowWithinUIMgr(true); }}, true);
    }

    void OnBind() {
        if (AccountManager::Instance().HasBindFacebook()) {
            return ZovuzAD::SendGameEvent("GAME_EVENT_BIND_FACEBOOK_BIND", "settings");
        }
        NOT_BUILT("the window that binds an account");
        UIManager::Instance().OpenWindow(BindingPath);
        OnClose();
    }

    // --- Deleting the account ---------------------------------------------------------------------------------------

    static void AskToDeleteAccount() {
        if (Save::Hotel().IsDeleteAccount) {
            return CommonUtils::OpenCommonConfirmWindow(
                {.TitleString = Localized("UI_common_DocDelete_title2"), .DescString = "UI_common_DocDelete_desc3"});
        }
        CommonUtils::OpenCommonConfirmWindow({.TitleString = Localized("UI_common_DocDelete_title1"),
                                              .DescString = "UI_common_DocDelete_desc1",
                                              .OKCallback = &SendDeletion,
                                              .HasCancelButton = true});
    }

    static void SendDeletion() {
        constexpr int deletion = 5;
        CAutoSendUserComplainMessage request;
        request.set_id(deletion);
        request.set_locale(LocalizationManager::Instance().GetCurrentLocale());
        APIManager::Instance().Send<CAutoSendUserComplainMessage, SAutoSendUserComplainMessage>(
            request,
            [](auto&) {
                Save::Hotel().IsDeleteAccount = true;
                AskToDeleteAccount();
            },
            [](ErrorCode code, const std::string& text, auto*) {
                DebugUtil::LogError("the account can't be deleted: {0} {1}", int(code), text);
            });
    }
};
const Registered<WindowClass> NAMELESS{{"SettingController", MakeWindow<HotelSetController>}};

}  // namespace
