#pragma once
#include <cstdint>

#include "config/hub/OfferModules.h"

namespace SpecialOffer {

using BundleRow = Tamberlo::ConfigHub::SpecialOffer::Bundle;
using Tamberlo::ConfigHub::SpecialOffer::BundleChain;
using Tamberlo::ConfigHub::SpecialOffer::BundleType;

// The occasion of an offer. Tables and save hold the numbers.
enum class SpecialOfferType { None, NewPlayer, Level, NormalLevelFailed, SpecialLevelFailed, NewCreatePlayer };
const char* ToText(SpecialOfferType type);

// What has just happened to the player: a level has ended, or the game has started.
struct Condition {
    static constexpr int Login = 1;

    int ConditionType = 0;
    bool isWin = false;
    int Id = 0;    // of the level after the one that was played
    int args = 0;  // defeats on that map since the last win or purchase

    int MapId() const { return Id / 1000; }
    int LevelNumber() const { return Id % 1000; }
};

// Tables count in seconds, all else in milliseconds of the device.
constexpr int64_t Milliseconds(int seconds) { return seconds * int64_t(1000); }
inline constexpr int64_t NoLimit = -1;  // as a time that remains

inline constexpr const char* CheckSpecialPack = "CheckSpecialPack";                      // the task in home's queue
inline constexpr const char* OnSpecialOfferBundleChange = "OnSpecialOfferBundleCreate";  // with the bundle
inline constexpr const char* OnTriggerSpecialOfferBundle = "OnTriggerOfferBundle";       // with a Condition

}  // namespace SpecialOffer
