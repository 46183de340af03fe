#pragma once
#include "events/common/views/EventWindow.h"

namespace ChristmasCarnival {

class CurrencyTag;
class ExchangeBar;

// The exchange: a bar for each offer, those that are used up at the end.
class UIExchange : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventXmas2022/UIXmasCarnivalMain";

    UIExchange();
    static void Open();
    static Ref<UIExchange> Get();
    void UpdateSelf();
    Routine MoveToBottom();  // one step of the way
    bool IsMovedBottom() const;

private:
    void Bind() override;
    void AddEventListener() override;
    void Show(const Args&) override { EverySecond(); }
    void OnClose() override { Dismiss(); }  // without a sound
    void OnCloseWindow(bool destroy) override;
    void MakeBars();
    void OrderBars(float seconds);
    void EverySecond();
    void Redeem(ExchangeBar& bar);
    void GoToLevel();

    Ref<CurrencyTag> _tokens;
    std::vector<Ref<ExchangeBar>> _bars;  // from top to bottom
    Vec2 _firstSlot;
};

}  // namespace ChristmasCarnival
