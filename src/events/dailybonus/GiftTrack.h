#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

class UIWindow;

namespace DailyBonus {

// The bar of thirty days with its five boxes, and the bubble that tells what one of them holds.
class GiftTrack : public Component {
public:
    static constexpr float FlightSeconds = 1;

    explicit GiftTrack(UIWindow& window) : _window(window) {}
    void Show();
    void MarkBoxes();
    void ShowTip(int step);

    // A step, in the order of its parts.
    void SendTrail(Vec2 from);
    Tween Grow();
    void Glitter(int step);
    void Settle();

private:
    void OnCreate() override;
    Ref<Node> NodeAt(int step) const;  // none where there is no box
    Node& BarEffect() const { return *Host().Find("Progressbar/FillArea/Fill/vfx_Progressbar_01"); }
    Node& Bubble() const { return *Host().Find("BubbleGroup"); }
    Node& RewardCell(size_t index);

    UIWindow& _window;
    int _realProgress = 0;  // counts a step from its beginning
    std::vector<Ref<Node>> _rewardCells;
    Tween _bubbleGoes;
};

}  // namespace DailyBonus
