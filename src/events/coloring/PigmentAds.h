#pragma once
#include <cstdint>
#include <string>

#include "config/hub/AdPlacements.h"

namespace EventColor {

// One of the two places in which the event offers a video.
struct AdOffer {
    eAdReward Placement;

    int Watched() const;  // today
    int Cap() const;
    int Left() const { return Cap() - Watched(); }
    int64_t SecondsToWait() const;  // of the pause after the last one, or of the day
    std::string SaveKey() const { return std::to_string(int(Placement)); }
};

// Videos for pigment and for hints. How one has ended is told on the bus.
namespace PigmentAds {

inline constexpr AdOffer ForPigment{eAdReward::EventColorCurrency}, ForHint{eAdReward::EventColorHint};

bool WatchCoinAD();  // these two: false when there is none to show
bool WatchHintAD();
void ResetAd();  // the record's own count begins anew on another day

}  // namespace PigmentAds

}  // namespace EventColor
