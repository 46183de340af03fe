#pragma once
#include <memory>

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
