#pragma once
#include <exception>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Singleton.h"

namespace Ferrunkit::Network::API::Protocol {
class BiEventCommon_ErrorEvent;
enum BiEventCommon_CommonGameEventType : int;
}  // namespace Ferrunkit::Network::API::Protocol

namespace Ferrunkit::Network::BI {

// What the game tells its makers of how it runs.
class BIManager : public Singleton<BIManager> {
public:
    using CommonGameEventType = API::Protocol::BiEventCommon_CommonGameEventType;
    using ErrorEvent = API::Protocol::BiEventCommon_ErrorEvent;

    void SendCommonGameEvent(CommonGameEventType type, const std::vector<std::string>& parameters = {});
    void SendErrorEvent(const ErrorEvent& event);
    // A failure, and those that caused it. The protocol is the request that it has to do with.
    void SendException(const std::exception& error, std::string_view protocol = {});
};

}  // namespace Ferrunkit::Network::BI
