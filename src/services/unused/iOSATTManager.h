#pragma once
#include <string>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

namespace Tivlet {

// The question of a platform whether the player may be followed from one application to another.
class iOSATTManager : public Singleton<iOSATTManager> {
public:
    enum class NeedTrackingType { Null, Need, Already };

    // Both are for a platform that has such a question; its answer comes by the two below.
    Hook<NeedTrackingType()> GetNeedTrackingAuthorizationType{[] { return NeedTrackingType::Null; }};
    Action RequestTrackingAuthorization;
    void OnATTAccepted() { OnAnswer("OnATTAccepted"); }
    void OnATTRefused() { OnAnswer("OnATTRefused"); }

    void AutoTracking();                               // asks, where that is needed and not forbidden
    void SetForbidAutoModeState(int state);            // 1 forbids
    void RequestATTState(const std::string& address);  // fetches and remembers what the makers say of asking

private:
    static void OnAnswer(const char* answer);
};

}  // namespace Tivlet
