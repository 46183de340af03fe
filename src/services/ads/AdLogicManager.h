#pragma once
#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

// Where the game offers a reward for watching an advert.
enum class eAdReward { LevelProgressReward = 10 };

// Decides who is offered adverts, and shows them.
class AdLogicManager : public Manager<AdLogicManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.AdLogicManager";
    using Answer = Delegate<void(bool watched, const std::string& message)>;

    // What brings the adverts; without one there are none.
    Hook<bool(eAdReward)> HasRewardedVideo{[](eAdReward) { return false; }};
    Hook<void(eAdReward, Answer)> ShowRewardedVideo{
        [](eAdReward, const Answer& answer) { answer(false, "no adverts"); }};

    bool ShouldShowRV(eAdReward placement, bool withAnalytics);
    void TryShowRewardedVideo(eAdReward placement, Answer answer) { ShowRewardedVideo(placement, std::move(answer)); }
};
