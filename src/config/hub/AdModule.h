#pragma once
#include "config/hub/ConfigManagerBase.h"

// How often each group of players is offered and shown adverts.
namespace Tamberlo::ConfigHub::Ad {

struct AdBase {
    int AdDeliveryTime = 0;  // s: a video ends a delivery with so much left, and halves a longer one
    int AdRewardLevel = 0;   // from this level on videos are offered
    FIELDS(AdBase, AdDeliveryTime, AdRewardLevel)
};

// Which GroupId of each of the three tables below holds for a group of players.
struct Mapping {
    int Id = 0;
    int UserGroup = 0;
    int AdControl = 0;
    int AdReward = 0;
    int AdInterstitial = 0;
    FIELDS(Mapping, Id, UserGroup, AdControl, AdReward, AdInterstitial)
};

struct AdControl {
    int Id = 0;
    int GroupId = 0;
    int ReviveType = 0;  // 1: a lost level may go on for a video
    FIELDS(AdControl, Id, GroupId, ReviveType)
};

struct AdReward {
    int Id = 0;
    int PlaceId = 0;  // an eAdReward
    int GroupId = 0;
    int ShowInterval = 0;           // s from one to the next
    int LimitPerDay = 0;            // below 0: none
    List<int> LimitPerDayCoEffect;  // placements that count this one's videos too, and lend it their limit
    List<int> Bonus, BonusWeight;   // not read, as is Arg1
    int Arg1 = 0;
    FIELDS(AdReward, Id, PlaceId, GroupId, ShowInterval, LimitPerDay, LimitPerDayCoEffect, Bonus, BonusWeight, Arg1)
};

struct AdInterstitial {
    int Id = 0;
    int PlaceId = 0;  // an eAdInterstitial
    int GroupId = 0;
    int UnlockLevel = 0;
    int ShowInterval = 0;                               // s from one to the next
    int LimitPerDay = 0;                                // 0 and below: it is never shown
    List<int> Bonus, BonusWeight, LimitPerDayCoEffect;  // not read, as is Arg1
    int Arg1 = 0;
    FIELDS(AdInterstitial, Id, PlaceId, GroupId, UnlockLevel, ShowInterval, LimitPerDay, Bonus, BonusWeight,
           LimitPerDayCoEffect, Arg1)
};

struct AdConfigManager : SegmentedModule<AdConfigManager, AdBase, Mapping, AdControl, AdReward, AdInterstitial> {
    static constexpr ModuleInfo Info{"Ad", 53, 50};
};

}  // namespace Tamberlo::ConfigHub::Ad
