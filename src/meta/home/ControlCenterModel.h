#pragma once
#include "config/features/ScheduleConfigs.h"

// The features that a player comes to in time. The table names them.
enum class eMainControl {
    Upgrade,
    World,
    Fashion,
    Pet,
    Extreme,
    LevelLike,
    LevelSmile,
    LevelMatchRoom,
    LevelCancelMove,
    ReviveStone,
    ReviveAd,
    FBInviteReward,
    FBLogin,
    RateUs,
    LikeUs,
    DailyBonus,
    FreeGiftTip,
    DiamondPack,
    AdsGift,
    DailyBonusShow,
    FailBundle,
    Exhibition,
    RvShop,
    SaveDog,
};

// Knows from when on each feature is there.
class ControlCenterModel : public Singleton<ControlCenterModel> {
public:
    ControlCenterModel();

    static bool IsUnlock(eMainControl feature);  // never one that the table lacks
    static const Rows<Tamberlo::Config::ControlCenter::OtherConfig>& OtherConfigs();

private:
    const Tamberlo::Config::ControlCenter::ControlCenterConfigManager& _tables;
};
