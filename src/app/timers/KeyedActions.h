#pragma once
#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

namespace Ferrunkit {

// Keys that wait until their time has come. It is looked every 0.1 s of game time, so they stand still with the game.
class KeyedDeadlines {
protected:
    KeyedDeadlines();
    void Put(const std::string& key, int milliseconds, Action then);
    bool Waits(const std::string& key);

private:
    struct Entry {
        double Due;  // real seconds since the start
        Action Then;
    };
    void Check(float seconds);

    std::mutex _lock;
    std::map<std::string, Entry> _entries;
    std::atomic<double> _now;
    float _sinceCheck = 0;
    std::thread::id _mainThread;
    const std::string* _runs = nullptr;  // the key whose action runs just now
};

// Of several actions given under one key in a row only the last runs: once, on the main thread, when its delay is over.
// With a delay below 1 it runs at once instead, on the thread that gave it.
class DelayActionManager : public Singleton<DelayActionManager>, KeyedDeadlines {
public:
    void DebounceInMainThread(const std::string& key, int milliseconds, Action action);
};

// Runs an action at once, unless one under its key ran a short while ago.
class SingleActionManager : public Singleton<SingleActionManager>, KeyedDeadlines {
public:
    void ExecuteOnceInFreezeTime(const std::string& key, int milliseconds, Action action);
};

}  // namespace Ferrunkit
