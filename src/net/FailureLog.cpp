/*
 * Builds one line from a failed request's name, code and text, then logs it as a warning for
 * NETWORK_ERROR and as an error for every other code.
 */
#include "net/FailureLog.h"

#include "app/core/DebugUtil.h"
#include "error_code.pb.h"

void LogFailure(std::string_view request, Ferrunkit::Network::API::ErrorCode code, std::string_view text) {
    LogFailure(code, Format("{0} failed errno = {1} errmsg = {2}", request, Messages::EnumName(code), text));
}

void LogFailure(Ferrunkit::Network::API::ErrorCode code, const std::string& whole) {
    using Ferrunkit::DebugUtil;
    bool isOffline = code == Ferrunkit::Network::API::Protocol::NETWORK_ERROR;
    isOffline ? DebugUtil::LogWarning("{0}", whole) : DebugUtil::LogError("{0}", whole);
}
