#pragma once
#include <string>
#include <vector>

#include "app/core/Manager.h"

// A chain of checks beside home's queue, each a routine that shows something and has the chain go on when that is
// over. It is empty unless somebody adds to it; windows of events tell it when they close.
class WorldCheckModel : public Manager<WorldCheckModel> {
public:
    static constexpr const char* TypeName = "WorldCheckModel";
    using Check = std::function<Routine()>;

    void AddData(Check check) { _chain.push_back(std::move(check)); }
    // Does what the queue's task of the same purpose does, and goes on when home is free again.
    static Check Named(std::string name);

    void ContinueCheck();
    void RestartCheck();
    void StopCheck();
    void WaitForGuideThenCheck();  // goes on shortly, unless a guide has begun by then
    bool IsStopCheck() const;      // the player is busy, or isn't at home

    bool IsChecking = false, IsPauseCheck = false;

private:
    Routine Loop();
    Routine WaitForGuideProcess();
    Routine RunTask(std::string name);

    std::vector<Check> _chain;
    size_t _next = 0;
    bool _mayContinue = true;
    RoutineHandle _loop, _guideWait;
};
