#include "app/core/SubSystem.h"
#include "engine/ui/Pointer.h"

namespace Gameplay {

// The game is played with one finger.
class GameSettingSubSystem : public Framework::GlobalSystem<GameSettingSubSystem> {
public:
    static constexpr const char* TypeName = "Gameplay.SubSystems.GameSettingSubSystem";
    void Start() override { Input::Instance().MultiTouch = false; }
};
static const Framework::Offered<GameSettingSubSystem> NAMELESS;

}  // namespace Gameplay
