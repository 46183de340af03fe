#pragma once
#include <map>
#include <string>

#include "app/core/SubSystem.h"

namespace Gameplay {

// Remembers when downloads were begun, to tell how long they take.
class DownloadRecorder : public Framework::GlobalSystem<DownloadRecorder> {
public:
    static constexpr const char* TypeName = "Gameplay.DownloadRecorder";

    void Start(const std::string& key);
    int GetDownloadTime(const std::string& key) const;  // seconds; 0 for what was never begun
    int End(const std::string& key);                    // the same, and forgets it

private:
    std::map<std::string, int> _startDownloadTime;  // seconds since the game began
};

}  // namespace Gameplay
