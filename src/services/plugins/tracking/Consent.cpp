/*
 * Leads the player through consent as a chain of callbacks, each of which starts the next step.
 * Init updates the state, then a form is loaded if one is available, and it is shown while consent
 * is Required. After showing, the form is loaded again, which reads the new state. An error at any
 * step ends the chain.
 */
#include "services/plugins/tracking/Consent.h"

#include "app/core/DebugUtil.h"

using Ferrunkit::DebugUtil;
using Tivlet::SDKError;

// Only Unknown changes, so consent obtained earlier survives another update.
void ConsentService::Update(bool, OnDone done) {
    if (Consent == State::Unknown) Consent = State::NotRequired;
    done(nullptr);
}

void ConsentService::ShowForm(OnDone done) {
    Consent = State::Obtained;
    done(nullptr);
}

static bool ConsentStepWorked(const char* step, const SDKError* error) {
    DebugUtil::Log("UMP: {0}", step);
    if (error) DebugUtil::LogError("UMP: {0} ({1})", error->errmsg, error->channelErrno);
    return !error;
}

void UmpManager::Init() { Service->Update(false, {this, &UmpManager::OnConsentInfoUpdated}); }

void UmpManager::OnConsentInfoUpdated(const SDKError* error) {
    if (!ConsentStepWorked("OnConsentInfoUpdated", error)) return;
    // With the base service, NotRequired ends here, and Obtained keeps its value.
    if (!Service->IsFormAvailable()) return DebugUtil::Log("UMP: OnConsentInfoUpdated not available");
    LoadForm();
}

void UmpManager::LoadForm() {
    DebugUtil::Log("UMP: LoadForm");
    Service->LoadForm({this, &UmpManager::OnLoadConsentForm});
}

void UmpManager::OnLoadConsentForm(const SDKError* error) {
    if (!ConsentStepWorked("OnLoadConsentForm", error)) return;
    // Copied on each load, before the form is shown, so a new consent is seen only on the load
    // that OnShowForm starts.
    Obtained = Service->Consent == ConsentService::State::Obtained;
    if (Service->Consent == ConsentService::State::Required) return Service->ShowForm({this, &UmpManager::OnShowForm});
    DebugUtil::Log("UMP: OnConsentInfoUpdated {0}", int(Service->Consent));
}

void UmpManager::OnShowForm(const SDKError* error) {
    if (ConsentStepWorked("OnLoadConsentForm", error)) LoadForm();
}
