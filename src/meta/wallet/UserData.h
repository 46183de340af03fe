#pragma once
#include <string>

#include "engine/draw/Sprite.h"

namespace Gameplay {

// Balances, pictures and names by the ids of resources, which are those of the items.
class UserData {
public:
    enum ResourceId {
        Diamond = 101,
        Coin = 102,
        Energy = 111,
        Star = 150,
        ChallengeCupCurrency = 158,
        infinity_energy = 302,
        FsStrength = 303,
        fsinfinity_energy = 304,
    };

    static int GetRes(int resourceId);
    static SpritePtr GetResourceIcon(int resourceId);
    static std::string GetResourceName(int resourceId);
};

}  // namespace Gameplay
