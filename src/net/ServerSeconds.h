#pragma once
#include <cstdint>

#include "net/APIManager.h"

// The server's time, in whole seconds since 1970.
inline int64_t ServerSeconds() {
    return int64_t(Ferrunkit::Network::API::APIManager::Instance().GetServerTime() / 1000);
}
