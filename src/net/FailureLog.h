#pragma once
#include <string_view>

#include "net/APIManager.h"

// Notes a request that has failed: as an error, unless all that is wrong is that the player has no network.
void LogFailure(std::string_view request, Ferrunkit::Network::API::ErrorCode code, std::string_view text);
void LogFailure(Ferrunkit::Network::API::ErrorCode code, const std::string& whole);  // in words of its own
