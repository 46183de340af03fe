#pragma once
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit {

// Tells plain functions, for the rest of the game, when the application loses its focus or is put aside.
class ManagerBehaviour : public Manager<ManagerBehaviour> {
public:
    static constexpr const char* TypeName = "Ferrunkit.ManagerBehaviour";

    void AddApplicationFocusDelegate(Delegate<void(bool focused)> callback) { Add(_focus, std::move(callback)); }
    void AddApplicationPauseDelegate(Delegate<void(bool paused)> callback) { Add(_pause, std::move(callback)); }

private:
    using List = std::vector<Delegate<void(bool)>>;
    static void Add(List& list, Delegate<void(bool)> callback);
    static void Tell(List list, bool state);
    void OnFocus(bool focused) override { Tell(_focus, focused); }
    void OnPause(bool paused) override { Tell(_pause, paused); }

    List _focus, _pause;
};

}  // namespace Ferrunkit
