/*
 * Defines the places where adverts are offered or shown, and the functions that turn them into
 * names and back. The reward placements stand in one macro list, from which both the enum and its
 * table of names are generated, so the two cannot drift apart. The interstitial ones are written
 * out by hand in the enum, in the array below and in the table of names, and a new one has to be
 * added to all three.
 */
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

// Where the game offers a reward for watching an advert. Tables and the save hold the numbers, analytics the names.
#define REWARD_PLACEMENTS(X)       \
    X(Free, 0)                     \
    X(SpeedUp, 1)                  \
    X(DailyBonus, 2)               \
    X(LevelResult, 3)              \
    X(Life, 4)                     \
    X(AdTask, 5)                   \
    X(Revive, 6)                   \
    X(RoomItemGet, 7)              \
    X(SummerFreeCoin, 8)           \
    X(JournalUpgrade, 9)           \
    X(LevelProgressReward, 10)     \
    X(LevelAdPack, 11)             \
    X(AutumnRefreshTask, 12)       \
    X(AutumnUnlockTask, 13)        \
    X(AutumnAdReward, 14)          \
    X(WinterRefreshTask, 15)       \
    X(WinterUnlockTask, 16)        \
    X(WinterAdReward, 17)          \
    X(ThanksgivingAdReward, 18)    \
    X(BPXmas2021Currency, 19)      \
    X(BPValentine2022Currency, 20) \
    X(FlyBubble, 21)               \
    X(ChallengeCupAd, 22)          \
    X(BPMarch2022Currency, 23)     \
    X(ReviveMoreChance, 25)        \
    X(EventColorCurrency, 26)      \
    X(BPEaster2022Currency, 27)    \
    X(EventColorHint, 29)          \
    X(EventRvShop, 30)             \
    X(EventHalloween2022, 31)      \
    X(E_MainScene, 100)            \
    X(E_AdDialog, 101)             \
    X(E_Energy, 102)               \
    X(E_GameBoost, 103)            \
    X(E_RefreshDailyTask, 104)     \
    X(E_GameWin, 105)              \
    X(E_AskForEnergy, 106)         \
    X(E_DailyBonus, 107)           \
    X(E_UpgradeCook, 108)          \
    X(E_CloseStore, 109)           \
    X(E_NoDieChallengeEnergy, 110)

// The numbers are given outright because tables and saves hold them: to renumber an entry would
// change what stored data means. 24 and 28 are not in use.
enum class eAdReward {
#define ENUMERATOR(name, number) name = number,
    // Each entry brings its own comma, which is why the alias can follow without one.
    REWARD_PLACEMENTS(ENUMERATOR)
#undef ENUMERATOR
        BPCommonCurrency = BPEaster2022Currency,
};

// Where it shows one unasked.
enum class eAdInterstitial {
    E_Background = 0,         // the player comes back to the game
    E_ReturnChooseScene = 1,  // or leaves a won level
    E_EnterGame = 10,
    E_DailyTaskReward = 11,
    E_PopupClose = 12,
};

namespace AdPlacements {

// For a number that has no name these return its digits and do not throw.
std::string Name(eAdReward placement);
std::string Name(eAdInterstitial placement);
// These throw for a name that there isn't.
eAdReward RewardNamed(std::string_view name);
eAdInterstitial InterstitialNamed(std::string_view name);

// Lets callers go through all interstitial placements, whose numbers have a gap between 1 and 10.
inline constexpr eAdInterstitial Interstitials[] = {eAdInterstitial::E_Background, eAdInterstitial::E_ReturnChooseScene,
                                                    eAdInterstitial::E_EnterGame, eAdInterstitial::E_DailyTaskReward,
                                                    eAdInterstitial::E_PopupClose};

}  // namespace AdPlacements
