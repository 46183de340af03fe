#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Object.h"

namespace Passes {

class HomePass;

// Tokens of a pass for a few videos a day. The older passes count those themselves, by the device's date.
class TokenAdverts : public Object {
public:
    explicit TokenAdverts(HomePass& pass) : _pass(pass) {}

    int WatchADCount() const;  // today
    int MaxWatchCount() const;
    int LeftWatchADCount() const { return MaxWatchCount() - WatchADCount(); }  // may be below 0
    int AwardCoinCount() const;
    int64_t SecondsToNextDay() const;  // on which there are more

    void ResetAd();      // if another day has begun
    void WatchCoinAD();  // nothing happens when there is none to be had

    // On the bus, after the name of the pass.
    static constexpr const char *Success = "WatchAdSuccess", *Failure = "WatchAdFailed", *FlyCoin = "FlyCoin";
    std::string EventName(const char* what) const;

private:
    void OnVideoEnd(bool isWatched, const std::string& message);
    void GetAdReward();

    HomePass& _pass;
};

}  // namespace Passes
