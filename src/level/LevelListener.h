#pragma once
#include "app/core/Registered.h"
#include "engine/core/Delegate.h"

struct LevelInfo;

// Where a feature takes part in every level at the very moment, not a frame later as over the bus. Each names only what
// it needs:
//   static const Registered<LevelListener> NAMELESS{{.OnFinish = [](bool won) { PiggyBank().OnLevelEnd(won); }}};
struct LevelListener {
    Delegate<void(bool won)> OnFinish = nullptr;             // for good; nothing is paid or recorded yet
    Delegate<void(int levelId, bool won)> OnEnd = nullptr;   // all is paid and recorded
    Delegate<void(LevelInfo& report)> FillReport = nullptr;  // before analytics gets it
    Action OnClean = nullptr;                                // the attempt is about to be forgotten, however it went
    Action OnQuit = nullptr;                                 // the player leaves the map
    Action OnLeft = nullptr;                                 // and is on the way
    Action OnDebugComplete = nullptr;

    // LevelListener::Tell(&LevelListener::OnFinish, won);
    template <class Call, class... A>
    static void Tell(Call LevelListener::* call, A&&... arguments) {
        for (const LevelListener& listener : Registered<LevelListener>::All()) (listener.*call)(arguments...);
    }
};
