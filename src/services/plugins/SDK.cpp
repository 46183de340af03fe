/*
 * Starts the outside services at launch and connects them to the rest of the game. Initialize
 * makes the wanted providers, ConnectTrackers and ConnectAccounts hand on those that started, and
 * adverts, payments and performance measuring follow. A provider's pointer is set only once its
 * start has succeeded, and the connecting steps test it for null. Error messages take a separate
 * way to analytics, through BIManager.
 */
#include "services/plugins/SDK.h"

#include <sstream>

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/states/APTModel.h"
#include "bi.pb.h"
#include "engine/core/Log.h"
#include "net/BIManager.h"
#include "net/analytics/ThirdPartyTracking.h"
#include "save/StorageManager.h"
#include "services/plugins/PluginsInfoManager.h"
#include "services/plugins/ads/AdsManager.h"
#include "services/plugins/login/AccountLogin.h"
#include "services/plugins/login/AppleSignInPlugin.h"
#include "services/plugins/login/FacebookSDKPlugin.h"
#include "services/plugins/tracking/AdjustPlugin.h"
#include "services/plugins/tracking/Consent.h"
#include "services/plugins/tracking/FirebasePlugin.h"
#include "services/plugins/tracking/Measurement.h"
#include "services/store/payments/PaymentService.h"

namespace Tivlet {

using Ferrunkit::Account::SignInServices;

namespace {

// Starts the platform's measuring of frame rates and loading times.
class APTPlugin : public IServiceProvider {
    void Initialize() override {
        Measurement::Instance().Send({Measurement::Performance, "start"});
        APTModel::ReportTo(&SendLoadingTime);
    }

    static void SendLoadingTime(const char* state, double seconds) {
        Measurement::Instance().Send(
            {Measurement::Performance, "loading", Json::Object({{"state", state}, {"seconds", seconds}})});
    }
};

// A provider that fails to start doesn't keep the others from it.
template <class Provider>
std::shared_ptr<Provider> StartProvider(const char* failure, bool isWanted) {
    if (!isWanted) return nullptr;
    auto provider = std::make_shared<Provider>();
    // The cast calls Initialize through the public base, because a provider may override it
    // privately, as APTPlugin does. A provider that fails is let go and the caller gets null.
    return Guarded(failure, [&] { static_cast<IServiceProvider&>(*provider).Initialize(); }) ? provider : nullptr;
}

template <class Provider>
std::shared_ptr<Provider> StartIfNamed(const char* name, const char* failure) {
    return StartProvider<Provider>(failure, PluginsInfoManager::Instance().UsePlugin(name));
}

}  // namespace

void SDK::Initialize(bool isLowPowerDevice) {
    // The flag is set before the work, so a start that fails halfway isn't tried again, nor does a
    // call made during it begin a second one.
    if (std::exchange(m_Initialized, true)) return;
    Guarded("exceptions ", [&] { InitializeAllServices(isLowPowerDevice); });
}

// The providers have to be started before the two Connect calls, which look at each pointer once
// and pass over null ones; one started later would stay unconnected.
void SDK::InitializeAllServices(bool isLowPowerDevice) {
    firebasePlugin = StartIfNamed<FirebasePlugin>(Constants::FireBase, "Firebase初始化失败 原因");
    loginService = StartIfNamed<FacebookSDKPlugin>(Constants::FaceBook, "Facebook初始化失败 原因");
    AppleLoginService = StartProvider<AppleSignInPlugin>(Constants::Apple, GetiOSAddSignInWithAppleState());
    adjustPlugin = StartIfNamed<AdjustPlugin>(Constants::Adjust, "Adjust初始化失败 原因");
    // Not an owner: it points at the object that adjustPlugin holds, and is null if that one
    // didn't start.
    dataProvider = adjustPlugin.get();
    ConnectTrackers();
    ConnectAccounts();
    // Set before its Initialize, so DisposePlugin can still reach the manager if that fails.
    m_AdsManager = &AdsManager::Instance();
    Guarded("广告系统初始化失败 原因", [&] { m_AdsManager->Initialize(isLowPowerDevice); });
    Guarded("starting the payments", [&] { iapManager = &PaymentService::OfDevice(); });
    AptPlugin = StartIfNamed<APTPlugin>(Constants::APT, "Android Performance Tuner初始化失败 原因");
    UmpManager::Instance().Init();
    Ferrunkit::PlatformBridge::Instance().RequestAndLoadInterstitialAd();
}

// The save and the network lie below this layer: they reach it through what it leaves with them.
void SDK::ConnectTrackers() {
    OutsideTrackers& trackers = OutsideTrackers::Instance();
    if (firebasePlugin) {
        trackers.Analytics = {firebasePlugin.get(), &FirebasePlugin::LogEvent};
        trackers.CrashReports = {firebasePlugin.get(), &FirebasePlugin::ReportCrash};
    }
    if (loginService) trackers.SocialAppEvents = &FacebookSDKPlugin::LogAppEvent;
    if (adjustPlugin) {
        // Captures the SDK rather than the provider, so adjustPlugin is read at each call and must
        // still be set then.
        trackers.Attribution = [this](auto& event, auto& parameters) {
            adjustPlugin->TrackEvent(event, 0, parameters);
        };
        trackers.PartnerParameter = {adjustPlugin.get(), &AdjustPlugin::SetPartnerParameter};
        StorageManager::Instance().SetInstallSource(adjustPlugin);
    }
}

void SDK::ConnectAccounts() {
    SignInServices& services = SignInServices::Instance();
    if (loginService) services.SocialPlugin = std::make_unique<AccountLogin>(loginService, loginDispatcher);
    if (AppleLoginService)
        services.PlatformPlugin = std::make_unique<AccountLogin>(AppleLoginService, AppleLoginDispatcher);
}

// SignInServices needs its Platform before Initialize runs, because the answer is used there once
// to decide on the Apple provider.
bool SDK::GetiOSAddSignInWithAppleState() { return bool(SignInServices::Instance().Platform); }

// The id is handed on but selects nothing here: whatever it is, AdsManager::Clear runs and the
// group of log providers is emptied. The pointers to the providers stay set.
void SDK::DisposePlugin(const std::string& pluginId) {
    if (loginService) loginService->DisposePlugin(pluginId);
    if (m_AdsManager) m_AdsManager->Clear();
    logService.DisposePlugin(pluginId);
    FormatDebug("Tivlet.DisposePlugin ----> {0} is disposed!", pluginId);
}

std::string SDK::Framed(const char* level, const std::string& text) {
    constexpr size_t StarsInLine = 49;
    const std::string stars = std::string(StarsInLine, '*') + '\n';
    // For the level "log" and the text "x" this gives two rows of 49 stars, a line with [Tivlet
    // log] and x, then two more rows.
    return Format("{0}{0}      [Tivlet {1}]      {2}\n{0}{0}", stars, level, text);
}

void SDK::LogMessageReceived(const std::string& message, const std::string& stackTrace) {
    using Ferrunkit::Network::BI::BIManager;
    BIManager::ErrorEvent event;
    event.set_errmsg(message);
    event.set_log_type("Exception");
    std::istringstream lines(stackTrace);
    // Each line of the trace becomes one entry. A newline at the very end adds no further entry,
    // and an empty trace gives none.
    for (std::string line; std::getline(lines, line);) event.add_stacks(line);
    BIManager::Instance().SendErrorEvent(event);
}

}  // namespace Tivlet
