/*
 * Passes analytics calls to NOT_BUILT, after writing an exception to the error log in the form
 * "CListMail: the reply is no SListMail".
 */
#include "net/BIManager.h"

#include "engine/core/Log.h"

namespace Ferrunkit::Network::BI {

void BIManager::SendCommonGameEvent(CommonGameEventType, const std::vector<std::string>&) { NOT_BUILT("analytics"); }

void BIManager::SendErrorEvent(const ErrorEvent&) { NOT_BUILT("analytics"); }

void BIManager::SendException(const std::exception& error, std::string_view protocol) {
    Log::Error(std::string(protocol) + ": " + error.what());
    NOT_BUILT("analytics");
}

}  // namespace Ferrunkit::Network::BI
