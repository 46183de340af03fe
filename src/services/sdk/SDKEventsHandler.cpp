#include "services/sdk/SDKEventsHandler.h"

#include "app/core/DebugUtil.h"
#include "app/core/EventDispatcher.h"
#include "app/platform/DeepLinkModel.h"
#include "assets/download/AssetEvents.h"
#include "meta/scene/SceneFsm.h"
#include "net/account/ProfileSync.h"
#include "save/Save.h"
#include "services/analytics/ZovuzAD.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/TaskSystem.h"
#include "ui/window/UIManager.h"

using namespace Ferrunkit::SDKEvents;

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
    NOT_BUILT("answers to new versions and other devices of the player");
}

// Somebody who hasn't passed a level yet loses nothing by taking the server's save.
void SDKEventsHandler::OnProfileConflict() {
    if (Save::Hotel().MaxLevel == 0) {
        ProfileSync::Instance().ResolveProfileConflict(true);
    } else {
        NOT_BUILT("choosing one of two saves");
    }
}

static void LoadAnew() {
    SceneFsm::Instance().ClientInited = false;
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Login});
}

void SDKEventsHandler::OnProfileReplaced(bool isNobodys) {
    ZovuzAD::SendGameEvent("GAME_EVENT_CHOOSE_PROFILE_FORCE");
    TaskSystem::Model::Instance().StopTask();
    if (SceneFsm::Instance().GetCurrSceneType() == SceneType::Login) {
        SceneFsm::Instance().ClientInited = false;  // the way home loads all that came from the old save
    } else if (isNobodys) {
        LoadAnew();
    } else {
        CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_profile_force_use_server_profile_desc",
                                              .OKCallback =
                                                  [] {
                                                      LocalizationManager::Instance().MatchLanguage();
                                                      LoadAnew();
                                                  },
                                              .HasCloseButton = false,
                                              .IsLockSystemBack = true,
                                              .IsHighSortingOrder = true});
    }
}
