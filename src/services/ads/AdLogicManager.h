#pragma once
#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

// Where the game offers a reward for watching an advert. Tables and the save hold the numbers.
enum class eAdReward {
    Free = 0,
    SpeedUp = 1,
    DailyBonus = 2,
    LevelResult = 3,
    Life = 4,
    AdTask = 5,
    Revive = 6,
    RoomItemGet = 7,
    JournalUpgrade = 9,
    LevelProgressReward = 10,
    LevelAdPack = 11,
    FlyBubble = 21,
    ChallengeCupAd = 22,
    ReviveMoreChance = 25,
};

// Where it shows one unasked.
enum class eAdInterstitial { E_Background, E_ReturnChooseScene };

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
    bool TryShowRewardedVideo(eAdReward placement, Answer answer);  // false: there is none, and no answer will come
    bool TryShowInterstitial(eAdInterstitial placement);
    // The game itself sends the player away: no advert follows the return. Reading it clears it.
    void SetSpecialOrder() { _specialOrder = true; }
    bool TakeSpecialOrder() { return std::exchange(_specialOrder, false); }
    void RecordBackgroundTime();  // the game is put aside

    // The rules for the player's group.
    struct {
        int AdDeliveryTime = 300;  // seconds: an advert ends a delivery with so much left, and halves a longer one
    } AdBaseConfig;
    int ReviveType() const;  // 1: a lost level may go on for an advert

private:
    bool _specialOrder = false;
};

// Tells analytics when a button for an advert is seen.
class AdRewardedVideoPlacementMonitor {
public:
    static void Bind(const Ref<Node>& button, eAdReward placement);
};
