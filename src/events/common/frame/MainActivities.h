#pragma once
#include <string>
#include <vector>

#include "events/common/frame/Record.h"

// Of each type of event only one run goes on at a time, be it the server's or a chain's. The save knows which.
namespace Activity::MainActivities {

// Whether a run that begins then may be that one. A chain leaves a pause after a run of the server's.
bool CheckActivityIsMain(const std::string& activityType, ActivityMode mode, const std::string& guid,
                         uint64_t startTime);
bool HasBegun(const std::string& activityType, const std::string& guid);  // it is that one, and was open
void SaveMainActivity(const std::string& activityType, ActivityMode mode, const std::string& guid,
                      uint64_t rewardEndTime, bool isTestActivity);
void ResetMainActivity(const std::string& activityType, bool checkTest);  // with checkTest: only a test's
void ClearOutDateActivity(const std::vector<Record>& list);  // forgets runs that were withdrawn before their end

}  // namespace Activity::MainActivities
