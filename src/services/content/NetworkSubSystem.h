#pragma once
#include "app/core/SubSystem.h"
#include "engine/scene/Routine.h"

namespace Gameplay {

// Whether the game plays online. One that starts without a network waits for it, and then tries once to get the newest
// content.
class NetworkSubSystem : public Framework::GlobalSystem<NetworkSubSystem> {
public:
    static constexpr const char* TypeName = "Gameplay.NetworkSubSystem";
    bool UseNetwork() const { return _useNetwork; }

private:
    void Init() override;
    Routine WaitForNetwork();
    void OnReloaded(bool isNew);

    bool _useNetwork = true;
};

}  // namespace Gameplay
