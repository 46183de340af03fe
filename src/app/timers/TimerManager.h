#pragma once
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit {

// Calls plain functions once a frame with the frame's step of game time, for the rest of the game.
class TimerManager : public Manager<TimerManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.TimerManager";

    void AddDelegate(Delegate<void(float)> callback);

private:
    FrameOrder FramePlace() const override { return FrameOrder::FrameCallbacks; }
    void OnFrame() override;

    std::vector<Delegate<void(float)>> _timerDelegates;
};

}  // namespace Ferrunkit
