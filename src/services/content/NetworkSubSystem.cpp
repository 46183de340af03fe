/*
 * Asks for a network at the start and, without one, polls until it appears, then has the content
 * reloaded and takes the result as the new online state.
 */
#include "services/content/NetworkSubSystem.h"

#include "app/core/DebugUtil.h"
#include "app/timers/CoroutineManager.h"
#include "net/APIManager.h"
#include "services/content/ContentUpdates.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Network::API::APIManager;

namespace Gameplay {

static const Framework::Offered<NetworkSubSystem> NAMELESS;
constexpr float PollInterval = 3;  // seconds

void NetworkSubSystem::Init() {
    _useNetwork = APIManager::Instance().HasNetwork();
    DebugUtil::Log("use network : {0}", _useNetwork);
    if (!_useNetwork) Framework::CoroutineManager::Instance().StartCoroutine(WaitForNetwork());
}

Routine NetworkSubSystem::WaitForNetwork() {
    do {
        // Waits before asking, as Init has only just asked.
        co_await Seconds(PollInterval);
    } while (!APIManager::Instance().HasNetwork());
    ContentUpdates::Instance().Reload({this, &NetworkSubSystem::OnReloaded});
}

void NetworkSubSystem::OnReloaded(bool isNew) {
    DebugUtil::Log(" {0}, Online LoadVersionFile result : {1}", TypeName, isNew);
    // After a false result the routine has already ended, so no further try follows.
    _useNetwork = isNew;
}

}  // namespace Gameplay
