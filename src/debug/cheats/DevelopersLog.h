#pragma once
#include <deque>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

// All that the game reports of itself: printed, and kept for the console.
class DevelopersLog : public Singleton<DevelopersLog> {
public:
    struct Line {
        LogLevel Level;
        std::string Text;
    };
    static constexpr size_t MostLines = 2000;

    std::vector<Line> Lines() const;  // the latest last
    void Clear();
    void Start();
    static void Silence();  // the engine's lines too
    ~DevelopersLog();

private:
    void Write(LogLevel level, std::string_view text);

    mutable std::mutex _mutex;  // any thread may log
    std::deque<Line> _lines;
    bool _isStarted = false, _isSilent = false;
};
