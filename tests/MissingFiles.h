#pragma once
#include <string>

#include "engine/net/HttpClient.h"

// For a game's BeforeEachStart: as long as isMissing holds, no file can be fetched whose address has this in it.
inline auto MissingFiles(std::string part, const bool& isMissing) {
    auto refuse = [part, &isMissing](const HttpRequest& request, HttpReply& reply) {
        if (!isMissing || request.Url.find(part) == std::string::npos) return false;
        reply.Status = 404;
        return true;
    };
    return [refuse] { HttpClient::Instance().AddResponder(refuse); };
}
