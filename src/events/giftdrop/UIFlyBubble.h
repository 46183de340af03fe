#pragma once
#include "engine/scene/Component.h"
#include "player/wallet/ItemData.h"

namespace ChristmasCarnival {

// Drifts across home with something in it that a video pays. It goes when its time is up, or the event's.
class UIFlyBubble : public Component {
public:
    static Ref<UIFlyBubble> Find();
    static Ref<UIFlyBubble> Get();  // made when there is none; none away from home

    void Set(ItemData reward, float seconds);
    ItemData Reward() const { return _reward; }
    void SetUpdateBubbleMove(bool moves) { _moves = moves; }
    void FlyReward();  // to the event's button; the bubble goes

private:
    void OnCreate() override;
    void OnFrame() override;
    void OnPress();

    ItemData _reward;
    float _age = 0, _seconds = 60;
    bool _moves = true;
};

}  // namespace ChristmasCarnival
