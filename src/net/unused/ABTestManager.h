#pragma once
#include <string>

#include "app/buses/SdkEventBus.h"
#include "app/platform/RijndaelManager.h"

namespace Ferrunkit::Network::ABTest {

// What the player's trials change, kept enciphered among the preferences. For trials that change more than a player's
// group.
struct ABTestManager {
    static std::string GetConfig(const std::string& key) {  // "" when there is none
        return key.empty() ? "" : Utils::ReadFromLocal("ABTEST_" + key);
    }
};

}  // namespace Ferrunkit::Network::ABTest

namespace Ferrunkit::SDKEvents {

struct ABTestRequestFinishEvent : Subject<ABTestRequestFinishEvent> {
    bool Success = false;
    ABTestRequestFinishEvent& Data(bool success) {
        Success = success;
        return *this;
    }
};

}  // namespace Ferrunkit::SDKEvents
