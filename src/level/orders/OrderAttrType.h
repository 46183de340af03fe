#pragma once

// The marks that live events put on orders.
enum class OrderAttrType {
    None,
    WinStreakLocal,
    LevelRush,
    Easter,
    Sakura,
    LevelRushLocal,
    MoreCoin,
    Summer,
    Thanksgiving,
    BPXmas2021,
    BPValentine2022,
    BPMarch2022,
    WinStreak2,
    EventColor,
    BPEaster2022,
    BPMayParty2022,
    WinStreakPlus,
    CollectFish,
};

const char* ToString(OrderAttrType type);
