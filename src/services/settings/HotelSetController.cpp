/*
 * Binds the buttons of the settings window once, in PrivateAwake, and reads what they show anew at
 * each opening. The window keeps no copy of any setting: the values live in SetModel, the account
 * manager, the platform and the save. Music, sound and vibration share one table, so Flip and Show
 * work on any row of it. Notifications stand apart, since the system owns them, and are read again
 * when the game returns from a pause. Deleting the account runs from a question through a request
 * to a flag in the save.
 */
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "app/util/TextUtils.h"
#include "assets/versions/VersionManager.h"
#include "engine/ui/Graphic.h"
#include "error_code.pb.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/levelui/LevelDialog.h"
#include "net/APIManager.h"
#include "net/FailureLog.h"
#include "net/account/AccountManager.h"
#include "net/account/AppleLoginManager.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "services/binding/AppleLoginController.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/window/UIUserProfileController.h"
#include "services/settings/SetModel.h"
#include "services/support/ContactUsController.h"
#include "ui/common/CommonUtils.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/redpoints/RedPointController.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "user_complain.pb.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::PlatformBridge;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::AppleLoginManager;
using Ferrunkit::Network::API::APIManager;

namespace {

// One of the player's switches, with the pictures that its button has for on and off.
struct Switch {
    // On and Off name two nodes below the button. Show activates exactly one of them.
    const char *Button, *On, *Off;
    bool (*IsOn)();
    void (*Set)(bool on);
};
// Music and sound are stored as "closed", so their rows turn the value round: IsOn is true while
// MusicClose is false. Flip and Show can then treat all rows alike.
const Switch s_switches[] = {
    {"Set/ButtonObject/ButtonMusic", "Sp1BG", "Sp2BG", [] { return !SetModel::MusicClose(); },
     [](bool on) { SetModel::SetMusicClose(!on); }},
    {"Set/ButtonObject/ButtonSound", "Sp1BG", "Sp2BG", [] { return !SetModel::SoundClose(); },
     [](bool on) { SetModel::SetSoundClose(!on); }},
    {"Set/ButtonObject/ShakeToggle", "OpenShake", "CloseShake", [] { return SetModel::ShakeEnable(); },
     [](bool on) {
         // Written before the vibration, which is thus asked for under the new setting.
         SetModel::SetShakeEnable(on);
         HapticsManager::Haptics(HapticTypes::Light);
     }},
};

// The settings: sounds, language, accounts, help, and what the law asks for.
class HotelSetController : public UIWindow {
    using Self = HotelSetController;

    void PrivateAwake() override {
        // The row is captured by reference, which holds because the table is static and outlives
        // every window.
        for (const Switch& one : s_switches) Bind(one.Button, {this, [this, &one] { Flip(one); }});
        Bind("Set/ButtonObject/ButtonPush", [] { PlatformBridge::Instance().OpenNotificationSettings(); });
        Bind("Set/ButtonObject/ButtonMultilingual",
             [] { UIManager::Instance().OpenWindow("TarvikUI/Setting/ChooseLanguage"); });
        Bind("Set/FBButton", {this, &Self::OnClickFBButton});
        Bind("Set/AppleButton", &OnAppleLoginClick);
        Bind("Set/ContactButton", &OnClickContactButton);
        BindClick("Set/HeadIconButton", {this, &Self::ClickOnHead});
        BindPage("Set/TextGroup/Private/BtnPrivacyPolicy", ConfigurationController::Instance().PrivacyPolicyUrl);
        BindPage("Set/TextGroup/Private/BtnTerms", ConfigurationController::Instance().TermsOfServiceUrl);
        BindClick("Set/DeleteButton", [](Node&) { AskToDeleteAccount(); });
        BindClick("Set/bt/close", {this, &Self::OnClose}, nullptr, false);

        FindObj("Set/ContactButton/Image/Reminder")->Add<Tamberlo::RedPointController>().SetData("menu.set.contact_us");
        FindObj("Set/HeadIconButton/Image/Reminder")->Add<Tamberlo::RedPointController>().SetData("menu.set.profile");
        // Exactly one of the two login buttons is shown: Apple's where its login is supported,
        // Facebook's elsewhere. This is settled before the first ReloadUi, since the centring
        // there counts only buttons that are on.
        bool hasOwnAccounts = AppleLoginManager::Instance().IsCurrentPlatformSupported();
        FindObj("Set/FBButton")->SetActive(!hasOwnAccounts);
        FindObj("Set/AppleButton")->SetActive(hasOwnAccounts);
        FindObj("Set/ButtonObject/ShakeToggle")->SetActive(HapticsManager::Avaiable());
        FindObj("Set/ButtonObject/ButtonPush")->SetActive(PlatformBridge::Instance().HasNotificationSettings());
    }

    void Bind(const char* path, Action action) {
        auto click = [action](Node&) {
            action();
            PlayClickSound();  // after it: not heard by those who switch sounds off
        };
        BindClick(path, {this, click}, nullptr, false);
    }

    void BindPage(const char* path, const std::string& address) {
        // Captured by copy, as the click comes long after the reference was passed. An address
        // that changes later isn't picked up by this window.
        Bind(path, [address] { PlatformBridge::Instance().OpenPage(address); });
    }

    void AddEventListener() override { AddEvent(EventEnum::ChangePortrait, {this, &Self::ShowPortrait}); }

    void OnOpenWindow(const Args&) override {
        // Drawn before the tween starts, so the window doesn't come in with the state of its last
        // opening.
        ReloadUi();
        CommonUtils::TweenOpen(FindObj("Set"), {this, &Self::LetGuideGoOn});
        ZovuzAD::SendGameEvent("GAME_EVENT_SETTINGS_OPEN");
    }

    void LetGuideGoOn() {
        // Put off to the end of the frame, so the guide doesn't go on from inside the tween's own
        // callback.
        StartRoutine(CommonUtils::EndOfFrameWork([] { HotelWorldGuideManager::Instance().CheckContinue(); }));
    }

    // --- What it shows ----------------------------------------------------------------------------------------------

    void ReloadUi() {
        GetItem<Label>("Set/TextGroup/Text/UserID")
            ->SetText("UID:" + Ferrunkit::Utils::PlayerIdToString(Save::Common().PlayerId));
        GetItem<Label>("Set/TextGroup/Text/Version")
            ->SetText(Ferrunkit::Asset::VersionManager::Instance().GetResDesplayVersion());
        FindObj("Set/HeadIconButton")->SetActive(UserProfileModel::Instance().IsProfileUnlocked());
        // Has to follow the line above: the head button takes a place in the row only if it is
        // shown.
        CentreWideButtons();
        for (const Switch& one : s_switches) Show(one);
        ShowNotifications();
        FindObj("Set/FBButton/Image/checked")->SetActive(AccountManager::Instance().HasBindFacebook());
        HotelUtils::SetUIBgTheme(FindObj("Set/BGGroup"));
    }

    // Spreads the visible buttons evenly around x = 0 and leaves their heights alone. Three
    // buttons 100 wide get the places -1, 0 and 1, which times 122 gives -122, 0 and 122; two get
    // -0.5 and 0.5, so -61 and 61. Each step uses the button's own width, so the gaps are equal
    // only if the widths are. With no button shown the second loop doesn't run, and the value of
    // place doesn't matter.
    void CentreWideButtons() {
        constexpr float gap = 22;
        std::vector<Ref<Node>> shown;
        for (const char* path : {"Set/HeadIconButton", "Set/FBButton", "Set/AppleButton", "Set/ContactButton"}) {
            if (FindObj(path)->IsOn()) shown.push_back(FindObj(path));
        }
        float place = -float(shown.size() - 1) / 2;
        for (const Ref<Node>& button : shown) {
            button->SetAnchoredPosition({place++ * (button->Size().X + gap), button->AnchoredPosition().Y});
        }
    }

    void ShowPortrait() {
        UserProfileModel& profile = UserProfileModel::Instance();
        auto icon = GetItem<Image>("Set/HeadIconButton/Image/PersonalInformationHeadItem/Icon");
        // While the profile is locked ReloadUi hides the whole button, so no portrait is asked
        // for.
        if (profile.IsProfileUnlocked()) icon->SetSprite(profile.GetCurPortraitSprite());
    }

    void Show(const Switch& one) { Show(one.Button, one.On, one.Off, one.IsOn()); }
    void Show(const char* button, const char* on, const char* off, bool isOn) {
        auto node = FindObj(button);
        FindObj(on, node.Get())->SetActive(isOn);
        FindObj(off, node.Get())->SetActive(!isOn);
    }
    // Not a row of s_switches, because the game can only read this state: the button opens the
    // system's settings and there is nothing to set here.
    void ShowNotifications() {
        Show("Set/ButtonObject/ButtonPush", "Sp1BG", "Sp2BG", PlatformBridge::Instance().IsUserNotificationEnabled());
    }
    void OnPause(bool paused) override {
        if (!paused) ShowNotifications();  // the player may come from the system's settings
    }

    // --- Buttons ----------------------------------------------------------------------------------------------------

    void Flip(const Switch& one) {
        one.Set(!one.IsOn());
        // Show asks IsOn again, so the picture follows what the model now holds and not what Flip
        // asked for.
        Show(one);
    }

    void OnClose() {
        PlayCancelSound();
        // The window is closed from the tween's callback, so it stays until the movement is over.
        CommonUtils::TweenClose(FindObj("Set"), {this, [this] { CloseWindowWithinUIMgr(true); }}, true);
    }

    void OnClickFBButton() {
        // Somebody already bound stays in the settings, and only the analytics event is sent.
        // Otherwise the login dialog opens and the settings close behind it.
        if (AccountManager::Instance().HasBindFacebook()) {
            return ZovuzAD::SendGameEvent("GAME_EVENT_BIND_FACEBOOK_BIND", "settings");
        }
        HotelFBLoginFirstController::Open("settings");
        OnClose();
    }

    static void OnAppleLoginClick() { AppleLoginController::Open()->InitInGame(); }

    static void OnClickContactButton() {
        ZovuzAD::SendGameEvent("GAME_EVENT_CONTACT_US", "settings");
        ContactUsController::Open();
    }

    void ClickOnHead() {
        UIUserProfileController::Open(UIWindowType::PopupTip, UIUserProfileController::FromSettings);
        ZovuzAD::SendGameEvent("GAME_EVENT_PROFILE_ENTRANCE");
    }

    // --- Deleting the account ---------------------------------------------------------------------------------------

    static void AskToDeleteAccount() {
        // This method serves twice: first it asks, and once the request has succeeded SendDeletion
        // calls it again to show the notice. The flag is part of the save, so later clicks also
        // lead to the notice and don't offer the deletion again.
        if (Save::Hotel().IsDeleteAccount) {
            return CommonUtils::OpenCommonConfirmWindow(
                {.TitleString = Localized("UI_common_DocDelete_title2"), .DescString = "UI_common_DocDelete_desc3"});
        }
        CommonUtils::OpenCommonConfirmWindow({.TitleString = Localized("UI_common_DocDelete_title1"),
                                              .DescString = "UI_common_DocDelete_desc1",
                                              .OKCallback = &SendDeletion,
                                              .OKButtonText = Localized("UI_setting_delete_account"),
                                              .HasCancelButton = true});
    }

    static void SendDeletion() {
        constexpr int deletion = 5;
        CAutoSendUserComplainMessage request;
        request.set_id(deletion);
        request.set_locale(LocalizationManager::Instance().GetCurrentLocale());
        // Only a successful answer raises the flag. A failure is logged and leaves it down, so the
        // player is asked again at the next click.
        APIManager::Instance().Send<CAutoSendUserComplainMessage, SAutoSendUserComplainMessage>(
            request,
            [](auto&) {
                // Must come before the call below, which would otherwise put the question again in
                // place of the notice.
                Save::Hotel().IsDeleteAccount = true;
                AskToDeleteAccount();
            },
            [](ErrorCode code, const std::string& text, auto*) {
                LogFailure(code, Format("CAutoSendUserComplainMessage erro code = {0} message = {1}",
                                        Messages::EnumName(code), text));
            });
    }
};
// The registered name differs from the class's own, so renaming the class leaves it as it is.
const Registered<WindowClass> NAMELESS{{"SettingController", MakeWindow<HotelSetController>}};

}  // namespace
