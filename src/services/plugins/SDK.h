#pragma once
#include <memory>
#include <string>

#include "app/core/DebugUtil.h"
#include "engine/core/Singleton.h"
#include "engine/data/Format.h"
#include "services/plugins/Providers.h"
#include "services/plugins/ads/AdsEventDispatcher.h"
#include "services/plugins/login/UserLoginDispatcher.h"

class PaymentService;

namespace Tivlet {

class AdjustPlugin;
class AdsManager;
class FirebasePlugin;

// The root of the plug-in layer: brings up the providers that the build's settings name, and holds them. One that
// isn't named, or has failed to start, is null.
class SDK : public Singleton<SDK> {
public:
    void Initialize(bool isLowPowerDevice);  // only the first call acts
    void DisposePlugin(const std::string& pluginId);
    static bool GetiOSAddSignInWithAppleState();  // the platform has a sign-in of its own
    static void LogMessageReceived(const std::string& message, const std::string& stackTrace);  // to analytics

    // Lines of the log that are framed by stars, to stand out among those of the services.
    static void FormatDebug(const char* format, const auto&... values) {
        Ferrunkit::DebugUtil::Log("{0}", Framed("log", Format(format, values...)));
    }
    static void FormatWarning(const char* format, const auto&... values) {
        Ferrunkit::DebugUtil::LogWarning("{0}", Framed("warning", Format(format, values...)));
    }
    static void FormatError(const char* format, const auto&... values) {
        Ferrunkit::DebugUtil::LogError("{0}", Framed("error", Format(format, values...)));
    }

    std::shared_ptr<FirebasePlugin> firebasePlugin;  // analytics
    std::shared_ptr<AdjustPlugin> adjustPlugin;      // attribution
    IDataStatProvider* dataProvider = nullptr;       // the same
    std::shared_ptr<IUserLogin> loginService, AppleLoginService;
    UserLoginDispatcher loginDispatcher, AppleLoginDispatcher;
    AdsManager* m_AdsManager = nullptr;
    AdsEventDispatcher m_AdsDispather;
    GroupLogProvider logService;
    PaymentService* iapManager = nullptr;
    std::shared_ptr<IServiceProvider> AptPlugin;

private:
    static std::string Framed(const char* level, const std::string& text);
    void InitializeAllServices(bool isLowPowerDevice);
    void ConnectTrackers();
    void ConnectAccounts();

    bool m_Initialized = false;
};

}  // namespace Tivlet
