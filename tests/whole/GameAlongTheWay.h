#pragma once
#include "TestGame.h"

// The game as shipped, at the first frame of a start from the save of somebody who has come up to a level: the hotels
// before are finished, this one has the upgrades that its goals expect, and the stars earned in it are still to be
// spent.
class GameAlongTheWay : public TestGame {
public:
    explicit GameAlongTheWay(int levelId, TestStart start = {});

    static void FinishHotelsBefore(int mapId);
};
