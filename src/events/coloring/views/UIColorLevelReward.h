#pragma once
#include "config/events/CraftConfigs.h"
#include "engine/scene/Component.h"

namespace EventColor {

// A picture's chest above a bar of how much is painted, on a node made from UI/EventColor/GiftBonus. A tap tells what
// is in it.
class UIColorLevelReward : public Component {
public:
    using Level = Tamberlo::Config::EventColor::Level;

    void Init(Row<Level> level);
    void UpdateProgressInfo();
    void ShowTip();
    void ShowRewards(Action onShown);  // that have been paid: it opens, and the large chest has them

private:
    void OnCreate() override;

    Row<Level> _level;
};

}  // namespace EventColor
