#pragma once
#include <string>

#include "app/core/Manager.h"

// The queue of popups and checks that home goes through one by one.
namespace TaskSystem {

class Model : public Manager<Model> {
public:
    static constexpr const char* TypeName = "TaskSystem.Model";

    // Every visible window holds the queue back, so that no popup appears over it.
    void ChangeChokeTaskEvent(bool isAdd) { _holders += isAdd ? 1 : -1; }
    int Holders() const { return _holders; }
    bool IsInCheckTask() const { return false; }
    void CompleteTaskNode(const std::string& name);
    void StartTask();
    void StopTask();

private:
    int _holders = 0;
};

}  // namespace TaskSystem
