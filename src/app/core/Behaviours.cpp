#include "app/core/Behaviours.h"

#include "engine/core/Log.h"

namespace Ferrunkit {

void ManagerBehaviour::Add(List& list, Delegate<void(bool)> callback) {
    if (callback) list.push_back(std::move(callback));
}

void ManagerBehaviour::Tell(List list, bool state) {
    for (auto& callback : list) Guarded("application callback", [&] { callback(state); });
}

}  // namespace Ferrunkit
