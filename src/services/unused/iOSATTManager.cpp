/*
 * Asks the platform's tracking question where it is due, notes that it was answered, and fetches a
 * state text from a server. AutoTracking goes through the two hooks, which the platform has to
 * set; with the default hook the type is Null and nothing is asked. What is learned goes into
 * Preferences under the three keys below.
 */
#include "services/unused/iOSATTManager.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Preferences.h"
#include "engine/net/HttpClient.h"

using Ferrunkit::DebugUtil;

namespace Tivlet {

constexpr const char *KEY_ATT_REQUEST_ALREADY = "ATTREQUESTALREADY", *KEY_ATT_FORBID = "ATTFORBIDKeyVersion2",
                     *KEY_ATT_STATE_VALUE = "ATTSTATEVALUE";

void iOSATTManager::AutoTracking() {
    // Only the value 1 forbids; any other state lets the question through.
    if (Preferences::Instance().GetInt(KEY_ATT_FORBID) == 1) return DebugUtil::Log("[iOSATTManager] alrady forbid.");
    if (GetNeedTrackingAuthorizationType() == NeedTrackingType::Need) RequestTrackingAuthorization();
}

void iOSATTManager::SetForbidAutoModeState(int state) { Preferences::Instance().SetInt(KEY_ATT_FORBID, state); }

void iOSATTManager::OnAnswer(const char* answer) {
    // Consent and refusal leave the same "1" here, so the preference tells that an answer came but
    // not which; only the log names it.
    Preferences::Instance().SetText(KEY_ATT_REQUEST_ALREADY, "1");
    DebugUtil::Log("[iOSATTManager] {0}", answer);
}

static void KeepTrackingState(const HttpReply& response) {
    // A reply counts from a finished transfer with a status below 400. After a failure or an empty
    // body the value stored earlier stays as it was.
    if (response.End != HttpEnd::Finished || response.Status >= 400) {
        return DebugUtil::LogWarning("[iOSATTManager] Error : {0} {1}", response.Status, response.Error);
    }
    if (response.Body.empty()) return DebugUtil::Log("[iOSATTManager] text is null");
    Preferences::Instance().SetText(KEY_ATT_STATE_VALUE, response.Body);
    DebugUtil::Log("[iOSATTManager] State Value : {0}", response.Body);
}

void iOSATTManager::RequestATTState(const std::string& address) {
    DebugUtil::Log("[iOSATTManager] Star Request {0}", address);
    HttpClient::Instance().Send({.Url = address, .OnEnd = &KeepTrackingState});
}

}  // namespace Tivlet
