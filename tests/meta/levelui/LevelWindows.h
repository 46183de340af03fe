#pragma once
#include "TestAds.h"
#include "level/TestLevel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"

// What the tests of the windows around a level share.
namespace LevelWindows {

inline constexpr int Shoes = 601, Sandglass = 602, DoubleCoins = 603, Tea = 604, Broom = 605;

inline int Diamonds() { return HotelDiamondModel::Instance().DiamondNumber(); }
inline int Coins() { return HotelCoinModel::Instance().CoinNumber(); }
inline int Energy() { return HotelEnergyModel::Instance().EnergyNumber(); }
inline int Owned(int itemId) { return HotelItemModel::Instance().ItemNumber(itemId); }
inline void Own(int itemId, int count) { HotelItemModel::Instance().SetItemNumber(itemId, count); }
inline void UnlockBoosters() {
    for (int itemId = Shoes; itemId <= Broom; ++itemId) HotelItemModel::GetItemConfigByID(itemId)->UnlockLevel = 11001;
}
inline void OwnDiamonds(int count) { HotelDiamondModel::Instance().SetDiamondNumber(count); }

// A click, and two more before the window has had time to go.
inline void Hammer(TestGame& game, std::string_view path) {
    game.Click(path);
    for (int i = 0; i < 2; ++i) {
        if (auto still = game.Find(path)) game.Tap(*still);
    }
}

using ::Videos;

}  // namespace LevelWindows
