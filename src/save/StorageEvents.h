#pragma once
#include <string>

#include "app/buses/SdkEventBus.h"

namespace Ferrunkit::SDKEvents {

// The game runs in another version than the last time.
struct NativeVersionChanged : Subject<NativeVersionChanged> {
    std::string OldVersion, NewVersion;
    NativeVersionChanged& Data(std::string oldVersion, std::string newVersion) {
        OldVersion = std::move(oldVersion);
        NewVersion = std::move(newVersion);
        return *this;
    }
};

}  // namespace Ferrunkit::SDKEvents
