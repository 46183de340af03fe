#pragma once
#include "events/common/views/ChestBox.h"
#include "meta/present/Rewards.h"

namespace Activity {

enum class RewardBoxState { None, NotClaim, CanClaim, Claimed };

// A chest on an event's way, on a node made from UI/EventLooks/RewardChest. Until it is claimed, a tap tells what is in
// it.
class RewardChest : public Component {
public:
    void Init(int chestType, Rewards::Items items);
    void Show(RewardBoxState state);
    void PlayAnim(const std::string& state) { _box->PlayAnim(state); }

private:
    void OnClickReward();

    Ref<ChestBox> _box;
    Rewards::Items _items;
    bool _isClaimed = false;
};

void ShowChestTip(const Rewards::Items& items, Node& chest);         // above it
void ShowChestTipBeside(const Rewards::Items& items, Node& widget);  // left of a LevelWidget
Wait ChestWindowClosed();  // the one that Rewards::GrantInChest has opened; its items have landed by then

}  // namespace Activity
