#pragma once
#include <string>
#include <vector>

#include "events/common/frame/Record.h"

namespace Activity {

inline std::string StorageKeyOf(const std::string& guid) { return "Activity_" + guid; }  // of a run's record

// Takes the records of runs that are long over out of the save, which would else grow for as long as the game is
// played. Each event keeps its last two, and none goes that is listed, holds its type, or belongs to a chain.
void ForgetOldRuns(const std::vector<Record>& list);

}  // namespace Activity
