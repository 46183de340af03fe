/*
 * Raises items of the current UpgradeModel step by step through UpgradeNow, so that model must
 * exist before either function is called.
 */
#pragma once
#include <span>

#include "level/ClientMgr.h"
#include "player/upgrades/HotelUpgradeModel.h"

// Upgrades for the hotel that is built, without price or delivery.
namespace Upgrades {

// Takes pairs: {7, 2, 9, 1} brings item 7 to level 2 and item 9 to level 1. A last number without
// a partner is ignored.
inline void Grant(std::span<const int> idsAndLevels) {
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    for (size_t i = 0; i + 1 < idsAndLevels.size(); i += 2) {
        int id = idsAndLevels[i], level = idsAndLevels[i + 1];
        while (upgrades.GetConfigByID(id)->Level < level) upgrades.GetUpgradeItemByID(id)->UpgradeNow();
    }
}

inline void GrantAll() {
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    for (const auto& [id, rows] : upgrades.Cfgs()) {
        while (upgrades.IsUnlock(id) && !upgrades.IsMaxLevel(id)) upgrades.GetUpgradeItemByID(id)->UpgradeNow();
    }
}

}  // namespace Upgrades
