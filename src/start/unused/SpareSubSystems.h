#pragma once
#include "app/core/SubSystem.h"

// Steps of the start as subsystems, for a first scene without GameMain, which takes these steps itself.

namespace Gameplay {

class AccountSubSystem : public Framework::SubSystem {
    void Init() override;
};

// Puts the game into its first scene.
class GameStartWarmer : public Framework::SubSystem {
    void Start() override;
};

class AppleAccountSubSystem : public Framework::GlobalSystem<AppleAccountSubSystem> {
public:
    static bool SupportAppleLogin() { return false; }
};

}  // namespace Gameplay

namespace Framework {

// Language, account and the player's settings.
class CookingSubSystem : public GlobalSystem<CookingSubSystem> {
public:
    bool IsInit = false;

private:
    void Start() override;
};

}  // namespace Framework
