#pragma once
#include "engine/scene/Component.h"
#include "events/simplepass/SimplePassModel.h"

class Animator;

namespace SimplePass {

// A chest beside the bar, at the height of its wins. A tap tells what is in it.
class UIRewardCell : public Component {
public:
    static Ref<UIRewardCell> Create(const Row<Box>& box, Node& parent);

    void UpdateStatus();
    void PlayAnim(const std::string& state);

private:
    void Init(const Row<Box>& box);
    void OnClickReward();

    Row<Box> _box;
    Ref<Animator> _chest;  // none for a look that there isn't
};

}  // namespace SimplePass
