/*
 * Answers the events of accounts, saves, downloads, updates and links with windows, analytics,
 * scene changes or events of the game's own dispatcher. OnCreate subscribes plain functions, which
 * keep no state of their own between events: what they need comes with the event or from the
 * shared managers. The answers about saves meet in SceneFsm, where ClientInited is lowered and
 * LoadAnew starts the game over. Messages that need an answer carry the next step in their OK
 * callback, so the handler itself returns at once.
 */
#include "services/sdk/SDKEventsHandler.h"

#include <climits>

#include "app/buses/EventDispatcher.h"
#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "app/platform/DeepLinkModel.h"
#include "app/timers/KeyedActions.h"
#include "app/util/StringExtension.h"
#include "assets/download/AssetEvents.h"
#include "bi.pb.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "net/BIManager.h"
#include "net/NetEvents.h"
#include "net/account/AccountManager.h"
#include "net/account/ProfileSync.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "net/remoteconfig/RemoteConfigService.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "save/StorageEvents.h"
#include "services/binding/ChooseProgressController.h"
#include "services/news/NewVersionModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

using namespace Ferrunkit::SDKEvents;
using Ferrunkit::DebugUtil;

// The condition asks the window manager whenever it is called, so there is no flag to reset when
// the choice window closes.
static const Registered<BackKeyGuard> NAMELESS{
    {"one of two saves is to be chosen",
     [] { return UIManager::Instance().IsWindowOpen(UINameConst::ChooseProgressUI); }}};

// Login is reached by way of the loading scene, which gets it as its argument.
static void GoToLogin() { SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Login}); }

// A message that leaves no other way than its OK.
static void Insist(const char* text, Action onOk) {
    CommonUtils::OpenCommonConfirmWindow({.DescString = text,
                                          .OKCallback = std::move(onOk),
                                          .HasCloseButton = false,
                                          .IsLockSystemBack = true,
                                          .IsHighSortingOrder = true});
}

// --- Account and save -----------------------------------------------------------------------------------------------

// Somebody who hasn't passed a level yet loses nothing by taking the server's save.
static void OnProfileConflict(const ProfileConflictEvent&) {
    // Only logged. Which way the conflict goes rests on MaxLevel alone.
    bool isLoaded = SceneFsm::Instance().ClientInited;
    int maxLevel = Save::Hotel().MaxLevel;
    DebugUtil::LogWarning("ProfileConflictEvent profileConflictEvent clientInited = {0} , MaxLevel = {1}", isLoaded,
                          maxLevel);
    if (maxLevel == 0) {
        ProfileSync::Instance().ResolveProfileConfictWithServer();
    } else {
        ChooseProgressController::Ask();
    }
}

// The task queue is stopped and ClientInited lowered in all cases; then there are three ways on.
// At the login screen nothing more is done, with Clear the game loads anew at once, and otherwise
// the player is told first and the loading waits for the OK.
static void OnProfileReplaced(const ProfileReplacedEvent& event) {
    DebugUtil::Log("profile replaced by server");
    ZovuzAD::SendGameEvent("GAME_EVENT_CHOOSE_PROFILE_FORCE");
    TaskSystem::Model::Instance().StopTask();
    SceneFsm::Instance().ClientInited = false;  // the next loading reads anew all that came from the old save
    if (SceneFsm::Instance().GetCurrSceneType() == SceneType::Login) return;
    if (event.Clear) return SceneFsm::Instance().LoadAnew();

    // This only opens the window and goes on, so the two guides below are reset right away and not
    // after the OK. The language is matched inside the callback, before the loading starts.
    Insist("UI_profile_force_use_server_profile_desc", [] {
        LocalizationManager::Instance().MatchLanguage();
        SceneFsm::Instance().LoadAnew();
    });
    HotelWorldGuideManager::Instance().Dispose();
    HotelGameGuideManager::Instance().Reset();
}

static void OnProfileFetched(const ProfileFetchedEvent&) { ZovuzAD::SendGameEvent("GAME_EVENT_GET_PROFILE_FINISH"); }

static void OnProfileResolved(const ProfileResolvedEvent& event) {
    ZovuzAD::SendGameEvent("GAME_EVENT_RESOLVE_PROFILE", event.Server ? "True" : "False");
}

// The login screen takes all windows with it when it ends. If that was this message's fate, it comes again.
static Routine InsistOnLogin() {
    // Shared, because the callback lives on in the window and has to write to the same flag that
    // the loop reads.
    auto isAnswered = std::make_shared<bool>(false);
    do {
        // After an OK the flag is true and the loop ends. If the window was closed from outside,
        // the flag is still false and the message opens once more, unless somebody has logged in
        // by then.
        Insist("UI_errmsg_duplicate_login_native", [isAnswered] {
            *isAnswered = true;
            GoToLogin();
        });
        // Waits for the window to go, not for the answer; otherwise a window closed without its OK
        // would keep the routine here for good.
        co_await Until([] { return !UIManager::Instance().IsWindowOpen(NoticeController::Path); });
        // The pause lies before the test, so a login completed within this second ends the loop
        // too.
        co_await RealSeconds(1);
    } while (!*isAnswered && !Ferrunkit::Account::AccountManager::Instance().HasLogin());
}

// An answer to an event can't wait, so the waiting and repeating happen in a routine.
static void OnLoginElsewhere(const AccountLoginOtherDeviceEvent&) { Routines::Start(InsistOnLogin()); }

// The social network no longer trusts the game, as after a change of the password.
static void AskToSignInAnew(const ReauthFacebookAccessTokenComfirmEvent&) {
    DebugUtil::Log("ReauthFacebookAccessTokenComfirmEvent");
    auto signInAnew = [] {
        Ferrunkit::Account::AccountManager::AskForReauthorisation();
        SceneFsm::Instance().LoadAnew();
    };
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = "UI_fb_accesstoken_ru_pwchange_text", .OKCallback = signInAnew, .HasCloseButton = false});
}

// --- Downloads and updates ------------------------------------------------------------------------------------------

// Most are about downloads, so they lie above the picture that covers the game while it loads.
static void ShowMessage(const ConfirmWindowEvent& event) {
    // Texts, buttons and callbacks are the sender's and pass through as they are; only the window
    // type is decided here.
    CommonUtils::OpenCommonConfirmWindow({.DescString = event.DescString,
                                          .OKCallback = event.OKCallback,
                                          .OKButtonText = event.OKButtonText,
                                          .HasCancelButton = event.HasCancelButton,
                                          .CancelCallback = event.CancelCallback,
                                          .CancelButtonText = event.CancelButtonText,
                                          .HasCloseButton = event.HasCloseButton},
                                         UIWindowType::SystemPopupTip);
}

// Runs once the debounce below has expired, so listeners hear of a whole batch of files and not of
// each one.
static void OnDownloadsQuiet() {
    DebugUtil::Log("DownloadFinish");
    CommonEvent::DispatchEvent(EventEnum::DOWNLOAD_FINISH);
}

static void OnDiskFull(const DiskFullEvent&) {
    CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_storagefull_notice_text"}, UIWindowType::SystemPopupTip);
}

static void OnDownloadFile(const DownloadFileEvent& event) {
    constexpr int quietMilliseconds = 1000;
    // A full disk can be told of in two ways, as a stage of a download or as an event of its own.
    // Both end in the same message.
    if (event.Stage == "DiskFullException") {
        OnDiskFull({});
    } else if (event.Stage == "finish") {
        ZovuzAD::SendGameEvent("GAME_EVENT_DOWNLOAD_FINISH", event.Name, std::to_string(event.BytesDownloaded));
        // Each call under this key starts the wait anew: files that finish at 0, 400 and 900 ms
        // lead to one call at about 1900 ms. The analytics event above is still sent for each
        // file.
        Ferrunkit::DelayActionManager::Instance().DebounceInMainThread("DownloadFinish", quietMilliseconds,
                                                                       &OnDownloadsQuiet);
    }
}

static void OnCheckUpdate(const CheckUpdateEvent& event) {
    using enum CheckUpdateEvent::Type;
    // Each case returns, so none runs into the next, and a value outside these three does nothing.
    switch (event.CheckUpdateEventType) {
        case Start: return ZovuzAD::SendGameEvent("GAME_EVENT_CHECK_UPDATE_START");
        case Finish: return ZovuzAD::SendGameEvent("GAME_EVENT_CHECK_UPDATE_FINISH", NameOf(event.UpdateResult));
        case Failure: return ZovuzAD::SendGameEvent("GAME_EVENT_CHECK_UPDATE_FAILURE", event.Errno);
    }
}

static void OnNativeVersionChanged(const NativeVersionChanged& event) {
    // Reported for each change, a step back included; only the check below asks for a higher
    // number.
    Ferrunkit::Network::BI::BIManager::Instance().SendCommonGameEvent(
        Ferrunkit::Network::API::Protocol::BiEventCommon::COMMON_GAME_EVENT_TYPE_NATIVE_VERSION_CHANGED,
        {event.OldVersion, event.NewVersion});
    // The fallbacks are the two extremes, so that an unreadable version fails the test. From 41 to
    // 43 the check runs with 43. An unreadable old version becomes INT_MAX, which is below
    // nothing, and an unreadable new one INT_MIN, which nothing is below.
    int before = StringExtension::ToInt(event.OldVersion, INT_MAX),
        now = StringExtension::ToInt(event.NewVersion, INT_MIN);
    if (before < now) NewVersionModel::Check(now);  // never when one of them is no number
}

// --- Links and configuration ----------------------------------------------------------------------------------------

static void OnDeepLink(const DeepLinkEvent& event) {
    DebugUtil::Log("DeepLinkEvent : path = {0} title = {1} content = {2}", event.Route, event.Title, event.Content);
    DeepLinkModel::OnWorking(event);
}

static void OnPushToken(const FirebaseInstanceIdReceived&) {
    // The fetch is started and not awaited, so the readiness logged next may still be that from
    // before it.
    Ferrunkit::Asset::ChangeableConfig::Instance().FetchDataAsync();
    DebugUtil::Log("the token for pushed messages has come; remote configuration is ready: {0}",
                   Ferrunkit::Asset::RemoteConfigService::Instance().IsReady());
}

static void OnConfigHubUpdated(const ConfigHubUpdatedEvent&) {
    // Carries the event over to the game's own dispatcher, so listeners there need not know the
    // SDK's event type.
    CommonEvent::DispatchEvent(EventEnum::OnConfigHubUpdated);
}

// --- Listening ------------------------------------------------------------------------------------------------------

template <class Event>
void SDKEventsHandler::Listen(void (*answer)(const Event&)) {
    // The event type is deduced from the answer's parameter, so a function can't be subscribed to
    // an event it doesn't take.
    Ferrunkit::EventManager::Instance().Subscribe<Event>({this, answer});
}

// Nothing here lets the type be deduced, so the caller names it, and once more as text for the
// log. The lambda keeps only the pointer, so the text must outlive the subscription, as a literal
// does.
template <class Event>
void SDKEventsHandler::LogOnly(const char* name) {
    Ferrunkit::EventManager::Instance().Subscribe<Event>({this, [name](const Event&) { DebugUtil::Log("{0}", name); }});
}

// An answer without a line here is not called. The functions are independent of one another, so a
// new one may be added at any place in the list.
void SDKEventsHandler::OnCreate() {
    Listen(&OnProfileConflict);
    Listen(&OnProfileReplaced);
    Listen(&OnProfileFetched);
    Listen(&OnProfileResolved);
    Listen(&OnLoginElsewhere);
    Listen(&AskToSignInAnew);
    Listen(&ShowMessage);
    Listen(&OnDownloadFile);
    Listen(&OnDiskFull);
    Listen(&OnCheckUpdate);
    Listen(&OnNativeVersionChanged);
    Listen(&OnDeepLink);
    Listen(&OnPushToken);
    Listen(&OnConfigHubUpdated);
    // From here on the events are just noted in the log; the request to sign in anew has its real
    // answer in AskToSignInAnew.
    LogOnly<ReauthFacebookDataAccessPopEvent>("ReauthFacebookDataAccessPopEvent");
    LogOnly<ReauthFacebookDataAccessSuccessEvent>("ReauthFacebookDataAccessSuccessEvent");
    LogOnly<ReauthFacebookDataAccessFailureEvent>("ReauthFacebookDataAccessFailureEvent");
    LogOnly<ReauthFacebookAccessTokenPopEvent>("ReauthFacebookAccessTokenPopEvent");
    LogOnly<ReauthFacebookAccessTokenSuccessEvent>("ReauthFacebookAccessTokenSuccessEvent");
    LogOnly<ReauthFacebookAccessTokenFailureEvent>("ReauthFacebookAccessTokenFailureEvent");
}
