#pragma once
#include <climits>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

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

    static ItemData Parse(std::string_view text);                   // "150,20"; nothing of nothing when it isn't that
    static std::vector<ItemData> ParseList(std::string_view text);  // "150,20;101,5"

    bool operator==(const ItemData&) const = default;
    std::string GetValueTextFormat() const;  // "1,200"; endless energy as its time
};

// A balance with a gain: it stops at the highest number there is.
constexpr int AddCapped(int balance, int gain) {
    return gain > 0 && balance > INT_MAX - gain ? INT_MAX : balance + gain;
}
