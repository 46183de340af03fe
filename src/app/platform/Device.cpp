/*
 * Keeps the back key's callbacks and calls them, oldest first, when it goes down.
 */
#include "app/platform/Device.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/ui/Pointer.h"

namespace Ferrunkit {

void Device::AddBackButtonCallback(Action callback) {
    if (callback) _backButtonCallbacks.push_back(std::move(callback));
}

void Device::RemoveBackButtonCallback(const Action& callback) {
    auto latest = std::find(_backButtonCallbacks.rbegin(), _backButtonCallbacks.rend(), callback);
    // base() points one past the match: in A, B, A it is the end, so prev gives the last A.
    if (latest != _backButtonCallbacks.rend()) _backButtonCallbacks.erase(std::prev(latest.base()));
}

void Device::OnFrame() {
    if (!Input::Instance().KeyDown(Key::Back)) return;
    // Goes through a copy, since a callback may change the list.
    for (auto& callback : std::vector(_backButtonCallbacks)) Guarded("back key", [&] { callback(); });
}

}  // namespace Ferrunkit
