#pragma once
#include "meta/levelui/LevelDialog.h"

// Asks before diamonds are spent on an outfit.
class HotelFashionConfirmController : public LevelDialog {
public:
    static Ref<HotelFashionConfirmController> Open(int fashionId, Action onBuy);

private:
    void PrivateAwake() override;
    void ShowUI(int fashionId, Action onBuy);
    void OnClickBuy();
    void OnClickClose();

    Action _buyCallBack;
};
