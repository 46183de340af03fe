#pragma once
#include <string>
#include <vector>

#include "app/core/SubSystem.h"

namespace Framework {

// The subsystems there are, in named groups, and the steps of their lives.
class SubSystemManager {
public:
    bool AddGroup(std::string_view name);  // false when there is one of that name

    // Into the group of that name, which is made if need be; without one into the group used last.
    bool AddSubSystem(const SubSystemMaker& maker, std::string_view group = {});

    void Start();
    void Update(float seconds);
    void OnApplicationPause(bool paused);
    void Release();  // the last comes first

private:
    struct Group {
        std::string Name;
        std::vector<std::unique_ptr<SubSystem>> SubSystems;
    };
    Group* FindGroup(std::string_view name) const;
    template <class F>
    void Each(F&& call);

    std::vector<std::unique_ptr<Group>> _groups;
    Group* _currentGroup = nullptr;
};

}  // namespace Framework
