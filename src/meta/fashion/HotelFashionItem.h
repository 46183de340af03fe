#pragma once
#include "config/features/HotelConfigs.h"
#include "engine/scene/Node.h"

class Label;

// The card of one outfit, with just the buttons that fit its state.
class HotelFashionItem : public Component {
public:
    using FashionConfig = Tamberlo::Config::Fashion::FashionConfig;

    void Init(Row<FashionConfig> outfit);
    const Row<FashionConfig>& GetCfg() const { return _cfg; }
    void OnClickTrial();  // a guide does it too

private:
    void OnCreate() override;
    void OnFrame() override { ShowTimeLeft(); }

    void UpdateState();
    void ShowTimeLeft();
    void ShowHint();

    void OnClickBG();
    void OnClickTakeOn();
    void OnClickTakeOff();
    void OnClickTrialOff();
    void OnClickBuy();
    void OnClickBuyPrice();
    void OnUIStoreWindowClose();

    Row<FashionConfig> _cfg;
    Ref<Node> _root, _timeBadge;
    Ref<Label> _timeLeft, _trialTimeLeft;
    bool _buysAfterShop = false;  // the player has gone there for the diamonds
};
