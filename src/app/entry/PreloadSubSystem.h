#pragma once
#include "app/core/SubSystem.h"

namespace Gameplay {

class PreloadSubSystem : public Framework::GlobalSystem<PreloadSubSystem> {
public:
    static constexpr const char* TypeName = "Gameplay.PreloadSubSystem";

    // The time-limited offer that is left out for now; 0: none. Home forgets it.
    int ExceptTag() const;
    void SetExceptTag(int tag);
};

}  // namespace Gameplay
