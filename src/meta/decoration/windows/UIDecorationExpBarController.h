#pragma once
#include <optional>

#include "ui/widgets/UIProgress.h"
#include "ui/window/UIWindow.h"

// The reputation of the current hotel: its level, the way to the next one, and the chest that waits there.
class UIDecorationExpBarController : public UIWindowController {
public:
    static Ref<UIDecorationExpBarController> PopUp();
    static Ref<UIDecorationExpBarController> GetInstance();  // none unless it is open

    void UpdateExp(bool animate, Action onEnd = nullptr);
    void PlayApearAnimation();
    void PlayDisapearAnimation();
    float PlayChestOpenAnimation();  // answers the seconds to wait for it

    Ref<Node> IconPoint() const { return GetItem("Root/LevelLabel/Icon"); }
    Ref<Node> FlyParent() const { return GetItem("Root"); }
    Ref<Node> PopupNode() const { return GetItem("Root/Reward/PopupNode"); }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override { UpdateExp(false); }
    void ShowMax();
    void onRewardClick();

    std::optional<UIProgress> _upProgress;
};
