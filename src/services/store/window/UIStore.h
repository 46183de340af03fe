#pragma once
#include "ui/window/UIWindow.h"

class EffectFly;
class UICurrencyController;

namespace Store {

enum class eStorePage;

// The shop. It opens on a few picked items; the last card unfolds all that there is. OnUIStoreWindowClose tells of its
// end.
class UIStore : public UIWindow {
public:
    static constexpr const char* Path = "Store/UIStore";
    static constexpr float ReturnDelay = 0.8f;  // from the end of a reward's show until the shop is back

    static void Open(bool isContinueCheck = false);
    static Ref<UIStore> Get();  // open or not

    // It steps aside while a reward is shown, and still takes all clicks.
    void HideAnim();
    void ShowAnim();
    void DelayShowAnim(float delayTime);  // in place of an earlier wish
    Ref<UICurrencyController> CurrencyController() const;

    std::vector<Ref<EffectFly>> EffectFlys;  // they end with the window

private:
    using Cells = std::vector<Ref<Node>>;

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;

    Cells CreateItems(eStorePage page);
    Ref<Node> CreateExpandCard();
    void FillGap(Cells& cells);
    Routine InitHomePage();
    Routine FlowingShowItems(Cells cells);
    Routine FlowingShowAll();
    void TriggerShopItemLayoutCtr(bool isOn);
    void EndFlights();
    void OnClickClose();

    Ref<Node> _root, _content, _panelBig, _panelSmall;
    Ref<ScrollRect> _scroll;
    Color _shade;
    Cells _itemHome, _itemMain;
    RoutineHandle _flowing, _returning;
};

}  // namespace Store
