/*
 * Registers the first scene and runs the application's main component in it. OnCreate brings up
 * save, language, account, settings and interface one after the other; OnStart then starts the
 * client and the scene states and tells the running game how to learn its current scene. After
 * that each frame drives the scene states, while pause, focus and quit are turned into sound and
 * notification calls.
 */
#include "start/entry/GameMain.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/PlatformBridge.h"
#include "app/states/APTModel.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "net/account/AccountManager.h"
#include "net/account/ProfileSync.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageFishMain.h"
#include "save/records/StorageHome.h"
#include "save/records/StorageHotel.h"
#include "services/analytics/AnalyticsListener.h"
#include "services/notifications/NotificationManager.h"
#include "services/sdk/SDKEventsHandler.h"
#include "services/settings/SetModel.h"
#include "services/store/StoreModel.h"
#include "start/entry/MyGame.h"
#include "start/entry/QualityMgr.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

// The first scene. Its components come to life in this order, and some rely on those before them.
static const bool NAMELESS = [] {
    // Main has to stay ahead of GameMain: GameMain::OnStart calls Framework::Game::Instance(),
    // which throws until MyMain has made the game.
    World::AddScene("Start", [](Node& root) {
        root.AddChild("Main").Add<Gameplay::MyMain>();
        root.AddChild("Quality").Add<QualityMgr>();
        Node& game = root.AddChild("GameMain");
        game.Add<GameMain>();
        game.Add<AnalyticsListener>();
        game.Add<SceneFsm>();
        game.Add<SDKEventsHandler>();
    });
    return true;
}();

void GameMain::OnCreate() {
    Host().SurviveSceneChange();
    Ferrunkit::PlatformBridge::Instance().KeepAwake();
    // The resource cache is given up when the platform reports that memory is short. The handler
    // captures nothing, so it doesn't depend on this component's life.
    Ferrunkit::PlatformBridge::Instance().OnLowMemory = [] { ResourcesManager::Instance().UnLoadAllCache(); };
    APTModel::StartRecording(APTModel::State::Launch);
    StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>(),
                                     StorageRoot::Of<StorageHome>(), StorageRoot::Of<StorageFishMain>()});
    LocalizationManager::Instance().MatchLanguage();
    ProfileSync::Install();
    Ferrunkit::Account::AccountManager::Instance().Init();
    SetModel::Init();
    auto root = ResourcesManager::Instance().LoadResource<Template>("UIRoot");
    root->MakeIn(World::Instance().StayingRoot());
    HapticsManager::Init();
    StoreModel::Instance().ListenForPurchases();
}

static Routine TellOfLaunch() {
    co_await Seconds(1);
    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_LAUNCH_APP");
}

void GameMain::OnStart() {
    ClientMgr::Instance().Init();
    SceneFsm::Instance().InitState();
    // The scene is asked for anew at each call, so the game needs no word when it changes. Until
    // this line has run, CurrentScene has no answer from here.
    Framework::Game::Instance().CurrentScene = [] { return SceneFsm::Instance().GetCurrSceneType(); };
    StartRoutine(TellOfLaunch());
}

void GameMain::OnFrame() {
    SceneFsm::Instance().UpdateCurrFSM(Clock::Instance().Delta());
    if (Ferrunkit::DeviceHelper::IsFullScreenIOS()) WatchOrientation();
}

void GameMain::WatchOrientation() {
    Orientation turned = Screen::Instance().Turned;
    bool isAcross = turned == Orientation::LandscapeLeft || turned == Orientation::LandscapeRight;
    // Only the two landscape ways count, and _turned keeps the last of them. Left, portrait, left
    // again therefore tells nobody, while left, portrait, right sends one event. The first
    // landscape after the start is news too, since _turned begins as Unknown.
    if (!isAcross || _turned == turned) return;
    DebugUtil::Log("[CheckScreenOrientation] DeviceOrientation= {0} GetScreenOrientation =  {1}", int(_turned),
                   int(turned));
    // Stored before the event goes out, because listeners run inside the call below, and after the
    // log, which prints the old value beside the new one.
    _turned = turned;
    CommonEvent::DispatchEventImmediately(EventEnum::SCREEN_ORIENTATION_CHANGED);
}

void GameMain::OnPause(bool paused) {
    AudioManager::SetSuspended(paused);
    // Coming back clears the notifications that going away has pushed below.
    if (!paused) return NotificationManager::ClearNotifications();
    NotificationManager::PushLocalNotifications();
}

void GameMain::OnPrivacyAccepted() { CommonEvent::DispatchEvent(EventEnum::GDPR_ACCEPTED); }

void GameMain::OnFocus(bool focused) {
    if (focused) Ferrunkit::PlatformBridge::Instance().CancelPendingNotifications();
}

void GameMain::OnQuit() {
    // The application can end without a pause before it, so the local notifications are pushed
    // here as well.
    NotificationManager::PushLocalNotifications();
    HapticsManager::Release();
}
