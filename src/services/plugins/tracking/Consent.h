#pragma once
#include <memory>
#include <string>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "services/plugins/PluginStructs.h"

// What asks the player for leave to show adverts chosen for them. This is the form for a machine whose adverts know
// nothing of the player: nothing is required, and its form is agreed to unseen.
class ConsentService {
public:
    enum class State { Unknown, NotRequired, Required, Obtained };
    using OnDone = Delegate<void(const Tivlet::SDKError*)>;  // null: no error

    virtual ~ConsentService() = default;
    virtual void Update(bool isUnderAge, OnDone done);
    virtual bool IsFormAvailable() { return Consent >= State::Required; }
    virtual void LoadForm(OnDone done) { done(nullptr); }
    virtual void ShowForm(OnDone done);
    virtual void Reset() { Consent = State::Unknown; }

    State Consent = State::Unknown;
};

// Shows the form of consent for as long as the service requires one. Errors only end the asking.
class UmpManager : public Singleton<UmpManager> {
public:
    void Init();
    void Reset() { Service->Reset(); }

    std::unique_ptr<ConsentService> Service = std::make_unique<ConsentService>();
    bool Obtained = false;

private:
    void OnConsentInfoUpdated(const Tivlet::SDKError* error);
    void LoadForm();
    void OnLoadConsentForm(const Tivlet::SDKError* error);
    void OnShowForm(const Tivlet::SDKError* error);
};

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
