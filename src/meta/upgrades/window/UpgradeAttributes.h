#pragma once
#include <string>
#include <vector>

// One thing that a facility's level decides, as it is now and as it will be after the next upgrade.
struct UpgradeAttribute {
    std::string NameKey, Icon;
    bool IsWorkTime = false;          // less is better
    float ShortBar = 0, LongBar = 0;  // 0 to 1: now and next, or the other way round for a work time
    std::string CurText, NextText;

    // All that are worth showing of a facility of the current map, in the order in which they are shown.
    static std::vector<UpgradeAttribute> Of(int facilityId);
};
