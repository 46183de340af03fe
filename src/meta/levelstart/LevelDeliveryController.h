#pragma once
#include "engine/motion/Animator.h"
#include "ui/window/UIWindow.h"

// A parcel with finished upgrades arrives in the hotel, by van or by air, and springs open.
class LevelDeliveryController : public UIWindow, public ClipEvents {
public:
    using Opened = Delegate<void(Node& box)>;  // the window's argument: called as the box opens
    static Ref<LevelDeliveryController> Open(Opened onOpened);

    void OnShowFlyObj();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnClipEvent(const std::string& function, const std::string& argument) override;

    Opened _onOpened;
    Ref<Node> _box;
    bool _byAir = false;
};
