#pragma once
#include <doctest/doctest.h>

#include <optional>

#include "app/platform/Settings.h"
#include "bi.pb.h"
#include "engine/data/Codec.h"
#include "engine/net/HttpClient.h"

// The analytics that a request takes to the server; none when it is about something else.
inline std::optional<Ferrunkit::Network::API::Protocol::CSendEvents> ReportsIn(const HttpRequest& request) {
    if (!request.Url.ends_with("/bi")) return {};
    std::string bytes = Codec::Rc4(request.Body, ConfigurationController::Instance().ApiServerSecret());
    Ferrunkit::Network::API::Protocol::CSendEvents batch;
    REQUIRE(batch.ParseFromString(Codec::Gunzip(bytes).value_or(bytes)));
    return batch;
}
