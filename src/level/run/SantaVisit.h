#pragma once
#include <optional>

#include "app/core/Registered.h"
#include "engine/core/Delegate.h"
#include "engine/data/List.h"

// A live event that sends Santa through a level, once, at a time that the level draws.
//   static const Registered<SantaVisit> NAMELESS{{&IsSantaActive, &PlanVisit, &CreateSanta}};
struct SantaVisit {
    struct Plan {
        List<int> EnterTimeRange;  // seconds of the level; without two of them he doesn't come
        std::optional<float> QuickEnterTime;
        bool IsBonusTime = false;  // he is announced
    };

    Delegate<bool()> IsActive;
    Delegate<Plan(int mapId)> PlanFor;
    Action Enter;
};
