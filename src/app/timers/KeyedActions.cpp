#include "app/timers/KeyedActions.h"

#include <vector>

#include "app/core/DebugUtil.h"
#include "app/timers/TimerManager.h"
#include "engine/scene/Clock.h"

namespace Ferrunkit {

constexpr float CheckInterval = 0.1f;

KeyedDeadlines::KeyedDeadlines() : _now(Clock::Instance().SinceStart()), _mainThread(std::this_thread::get_id()) {
    TimerManager::Instance().AddDelegate({this, &KeyedDeadlines::Check});
}

void KeyedDeadlines::Put(const std::string& key, int milliseconds, Action then) {
    std::lock_guard hold(_lock);
    bool fromItself = _runs && *_runs == key && std::this_thread::get_id() == _mainThread;
    if (fromItself) return;  // an action doesn't start itself over
    _entries[key] = {_now + milliseconds / 1000.0, std::move(then)};
}

bool KeyedDeadlines::Waits(const std::string& key) {
    std::lock_guard hold(_lock);
    return _entries.contains(key);
}

void KeyedDeadlines::Check(float seconds) {
    _now = Clock::Instance().SinceStart();
    if (_sinceCheck < CheckInterval) {
        _sinceCheck += seconds;
        return;
    }
    std::vector<std::string> keys;
    {
        std::lock_guard hold(_lock);
        for (auto& [key, entry] : _entries) keys.push_back(key);
    }
    Hold noneRuns([this] {
        std::lock_guard hold(_lock);
        _runs = nullptr;
    });
    for (const std::string& key : keys) {
        Action then;
        {
            std::lock_guard hold(_lock);
            auto entry = _entries.find(key);
            if (entry == _entries.end() || entry->second.Due > _now) continue;
            then = std::move(entry->second.Then);
            _entries.erase(entry);
            _runs = &key;
        }
        then();
    }
    _sinceCheck = 0;
}

void DelayActionManager::DebounceInMainThread(const std::string& key, int milliseconds, Action action) {
    if (key.empty() || !action) return;
    if (milliseconds < 1) return action();
    Put(key, milliseconds, std::move(action));
}

void SingleActionManager::ExecuteOnceInFreezeTime(const std::string& key, int milliseconds, Action action) {
    if (key.empty() || !action) return;
    if (Waits(key)) return DebugUtil::Log("SingleActionManager: Task is frozen: key {0}", key);
    action();
    if (milliseconds > 0) Put(key, milliseconds, nullptr);
}

}  // namespace Ferrunkit
