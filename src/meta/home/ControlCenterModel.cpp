/*
 * Answers whether a feature is open by finding its row in the config table by name and testing the
 * conditions listed there. The singleton loads the tables when it is first used, so the static
 * calls need no setup.
 */
#include "meta/home/ControlCenterModel.h"

#include "engine/core/Log.h"
#include "level/HotelUtils.h"

using Tamberlo::Config::ControlCenter::ControlCenterConfigManager;
using Tamberlo::Config::ControlCenter::MainControl;

static const char* NameOf(eMainControl feature) {
    // Indexed by the value of the enum, so both lists must keep the same order: Fashion is 2 and
    // finds the third name. A name that differs from the table's leaves its feature locked.
    static constexpr const char* names[] = {
        "Upgrade",    "World",          "Fashion",         "Pet",         "Extreme",     "LevelLike",
        "LevelSmile", "LevelMatchRoom", "LevelCancelMove", "ReviveStone", "ReviveAd",    "FBInviteReward",
        "FBLogin",    "RateUs",         "LikeUs",          "DailyBonus",  "FreeGiftTip", "DiamondPack",
        "AdsGift",    "DailyBonusShow", "FailBundle",      "Exhibition",  "RvShop",      "SaveDog"};
    return names[int(feature)];
}

static bool IsConditionMet(int type, int value) {
    constexpr int arriveLevel = 1, passLevel = 2;
    if (type == arriveLevel) return HotelUtils::IsArrivedLevel(value);
    if (type == passLevel) return HotelUtils::IsPassLevel(value);
    NOT_BUILT("home: features that go by purchases, by the age of the save or by the last visit");
    return false;
}

ControlCenterModel::ControlCenterModel() : _tables(ControlCenterConfigManager::Instance()) {
    ControlCenterConfigManager::Instance().InitConfig();
}

bool ControlCenterModel::IsUnlock(eMainControl feature) {
    auto rule = Instance()._tables.MainControlList.First(&MainControl::Id, NameOf(feature));
    // Types and parameters are parallel lists, and a row where their lengths differ stays locked.
    // Types {1, 2} with parameters {10, 12} ask that level 10 is reached and level 12 is passed. A
    // row with two empty lists is open at once.
    if (!rule || rule->UnlockType.size() != rule->UnlockParam.size()) return false;
    for (size_t i = 0; i < rule->UnlockType.size(); ++i) {
        if (!IsConditionMet(rule->UnlockType[i], rule->UnlockParam[i])) return false;
    }
    return true;
}

const Rows<Tamberlo::Config::ControlCenter::OtherConfig>& ControlCenterModel::OtherConfigs() {
    return Instance()._tables.OtherConfigList;
}
