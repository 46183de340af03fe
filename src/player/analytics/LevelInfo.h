#pragma once
#include <cstdint>
#include <string>

// What analytics is told of one attempt at a level; filled from its entry to its end.
struct LevelInfo {
    int LevelId = 0, LevelConfigId = 0, MapId = 0;
    std::string GameMode, EnterMode, LevelMode;
    int EnterTime = 0;                       // how often the level has been entered
    int LevelTimeConfig = 0, LevelTime = 0;  // seconds allowed, and played
    int64_t LevelStartTime = 0, LevelEndTime = 0;
    int LevelTarget = 0, LevelScore = 0;
    int LevelFailTypeThrow = 0, LevelFailTypeExpired = 0, LevelFailTypeLeave = 0;  // 1: the level has that rule
    std::string LevelResult, FailReason;

    int Coin = 0, Star = 0, Like = 0, Smile = 0, MatchKey = 0;
    std::string Orders;  // JSON: finished work by its tag
    int RespawnCount = 0, RespawnAdCount = 0;
    std::string RespawnSequence;  // JSON: why each continue was bought

    int BoostDoubleCoin = 0, BoostSandglass = 0, BoostFlyingShoes = 0, BoostMagicWand = 0, BoostMusic = 0;
    bool BoostDoubleCoinBuff = false, BoostSandGlassBuff = false, BoostFlyingShoesBuff = false;

    int LevelInVip = 0, LevelInVipGuestCoin = 0, LevelVipGuestCoin = 0, VipGuestCount = 0, Prestige = 0;
    std::string VipGuestProportion;

    // Filled by live events.
    int WinStreakLevel = 0, LevelRushOrders = 0;
    std::string ActivityData, WinStreak2Level, WinStreakPlusLevel;
};
