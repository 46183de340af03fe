#include "services/sdk/SDKEventsHandler.h"

#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "app/core/EventDispatcher.h"
#include "app/core/KeyedActions.h"
#include "app/platform/DeepLinkModel.h"
#include "assets/download/AssetEvents.h"
#include "bi.pb.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/scene/SceneFsm.h"
#include "net/BIManager.h"
#include "net/NetEvents.h"
#include "net/account/AccountManager.h"
#include "net/account/ProfileSync.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "save/Save.h"
#include "save/StorageEvents.h"
#include "services/analytics/ZovuzAD.h"
#include "services/binding/ChooseProgressController.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/TaskSystem.h"
#include "ui/window/UIManager.h"

using namespace Ferrunkit::SDKEvents;

static const Registered<BackKeyGuard> NAMELESS{
    {"one of two saves is to be chosen",
     [] { return UIManager::Instance().IsWindowOpen(UINameConst::ChooseProgressUI); }}};

static void LoadAnew() {
    SceneFsm::Instance().ClientInited = false;
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Login});
}

// Most are about downloads, so they lie above the picture that covers the game while it loads.
static void ShowMessage(const ConfirmWindowEvent& event) {
    CommonUtils::OpenCommonConfirmWindow({.DescString = event.DescString,
                                          .OKCallback = event.OKCallback,
                                          .OKButtonText = event.OKButtonText,
                                          .HasCancelButton = event.HasCancelButton,
                                          .CancelCallback = event.CancelCallback,
                                          .CancelButtonText = event.CancelButtonText,
                                          .HasCloseButton = event.HasCloseButton},
                                         UIWindowType::SystemPopupTip);
}

static void OnDownloadsQuiet() {
    NOT_BUILT("finding out which live events have their content now");
    CommonEvent::DispatchEvent(EventEnum::DOWNLOAD_FINISH);
}

static void OnDownloadFile(const DownloadFileEvent& event) {
    constexpr int quietMilliseconds = 1000;
    if (event.Stage == "DiskFullException") {
        CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_storagefull_notice_text"},
                                             UIWindowType::SystemPopupTip);
    } else if (event.Stage == "finish") {
        ZovuzAD::SendGameEvent("GAME_EVENT_DOWNLOAD_FINISH", event.Name, std::to_string(event.BytesDownloaded));
        Ferrunkit::DelayActionManager::Instance().DebounceInMainThread("DownloadFinish", quietMilliseconds,
                                                                       &OnDownloadsQuiet);
    }
}

static void OnCheckUpdate(const CheckUpdateEvent& event) {
    using enum CheckUpdateEvent::Type;
    switch (event.CheckUpdateEventType) {
        case Start: return ZovuzAD::SendGameEvent("GAME_EVENT_CHECK_UPDATE_START");
        case Finish: return ZovuzAD::SendGameEvent("GAME_EVENT_CHECK_UPDATE_FINISH", NameOf(event.UpdateResult));
        case Failure: return ZovuzAD::SendGameEvent("GAME_EVENT_CHECK_UPDATE_FAILURE", event.Errno);
    }
}

static void OnNativeVersionChanged(const NativeVersionChanged& event) {
    Ferrunkit::Network::BI::BIManager::Instance().SendCommonGameEvent(
        Ferrunkit::Network::API::Protocol::BiEventCommon::COMMON_GAME_EVENT_TYPE_NATIVE_VERSION_CHANGED,
        {event.OldVersion, event.NewVersion});
    NOT_BUILT("telling the player what is new in this version");
}

// The social network no longer trusts the game, as after a change of the password.
static void AskToSignInAnew(const ReauthFacebookAccessTokenComfirmEvent&) {
    auto signInAnew = [] {
        Ferrunkit::Account::AccountManager::AskForReauthorisation();
        LoadAnew();
    };
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = "UI_fb_accesstoken_ru_pwchange_text", .OKCallback = signInAnew, .HasCloseButton = false});
}

void SDKEventsHandler::OnCreate() {
    auto& events = Ferrunkit::EventManager::Instance();
    events.Subscribe<ProfileConflictEvent>({this, [this](const ProfileConflictEvent&) { OnProfileConflict(); }});
    events.Subscribe<ProfileReplacedEvent>(
        {this, [this](const ProfileReplacedEvent& event) { OnProfileReplaced(event.Clear); }});
    events.Subscribe<ProfileFetchedEvent>(
        [](const ProfileFetchedEvent&) { ZovuzAD::SendGameEvent("GAME_EVENT_GET_PROFILE_FINISH"); });
    events.Subscribe<ProfileResolvedEvent>([](const ProfileResolvedEvent& event) {
        ZovuzAD::SendGameEvent("GAME_EVENT_RESOLVE_PROFILE", event.Server ? "True" : "False");
    });
    events.Subscribe<DeepLinkEvent>(&DeepLinkModel::OnWorking);
    events.Subscribe<ConfigHubUpdatedEvent>(
        [](const ConfigHubUpdatedEvent&) { CommonEvent::DispatchEvent(EventEnum::OnConfigHubUpdated); });
    events.Subscribe<ConfirmWindowEvent>(&ShowMessage);
    events.Subscribe<DownloadFileEvent>(&OnDownloadFile);
    events.Subscribe<CheckUpdateEvent>(&OnCheckUpdate);
    events.Subscribe<NativeVersionChanged>(&OnNativeVersionChanged);
    events.Subscribe<ReauthFacebookAccessTokenComfirmEvent>(&AskToSignInAnew);
    events.Subscribe<FirebaseInstanceIdReceived>(
        [](auto&) { Ferrunkit::Asset::ChangeableConfig::Instance().FetchDataAsync(); });
    NOT_BUILT("telling the player of a login on another device");
}

// Somebody who hasn't passed a level yet loses nothing by taking the server's save.
void SDKEventsHandler::OnProfileConflict() {
    if (Save::Hotel().MaxLevel == 0) {
        ProfileSync::Instance().ResolveProfileConflict(true);
    } else {
        ChooseProgressController::Ask();
    }
}

void SDKEventsHandler::OnProfileReplaced(bool isNobodys) {
    ZovuzAD::SendGameEvent("GAME_EVENT_CHOOSE_PROFILE_FORCE");
    TaskSystem::Model::Instance().StopTask();
    SceneFsm::Instance().ClientInited = false;  // the next loading reads anew all that came from the old save
    if (SceneFsm::Instance().GetCurrSceneType() == SceneType::Login) return;
    if (isNobodys) return LoadAnew();

    auto goOn = [] {
        LocalizationManager::Instance().MatchLanguage();
        LoadAnew();
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_profile_force_use_server_profile_desc",
                                          .OKCallback = goOn,
                                          .HasCloseButton = false,
                                          .IsLockSystemBack = true,
                                          .IsHighSortingOrder = true});
    HotelWorldGuideManager::Instance().Dispose();
    HotelGameGuideManager::Instance().Reset();
}
