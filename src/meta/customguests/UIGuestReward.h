#pragma once
#include "engine/core/Log.h"
#include "ui/window/UIWindow.h"

namespace Module::CustomGuest {

// Presents a custom guest whom the player has just won.
class UIGuestReward : public UIWindow {
public:
    static void ShowGuestReward(int /*guestId*/) { NOT_BUILT("custom guests: the window for a new one"); }
    static Ref<UIGuestReward> Instance() { return nullptr; }
};

}  // namespace Module::CustomGuest
