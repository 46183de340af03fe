#pragma once

// How often the player has entered and lost each level. Levels of a map that isn't in the save count nothing.
class GameHelper {
public:
    static void AddLevelEnterTime(int levelId, int count);
    static int GetLevelEnterTime(int levelId);
    static void AddLevelFailureCount(int levelId, int count);
    static int GetLevelFailureCount(int levelId);
};
