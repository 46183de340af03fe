#pragma once
#include "ui/window/UIWindow.h"

namespace Module::CustomGuest {

// Presents a custom guest whom the player has just bought or won.
class UIGuestReward : public UIWindow {
public:
    static constexpr const char* Path = "CustomGuest/UIPurchaseGuest";

    static Ref<UIGuestReward> ShowGuestReward(int guestId);
    static Ref<UIGuestReward> Instance();  // none unless it is open
    Vec2 RewardDismissPos() const;         // where the picture is, in the world

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;

    bool _canClose = false;
};

// What custom guests are for, on one screen that a tap closes.
class UIHelp : public UIWindow {
public:
    static constexpr const char* Path = "CustomGuest/UIHelp";

private:
    void PrivateAwake() override;
};

}  // namespace Module::CustomGuest
