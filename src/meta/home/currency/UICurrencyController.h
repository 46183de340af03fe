#pragma once
#include "player/flights/CurrencyUtils.h"

// Coins, diamonds and energy inside of a window, in place of the bar along the top; rewards fly to it while it is seen.
//   <Use template="UI/TarvikUI/Common/Counters" name="UICurrencyGroup"/>
class UICurrencyController : public CurrencyWidget {
public:
    bool DisableEvent = false;    // changes of coins and diamonds leave its numbers alone
    bool DisableAutoSet = false;  // its window writes the first numbers
    bool IsContinueCheck = true;  // handed to the shop

    void DoStart(bool force = false);  // all numbers as the wallet has them
    void RefreshMaxCoin();             // from now on the coins are those of the highest world
    void UpdateCoin();                 // these two count to the wallet's number
    void UpdateDiamond();
    void SetGoldNum(int number);
    // Count on from the number that is shown; nothing happens when that is none.
    void AddGoldNumAni(int more, Delegate<void(Node& label)> onEnd = nullptr);
    void AddDiamondNumAni(int more, Delegate<void(Node& label)> onEnd = nullptr);

    void HideShopButton();
    void ShowFeedbackEffect(TopCurrencyType types);
    Ref<Node> GetIconTransform(TopCurrencyType type) override;

private:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

    int Coins() const;
    Label& CountOf(const char* button) const;
    void ShowCoinIcon();
    void ShowEnergy();
    void OnCoinsChanged();
    void OnDiamondsChanged();
    void OnClickEnergy();

    std::optional<int> _lastCoins, _lastDiamonds;
    float _untilTick = 0;
    bool _showsMaxCoin = false, _isStarted = false, _isUnlimited = false;
};
