#pragma once
#include <memory>
#include <string>

#include "engine/core/Singleton.h"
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
    static void ReportException(const std::string& message, const std::string& stackTrace);  // to analytics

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
    void InitializeAllServices(bool isLowPowerDevice);
    void ConnectTrackers();
    void ConnectAccounts();

    bool m_Initialized = false;
};

}  // namespace Tivlet
