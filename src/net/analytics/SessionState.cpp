#include "net/analytics/SessionState.h"

#include "app/platform/DeviceHelper.h"
#include "bi.pb.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "net/BIManager.h"

namespace Ferrunkit::Network::BI {

void SessionState::Init() {
    std::string kept = Preferences::Instance().GetText(SESSION_STATE_KEY), error;
    SessionState read = *this;
    if (kept.empty() || ReadFields(kept, read, {.Error = &error})) {
        *this = read;
    } else {
        Log::Warning("The last session can't be read: " + error);
    }
    Tick();
}

// The differences have no sign: a clock that was set back ends the session too.
void SessionState::Tick() {
    constexpr uint64_t LongestPause = 30 * 60'000, LongestSession = 6 * 3'600'000;
    auto now = uint64_t(DeviceHelper::CurrentTimeMillis());
    if (now - lastTickTime > LongestPause || lastTickTime - sessionStartTime > LongestSession) {
        API::Protocol::BiEventCommon::SessionEvent ended;
        ended.set_session_start_time(sessionStartTime);
        ended.set_session_end_time(lastTickTime);
        BIManager::Instance().SendCommonEvent(ended);
        sessionStartTime = now;
    }
    lastTickTime = now;
    Preferences::Instance().SetText(SESSION_STATE_KEY, WriteFields(*this, false));
}

}  // namespace Ferrunkit::Network::BI
