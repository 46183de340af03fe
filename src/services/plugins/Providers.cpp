/*
 * Hands a log file or an error report to the group's members in turn; one that throws ends the
 * round.
 */
#include "services/plugins/Providers.h"

namespace Tivlet {

void GroupLogProvider::SendLog(const std::string& logFilePath) {
    for (auto& member : m_AllService) member->SendLog(logFilePath);
}

void GroupLogProvider::SendErrorReport(const PARAMErrorReport& report) {
    for (auto& member : m_AllService) member->SendErrorReport(report);
}

}  // namespace Tivlet
