#pragma once
#include <cstdint>
#include <string>

// What an item is, and so where it is kept and where it flies to.
enum class eBoosterType {
    None,
    Diamond,
    Coin,
    Energy,
    EnergyInfinite,
    MoveSpeedAddition,
    WorkTimeAddition,
    CoinAddition,
    ResetPatient,
    FinishNow,
    Star,
    AutoConvertCoin,
    Fashion,
    ActivityToken,
    InfinityFlyShoes,
    InfinitySandglass,
    InfinityDoublecoins,
    BattlePassCoin,
    Furniture,
    DecoEffect,
    Portrait,
    ItemFragments,
    StarAutumn,
    StarWinter,
    ThanksgivingToken,
    TokenBPXmas2021,
    EnergyUpperLimit,
    XmasCanivalToken,
    ChallengeCupToken,
    TokenBPValentine2022,
    TokenBPMarch2022,
    TokenBPEaster2022,
    TokenColor,
    Easter2022Tickets,
    TokenBP,
    ExhibitionFurniture,
    PortraitFrame,
    CustomGuest,
    CustomGuestMaterial,
    FishPoolItem,
    FishPool,
    Shell,
};

// A price or a reward: so many of an item.
struct ItemData {
    int Id = 0;
    int Count = 0;

    std::string GetValueTextFormat() const;  // "1,200"; endless energy as its time
};
