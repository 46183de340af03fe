#pragma once
#include "events/common/views/ChestBox.h"
#include "events/simplepass/SimplePassModel.h"

namespace SimplePass {

// A chest beside the bar, at the height of its wins. A tap tells what is in it.
class UIRewardCell : public Component {
public:
    static Ref<UIRewardCell> Create(const Row<Box>& box, Node& parent);

    void UpdateStatus();
    void PlayAnim(const std::string& state) { _chest->PlayAnim(state); }

private:
    void Init(const Row<Box>& box);
    void OnClickReward();

    Row<Box> _box;
    Ref<Activity::ChestBox> _chest;
};

}  // namespace SimplePass
