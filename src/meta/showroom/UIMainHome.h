#pragma once
#include "meta/rooms/RoomSurroundings.h"
#include "ui/window/UIWindow.h"

namespace Exhibition {

// What stands over the showroom: its coins, the way out, the camera, and the switch for the bubbles of all places.
class UIMainHome : public UIWindow {
public:
    static constexpr const char* Path = "Exhibition/UIMainHome";
    static constexpr int GuidedNode = 999023;

    static Ref<UIMainHome> I();  // none outside of the showroom
    static void CloseTips();

    Ref<Node> Currency;
    Ref<Node> GetCurrencyTransform() const { return Currency->Find("CoinIcon"); }
    Ref<Node> GetBackBtnTransfrom() const { return FindObj("Root/TopGroup/CloseButton/Icon"); }
    void UpdateCurrency();

    bool GetToggleIsOn() const { return !_onlyNew->IsOn(); }  // all places show their bubbles
    void SetToggleExternal(bool showsAll) { _onlyNew->SetOn(!showsAll); }
    void GuideEndShowHintTip() { StartRoutine(ShowHintTip()); }

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void Tick(float) override { AnimShow(!RoomSurroundings::IsBusyShowing()); }
    void AnimShow(bool show);  // the coins stay

    void OnClickToggleNodes(bool onlyNew);
    void OnBubblesRefreshed();
    void OnClickBackBtn();
    void OnClickHelpBtn(Node& button);
    void OnClickScreenShot();
    Routine HideShareReward();
    Routine ShowHintTip();

    Ref<Toggle> _onlyNew;
    Ref<Node> _screenShot;
    RoutineHandle _preview;
    bool _isShown = false;
};

}  // namespace Exhibition
