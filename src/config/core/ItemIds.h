#pragma once

// The items that code names. All others it knows by the table of items alone.
namespace ItemId {
inline constexpr int Diamond = 101, Coin = 102, Star = 150, CupToken = 158;
inline constexpr int EnergyOnSale = 110, Energy = 111, EndlessEnergy = 302;
inline constexpr int HighestWorldCoin = 200;  // becomes coins of the highest world that is reached
inline constexpr int FlyShoes = 601, Sandglass = 602, DoubleCoins = 603;  // chosen before a level
inline constexpr int Phonograph = 604, MagicWand = 605;                   // used in it
}  // namespace ItemId
