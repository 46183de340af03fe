#include "net/FailureLog.h"

#include "app/core/DebugUtil.h"
#include "error_code.pb.h"

void LogFailure(std::string_view request, Ferrunkit::Network::API::ErrorCode code, std::string_view text) {
    using Ferrunkit::DebugUtil;
    if (code == Ferrunkit::Network::API::Protocol::NETWORK_ERROR) {
        return DebugUtil::LogWarning("{0} failed: {1}", request, text);
    }
    DebugUtil::LogError("{0} failed errno = {1} errmsg = {2}", request, Messages::EnumName(code), text);
}
