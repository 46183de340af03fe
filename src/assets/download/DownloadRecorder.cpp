/*
 * Keeps a start time for each key and tells the seconds that have passed since. End has to read
 * that time before it erases the entry, or its answer would be 0.
 */
#include "assets/download/DownloadRecorder.h"

#include "engine/scene/Clock.h"

namespace Gameplay {

static const Framework::Offered<DownloadRecorder> NAMELESS;

static int Now() { return int(Clock::Instance().Time()); }

void DownloadRecorder::Start(const std::string& key) { _startDownloadTime[key] = Now(); }

int DownloadRecorder::GetDownloadTime(const std::string& key) const {
    auto start = _startDownloadTime.find(key);
    return start == _startDownloadTime.end() ? 0 : Now() - start->second;
}

int DownloadRecorder::End(const std::string& key) {
    int seconds = GetDownloadTime(key);
    _startDownloadTime.erase(key);
    return seconds;
}

}  // namespace Gameplay
