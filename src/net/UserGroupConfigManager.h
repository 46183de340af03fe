#pragma once
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/data/OrderedMap.h"

namespace Ferrunkit::Network::API::Protocol {
class SGetSegmentationConfig;
}

namespace Ferrunkit::Network::RemoteConfig {

// Asks the server for the texts of config modules. The save remembers which groups the player was put into.
class UserGroupConfigManager {
public:
    using Callback = Delegate<void(const API::Protocol::SGetSegmentationConfig* reply)>;  // null after a failure

    // For the player's present groups.
    static void Request(const std::vector<std::string>& modules, Callback onDone, bool onlyGroupConfig = false);
    // For these groups. Without any, nothing is asked and onDone isn't called.
    static void Request(const OrderedMap<std::string, uint32_t>& groups, Callback onDone, bool onlyGroupConfig = false);
};

}  // namespace Ferrunkit::Network::RemoteConfig
