#pragma once
#include "events/common/views/EventWindow.h"

// The piggy, how full it is, and the button that buys it. Closing one whose time is up is what starts its next life.
class PiggyBankMainUIController : public Activity::EventWindow {
public:
    static Ref<PiggyBankMainUIController> Open(Action next = nullptr);  // next follows an ordinary close
    // The lower 60 % of the bar lead to the minimum, the rest to the capacity.
    static float BarValue(int diamonds, int minimum, int capacity);

    void GiveFreeDiamond();
    void OnBtnBuy();
    void CloseWindowUI() { DismissNow(); }

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override;
    void OnClose() override;
    void ShowAmount(int diamonds);
    void OnPiggyBankButton();
    void OnBtnCanNotBuy();
    void GoAndCollect();

    Action _next;
    int _minimum = 0, _capacity = 0;
};
