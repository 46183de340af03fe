/*
 * Finds who shows a level's windows and who teaches in it, with defaults for when nobody has
 * registered. If several have, the first one registered is taken.
 */
#include "level/run/AboveLevel.h"

#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"

const LevelScreens& LevelScreens::Get() {
    static constexpr auto giveUp = [] { HotelLevelCollection::Instance().GiveUp(); };
    static constexpr auto leave = [] { ClientMgr::Instance().QuitLevel(); };
    // With no windows to wait for, the goal counts as closed at once, a mistake gives up, and a
    // result or loss quits the level.
    static const LevelScreens none{.AnnounceGoal = [](Action onClosed) { onClosed(); },
                                   .ShowMistake = giveUp,
                                   .ShowResult = [](const Args&) { leave(); },
                                   .ShowLoss = leave};
    const auto& offered = Registered<LevelScreens>::All();
    return offered.empty() ? none : offered.front();
}

LevelTeacher& LevelTeacher::Now() {
    static LevelTeacher nobody;
    const auto& offers = Registered<Offer>::All();
    return offers.empty() ? nobody : offers.front().Find();
}
