#pragma once
#include "engine/motion/Tween.h"
#include "services/ads/shop/RvShopModel.h"

class Label;

namespace RVShop {

class UIRvShopMain;

// One slot of the advert shop: what it gives, how often it has, and its button. The big one always shows its chest of
// extras; another only when that is all it has.
class RvShopSlotUiItem : public Component {
public:
    RvShopSlotUiItem(UIRvShopMain& window, int slotId) : _window(window), _slotId(slotId) {}

    void RefreshContent();
    Routine PlayGainReward(RvSlotInfo claim);  // which has been paid
    Ref<Node> GainButtonTransform() const { return Host().Find("BuyButton"); }
    void HideTips();

private:
    void OnCreate() override;
    bool IsBig() const { return _slotId == 1; }
    void RefreshState();
    void ShowGotCount(int got, int most);
    void ShowTips();
    void OnClickGetReward();
    Routine CountUp(RvSlotInfo claim);

    UIRvShopMain& _window;
    int _slotId;
    RvSlotInfo _info;
    bool _isReady = false;
    Ref<Label> _gotCount, _rewardCount;
    Tween _nextLook, _tipsGo;
};

}  // namespace RVShop
