/*
 * Makes subsystems from their makers, passes each step to them group by group in the order they
 * were added, and ends them backwards. Groups are held by pointer, so _currentGroup stays valid
 * while the list of groups grows. Release empties everything; after it a subsystem needs a group
 * name, or a new AddGroup, to be taken.
 */
#include "app/core/SubSystemManager.h"

#include <ranges>

#include "app/core/DebugUtil.h"

using Ferrunkit::DebugUtil;

namespace Framework {

SubSystemManager::Group* SubSystemManager::FindGroup(std::string_view name) const {
    for (auto& group : _groups) {
        if (group->Name == name) return group.get();
    }
    return nullptr;
}

bool SubSystemManager::AddGroup(std::string_view name) {
    if (FindGroup(name)) {
        DebugUtil::LogError("SubSystemManager AddGroup failed, manager has already contains group of name: {0}", name);
        return false;
    }
    _groups.push_back(std::make_unique<Group>(Group{std::string(name), {}}));
    _currentGroup = _groups.back().get();
    return true;
}

bool SubSystemManager::AddSubSystem(const SubSystemMaker& maker, std::string_view groupName) {
    if (!groupName.empty() && !FindGroup(groupName)) AddGroup(groupName);
    Group* group = groupName.empty() ? _currentGroup : FindGroup(groupName);
    if (!group) return false;
    auto subSystem = maker.Make();
    // Init runs before ToGlobal and before the subsystem joins its group, so neither Instance nor
    // Each reaches it during Init.
    Guarded("init of a subsystem", [&] { subSystem->Init(); });
    subSystem->ToGlobal();
    group->SubSystems.push_back(std::move(subSystem));
    _currentGroup = group;
    return true;
}

template <class F>
void SubSystemManager::Each(F&& call) {
    // Sizes and elements are looked up anew at each turn, because a call may add subsystems;
    // iterators would break when the vectors grow.
    for (size_t g = 0; g < _groups.size(); ++g) {
        for (size_t i = 0; i < _groups[g]->SubSystems.size(); ++i) {
            Guarded("subsystem", [&] { call(*_groups[g]->SubSystems[i]); });
        }
    }
}

void SubSystemManager::Start() {
    Each([](SubSystem& one) { one.Start(); });
}

void SubSystemManager::Update(float seconds) {
    Each([=](SubSystem& one) { one.Update(seconds); });
}

void SubSystemManager::OnApplicationPause(bool paused) {
    Each([=](SubSystem& one) { one.OnApplicationPause(paused); });
}

void SubSystemManager::Release() {
    // The first pass releases all while all still exist, so one may still use another; only then
    // are they destroyed, the last first.
    for (auto& group : _groups | std::views::reverse) {
        for (auto& one : group->SubSystems | std::views::reverse) Guarded("release", [&] { one->Release(); });
    }
    while (!_groups.empty()) {
        auto& last = _groups.back()->SubSystems;
        while (!last.empty()) last.pop_back();
        _groups.pop_back();
    }
    _currentGroup = nullptr;
}

}  // namespace Framework
