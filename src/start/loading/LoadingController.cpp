/*
 * Takes the player from one scene to the next behind a loading bar. Load runs the steps in turn:
 * consent, patch, version check, content, tables, next scene. Each step only raises _toProgress,
 * and OnFrame lets _displayProgress follow it. A failure stops the downloads and asks the player,
 * whose answer enters the loading scene anew, to try again or to play offline. What must outlast
 * this component on that way is kept in the two singletons Reported and OfflineWish.
 */
#include "start/loading/LoadingController.h"

#include <cmath>
#include <map>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/Controls.h"
#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "services/content/ContentUpdates.h"
#include "services/privacy/PrivacyModel.h"
#include "start/loading/StartList.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::Network::API::APIManager;
using AppVersion = ContentUpdates::AppVersion;
using Content = ContentUpdates::Progress;

// Where the bar stands after each step.
constexpr float PatchVersionOver = 5, AppVersionCheckOver = 10, ResDownloadOver = 70, ConfigLoadOver = 85,
                NextSceneLoadOver = 90, ResPreloadOver = 100;
constexpr float TipSeconds = 5, TipAboveNotch = 45;

// A scene type that isn't listed here is not loaded in the background; GoToNextScene then only
// changes the state.
static const std::map<SceneType, const char*> s_sceneNames = {{SceneType::Login, "LoginScene"},
                                                              {SceneType::Loading, "LoadingScene"},
                                                              {SceneType::Home, "DecorationStart"},
                                                              {SceneType::HotelGame, "HotelScene"},
                                                              {SceneType::Chapter, "WorldScene"}};
static const bool NAMELESS = [] {
    World::AddScene("LoadingScene", [](Node& root) { root.AddChild("LoadingCtr").Add<LoadingController>(); });
    return true;
}();

namespace {
// What is told of a start only once.
struct Reported : Singleton<Reported> {
    // Nothing sets these two back, so a second pass through the loading scene doesn't report again
    // what the first has.
    bool Start = false, All = false;
    // No bar position is -1, so the first call of SendProgress sees a movement.
    float Progress = -1;  // a bar that waits for the player says nothing
};

// The player wants to play offline, until home is reached.
struct OfflineWish : Singleton<OfflineWish> {
    bool Holds = false;
};
}  // namespace

static void SpeedUpAnimation(float scale) { CommonEvent::DispatchEvent(EventEnum::SPEED_UP_LOADING_ANIMATION, scale); }

void LoadingController::SetThroughParm(const Args& args) {
    _args = args;
    // The first argument names the scene to go to; StartAgain passes Login there. All arguments
    // travel on to ChangeScene at the end.
    _nextScene = args.Get<SceneType>(0);
}

void LoadingController::OnEnable() {
    _listening.Add(EventEnum::DOWNLOAD_ERROR, {this, &LoadingController::OnNetworkError});
    _listening.Add(EventEnum::GDPR_ACCEPTED, {this, &LoadingController::OnConsent});
    _listening.Add(EventEnum::GDPR_REFUSED, {this, &LoadingController::OnConsentRefused});
}

void LoadingController::OnStart() {
    AudioManager::StopAllMusic();
    Node& slider = *UIRoot::Instance().mUILoading->Find("Slider");
    _loadingTips = slider.Get<Label>("loadingtips");
    if (Ferrunkit::DeviceHelper::IsFullScreenIOS()) {
        Node& tip = _loadingTips->Host();
        tip.SetLocalPosition({tip.LocalPosition().X, TipAboveNotch, 0});
    }
    StartRoutine(Load());
}

// --- The steps ------------------------------------------------------------------------------------------------------

Routine LoadingController::Load() {
    ContentUpdates& updates = ContentUpdates::Instance();
    // Offline mode has to be set before the steps below use ContentUpdates. The wish comes from
    // GoOnOffline in an earlier pass.
    if (!APIManager::Instance().HasNetwork() || OfflineWish::Instance().Holds) updates.StartOfflineMode();
    co_await AskForConsent();
    // ClientInited becomes true in LoadConfig, so a patch is taken only before tables and models
    // have been loaded, not on the later way to home.
    if (!SceneFsm::Instance().ClientInited && updates.NeedsPatch()) {
        co_await updates.Patch();
        _toProgress = PatchVersionOver;
    }

    auto version = std::make_shared<std::optional<AppVersion>>();  // the answer may come when nobody waits any more
    updates.CheckAppVersion([=](AppVersion checked) { *version = checked; });
    co_await Until([&] { return version->has_value(); });
    _toProgress = AppVersionCheckOver;
    if (*version == AppVersion::Force) co_await RefuseOldApp();

    // The content to fetch and the scene to load both depend on the target, which SetThroughParm
    // brings.
    co_await Until([this] { return _nextScene != SceneType::Non; });
    co_await BringContentUpToDate();
    LoadConfig();
    co_await GoToNextScene();
}

Routine LoadingController::AskForConsent() {
    PrivacyModel::TryToShowPrivacy();
    // Load stays here until consent is given: OnConsent records it, and OnConsentRefused shows the
    // question again.
    co_await Until([] { return !PrivacyModel::ShouldShowPrivacy(); });
}

void LoadingController::OnConsent() { PrivacyModel::SetPrivacyAgreed(true); }
void LoadingController::OnConsentRefused() { PrivacyModel::TryToShowPrivacy(); }

static bool IsNoNoticeOpen() { return !UIManager::Instance().IsWindowOpen(NoticeController::Path); }

static void OpenUpdatePage() {
    Ferrunkit::PlatformBridge::Instance().OpenPage(ConfigurationController::Instance().UpdateUrl);
    ZovuzAD::SendGameEvent("GAME_EVENT_CHECK_UPDATE_OPEN_STORE");
}

// The flow ends here: whatever the player answers, the question comes back.
Routine LoadingController::RefuseOldApp() {
    for (;;) {
        CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_update_app_desc_text", .OKCallback = &OpenUpdatePage});
        // Without this wait the loop would never give the frame back and would open one window
        // after another.
        co_await Until(&IsNoNoticeOpen);
    }
}

// Else "offline" leads nowhere.
static bool HasEnoughToPlay() { return bool(UIRoot::LoadTemplet("HotelUI/Login")); }

Routine LoadingController::BringContentUpToDate() {
    auto content = ContentUpdates::Instance().BringUpToDate(_nextScene);
    bool isLoading = false;
    while (content->State != Content::Ready) {
        // AskAfterFailure doesn't return, so a failure holds the routine here until StartAgain
        // stops it.
        if (content->State == Content::Failed) co_await AskAfterFailure(content->Fault);
        if (content->State == Content::Loading) {
            isLoading = true;
            // The downloaded part is spread over the stretch from 10 to 70: half of it puts the
            // target at 10 + 0.5 * 60 = 40.
            _toProgress = AppVersionCheckOver + content->Part * (ResDownloadOver - AppVersionCheckOver);
        }
        co_await EndOfFrame();
    }
    // Content can be ready and the login window still not be there to load; the player is then
    // asked as after a failure.
    if (!HasEnoughToPlay()) co_await AskAfterFailure(content->Fault);
    if (!isLoading) SpeedUpAnimation(3);
    _toProgress = ResDownloadOver;
}

void LoadingController::LoadConfig() {
    ClientMgr::Instance().UpdateHomeUserTag();
    SceneFsm& scenes = SceneFsm::Instance();
    // Tables and models are loaded once in a run. A later pass skips them and only asks for news.
    if (!scenes.ClientInited) {
        StartList::LoadTablesAndModels({this, [this] { ++_toProgress; }});
        scenes.ClientInited = true;
    }
    StartList::AskForNews();
    _toProgress = ConfigLoadOver;
}

Routine LoadingController::GoToNextScene() {
    std::shared_ptr<SceneLoad> scene;
    auto name = s_sceneNames.find(_nextScene);
    if (name != s_sceneNames.end()) scene = World::Instance().LoadSceneInBackground(name->second);
    while (scene && !scene->Ready()) {
        // The scene's own progress covers 85 to 90 in whole steps: at 0.5 it gives 85 + floor(2.5)
        // = 87.
        _toProgress = ConfigLoadOver + std::floor(scene->Progress() * (NextSceneLoadOver - ConfigLoadOver));
        co_await EndOfFrame();
    }
    _toProgress = NextSceneLoadOver;

    if (_nextScene == SceneType::Home) StartList::PrepareHome();
    StartList::PrepareAnyScene();
    _toProgress = ResPreloadOver;
    while (_displayProgress < _toProgress) co_await EndOfFrame();

    ZovuzAD::SendGameEvent("GAME_EVENT_LOADING_FINISH");
    // The loaded scene is held back until the bar has been seen full, and is activated before the
    // scene state changes.
    if (scene) scene->Activate();
    // Reaching the login keeps the wish, so the pass from there to home is offline too.
    if (_nextScene == SceneType::Home) OfflineWish::Instance().Holds = false;
    SceneFsm::Instance().ChangeScene(_nextScene, _args);
}

// --- Failures -------------------------------------------------------------------------------------------------------

Routine LoadingController::AskAfterFailure(const char* fault) {
    ContentUpdates::Instance().Abort();
    // Another notice may still be open. The question waits for it to close, so that the two don't
    // lie over each other.
    if (!IsNoNoticeOpen()) Ferrunkit::DebugUtil::LogWarning("loading界面，还有其他Notice弹框！！！！严重");
    while (!IsNoNoticeOpen()) co_await NextFrame();  // it may tell why: the disk is full
    AskToTryAgain(fault);
    // If this returned, the loop in BringContentUpToDate would find the same failure and ask
    // again.
    co_await Until([] { return false; });  // the answer begins anew
}

// The event brings no Progress with it, so the text is the default Fault of a fresh one.
void LoadingController::OnNetworkError() { AskToTryAgain(Content().Fault); }

void LoadingController::AskToTryAgain(const char* fault) {
    ContentUpdates::Instance().Abort();
    std::string text = Localized(fault);
    // Playing offline is spoken of only where the login window can be loaded.
    if (HasEnoughToPlay()) text += '\n' + Localized("UI_play_offline_text");
    CommonUtils::OpenCommonConfirmWindow({.DescString = text,
                                          .OKCallback = {this, &LoadingController::StartAgain},
                                          .OKButtonText = Localized("UI_button_retry_text"),
                                          .HasCancelButton = true,
                                          .CancelCallback = {this, &LoadingController::GoOnOffline},
                                          .CancelButtonText = Localized("UI_button_ok"),
                                          .HasCloseButton = false,
                                          .NoTweenClose = true},
                                         UIWindowType::SystemPopupTip);
}

void LoadingController::StartAgain() {
    // The old Load must end first, or it could go on and change the scene a second time. The new
    // pass leads to the login, even if the failure came on the way to home.
    StopRoutines();
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Login});
}

void LoadingController::GoOnOffline() {
    StartAgain();
    // The next Load reads this at its beginning and turns offline mode on. Setting All keeps
    // SendProgress quiet for the rest of the run.
    OfflineWish::Instance().Holds = true;
    Reported::Instance().All = true;
}

// --- What is seen meanwhile -----------------------------------------------------------------------------------------

void LoadingController::OnFrame() {
    RotateTips();
    MoveBar();
    if (!Reported::Instance().All) SendProgress();
}

void LoadingController::RotateTips() {
    float now = Clock::Instance().RealTime();
    // A _lastTip of 0 means that no tip has been shown: the bar is drawn at its start and a tip
    // follows at once. Later ones come when more than five seconds have passed.
    if (_lastTip == 0) Show(0);
    if (_lastTip != 0 && now - _lastTip <= TipSeconds) return;
    _loadingTips->SetText(LocalizationManager::Instance().GetRandomTip());
    _lastTip = now;
}

void LoadingController::MoveBar() {
    float gap = _toProgress - _displayProgress;
    // The bar never runs backwards; a target at or below it leaves it standing.
    if (gap <= 0) return;
    if (_toProgress >= ResPreloadOver) {
        SpeedUpAnimation(400);
        _displayProgress = ResPreloadOver;
    } else {
        // Each frame covers a tenth of the gap, but no less than this. From 10 towards 40 the
        // first step is 3, giving 13; from 80 towards 85 a tenth would be 0.5, so it moves by 1.
        // The least step lets the bar arrive instead of creeping ever closer, and may carry it
        // slightly past the target.
        float least = _toProgress > ResDownloadOver ? 1 : gap < 0.5f ? 0.02f : 0.1f;
        _displayProgress = std::min(_displayProgress + std::max(0.1f * gap, least), ResPreloadOver);
    }
    Show(_displayProgress);
}

// The ways to the login and from there to home share one bar.
void LoadingController::Show(float progress) {
    // The way to the login fills 0 to 75 and the way to home 75 to 100. A progress of 40 is shown
    // as 30 on the first and as 85 on the second. _displayProgress itself stays unscaled.
    if (_nextScene == SceneType::Login) progress *= 0.75f;
    if (_nextScene == SceneType::Home) progress = 75 + progress * 0.25f;
    Node& slider = *UIRoot::Instance().mUILoading->Find("Slider");
    slider.Get<Slider>()->SetValue(progress / 100);
    slider.Get<Label>("progressinfo")
        ->SetText(Localized("UI_loading_progress_text", FormatArg(progress).Print("#0.0")));
}

void LoadingController::SendProgress() {
    Reported& reported = Reported::Instance();
    if (!reported.Start && _displayProgress > 1) {
        reported.Start = true;
        ZovuzAD::SendGameEvent("GAME_EVENT_LOADING_START");
    }
    // The exchange stores the new position in any case, so a bar that stands still counts as
    // unmoved in the next frame.
    bool hasMoved = std::exchange(reported.Progress, _displayProgress) != _displayProgress;
    // From 95 on reporting is over, for later passes too. Below that only the first unit after
    // each ten is sent: 20.4 is, 24 isn't.
    if (_displayProgress >= 95) {
        reported.All = true;
    } else if (hasMoved && std::fmod(_displayProgress, 10.f) < 1) {
        ZovuzAD::SendGameEvent("GAME_EVENT_LOADING_PROGRESS", FormatArg(_displayProgress).Print());
    }
}
