#pragma once
#include "events/common/views/EventWindow.h"
#include "player/wallet/ItemData.h"

namespace ChristmasCarnival {

// Sells for diamonds what is missing of a price, in a bubble beside its cell. A press elsewhere closes it, and goes on
// to what lies there.
class UITip : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventXmas2022/UITips";
    static void ShowTip(Node& cell, ItemData missing, int diamondsEach);
    static Ref<Node> GetBuyButton();  // while there is a tip

private:
    void Bind() override { OnButton("Root/BuyButton", {this, &UITip::Buy}); }
    void Tick(float seconds) override;
    void Init(Node& cell, ItemData missing, int price);
    void Buy();

    ItemData _missing;
    int _price = 0;
};

}  // namespace ChristmasCarnival
