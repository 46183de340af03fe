#pragma once
#include "meta/levelui/PurchaseDialog.h"

// Sells energy, gives one for a video, and tells when the next comes for nothing.
class HotelPurchaseLifeController : public PurchaseDialog {
public:
    void OnClickRV();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void Tick(float seconds) override;
    static void GrantForVideo(Ref<HotelPurchaseLifeController> window);

    Ref<Node> _videoButton;
    int _shownSeconds = -1;
};
