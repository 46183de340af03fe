#pragma once
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"
#include "events/common/views/ChestBox.h"
#include "events/egghunt/HuntTables.h"

namespace Easter2022 {

class RewardRow;

// The levels from the bottom up, an arrow at the player's, and above them the next chest that is in sight.
class ProgressTrack : public Component {
public:
    void Build();
    // Moves on to the player's level, and empties each chest on the way into the row.
    Routine CatchUp(Ref<RewardRow> rewards);
    void ShowChestTip();

private:
    void OnFrame() override;
    void MakeLevelItem(const Levels& level);
    void UpdateLevelItems();
    float DepthOf(int level) const;  // from the top of the content to the foot of that level's item
    float AimAt(int level);          // moves the arrow; answers where the content has to go
    Routine ScrollTo(int level, float seconds, Ease ease);
    Routine OpenChest(Row<Levels> chest, Ref<RewardRow> rewards);
    Row<Levels> GetNextShowReward() const;
    void ShowChest(const Row<Levels>& chest);

    Ref<ScrollRect> _scroll;
    Ref<Activity::ChestBox> _box;
    std::vector<Ref<Node>> _items;  // by level
    Row<Levels> _shownChest;
    bool _isShownOpen = false, _isOpening = false;
    Tween _glide;
};

}  // namespace Easter2022
