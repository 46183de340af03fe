#pragma once
#include "meta/aquarium/FishConfigManager.h"
#include "ui/widgets/UIProgress.h"
#include "ui/window/UIManager.h"

namespace FishAndDeco {

// The base of the aquarium's windows. They are made anew at each opening, and leave nothing in memory.
class FishPoolUIWindow : public UIWindow {
public:
    void Close() { CloseWindowWithinUIMgr(true); }

protected:
    void OnCloseWindow(bool) override { ReleaseResourceOnClose(); }
    virtual void ReleaseResourceOnClose();

    template <class Window>
    static Ref<Window> Shown() {
        return UIManager::Instance().GetOpenedWindowByPath<Window>(Window::Path);
    }
};

SpritePtr PoolIcon(const std::string& name);

// The picture of the tank that is shown, and how many fish it holds of how many. It stands on a "ChoosePoolButton".
class PoolFill : public Component {
public:
    void Show();
    void Animate();

private:
    UIProgress& Bar();
    std::optional<UIProgress> _bar;
};

// How the aquarium works; a tap anywhere takes it away.
class FishPoolHelpWindow : public FishPoolUIWindow {
public:
    static constexpr const char* Path = "Fish/UIFishPoolHelp";

private:
    void PrivateAwake() override;
    void Disappear();
};

}  // namespace FishAndDeco
