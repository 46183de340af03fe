#pragma once
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit {

// Calls all who want to know when the back key goes down.
class Device : public Manager<Device> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Device";

    void AddBackButtonCallback(Action callback);
    void RemoveBackButtonCallback(const Action& callback);  // the latest one that equals it

private:
    FrameOrder FramePlace() const override { return FrameOrder::BackKey; }
    void OnFrame() override;

    std::vector<Action> _backButtonCallbacks;
};

}  // namespace Ferrunkit
