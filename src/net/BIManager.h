#pragma once
#include <exception>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "engine/data/Json.h"

namespace google::protobuf {
class Message;
}

namespace Ferrunkit::Network::API::Protocol {
class BiEventCommon_ErrorEvent;
enum BiEventCommon_CommonGameEventType : int;
enum BiEventCommon_CommonOpsEventAction : int;
enum BiEventCommon_CommonMonetizationAdEventType : int;
enum BiEventCommon_CommonMonetizationAdEventFailedReason : int;
enum BiEventCommon_CommonMonetizationAdEventPlacement : int;
enum BiEventCommon_CommonMonetizationIAPEventType : int;
enum BiEventCommon_CommonMonetizationIAPEventFailedReason : int;
}  // namespace Ferrunkit::Network::API::Protocol

namespace Ferrunkit::Network::BI {

// What the game tells its makers of how it runs. Events wait in a queue that outlives the game, and go to the server
// in batches. Any thread may send one.
class BIManager : public Singleton<BIManager> {
public:
    using Message = google::protobuf::Message;
    using Texts = std::vector<std::string>;
    using TextMap = std::map<std::string, std::string>;
    using CommonGameEventType = API::Protocol::BiEventCommon_CommonGameEventType;
    using OpsEventAction = API::Protocol::BiEventCommon_CommonOpsEventAction;
    using AdEventType = API::Protocol::BiEventCommon_CommonMonetizationAdEventType;
    using AdFailure = API::Protocol::BiEventCommon_CommonMonetizationAdEventFailedReason;
    using AdPlacement = API::Protocol::BiEventCommon_CommonMonetizationAdEventPlacement;
    using IAPEventType = API::Protocol::BiEventCommon_CommonMonetizationIAPEventType;
    using IAPFailure = API::Protocol::BiEventCommon_CommonMonetizationIAPEventFailedReason;
    using ErrorEvent = API::Protocol::BiEventCommon_ErrorEvent;

    BIManager();
    ~BIManager();
    void Start();  // once the save is read: takes up what the last run left, and begins to upload
    void LocalBackupImmediately();

    void SendEvent(const Message& message);  // outside services may hear of it too
    void SendEvent(const std::string& payloadType, std::string payload);

    // --- What goes with each event ----------------------------------------------------------------------------------
    void SetUserGroupDic(std::optional<TextMap> groups);  // none: those of the source again
    void SetUserGroupSource(Delegate<TextMap()> source);
    void SetCommonExtraFiller(Delegate<void(TextMap& extras)> fill);

    // --- Events of the game's services ------------------------------------------------------------------------------
    void SendCommonEvent(const Message& event);  // one of those in BiEventCommon; throws for any other
    void SendCommonGameEvent(CommonGameEventType type, const Texts& parameters = {});
    void SendCommonOpsEvent(const std::string& type, const std::string& id, OpsEventAction action,
                            const Texts& parameters = {});
    void SendCommonMonetizationAdEvent(AdEventType type, const std::string& placement, AdFailure reason = {},
                                       const Texts& parameters = {});
    void SendCommonMonetizationAdEvent(AdEventType type, AdPlacement placement, AdFailure reason = {},
                                       const Texts& parameters = {});
    void SendCommonMonetizationIAPEvent(IAPEventType type, const std::string& placement, IAPFailure reason = {},
                                        const std::string& productId = "", const std::string& transactionId = "",
                                        const Texts& parameters = {});
    void SendDebugEvent(const TextMap& infos);
    void SendErrorEvent(const ErrorEvent& event);  // at most 11 in ten seconds
    // A failure, and those that caused it. The protocol is the request that it has to do with.
    void SendException(const std::exception& error, std::string_view protocol = {}, int depth = 0);

    // --- Outside services -------------------------------------------------------------------------------------------
    void ThirdPartyTrack(const std::string& eventName, const Json& parameters = {});  // by its row, if it has one
    void onThirdPartyTracking(const std::string& eventName) { ThirdPartyTrack(eventName); }
    // A purchase, if the player has paid the threshold in all within so many days. Amounts are US cents.
    void TrackIAPLTV(const std::string& eventName, uint64_t revenue, uint64_t threshold, uint32_t day);

private:
    void Update(float seconds);
    void SendStateChange(CommonGameEventType type, const char* key, bool isOn);
    bool MayReportError();

    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace Ferrunkit::Network::BI
