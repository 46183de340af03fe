/*
 * Declares the event's main window. The refresh methods cover the buttons, tree, guest and tokens
 * separately, so one part can be brought up to date without the others. The game's state stays in
 * the shared model, which the window holds by reference; the nodes it keeps are its own handles
 * into the view.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "events/common/views/EventWindow.h"
#include "meta/present/Rewards.h"

namespace ChristmasCarnival {

class CurrencyTag;
class Model;

// The square with the tree, and the guest who waits for it to grow.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventXmas2022/UIMain";

    UIMain();
    static void Open(bool pop);  // true: by itself, which it does once a day
    static Ref<UIMain> Get();

    Ref<Node> ActivityCurrencyIconRect() const;
    // Dereferences _guest, so it may be asked for only once that node is set.
    Ref<Node> CharacterButtonRect() const { return _guest->Find("Button"); }
    void OnStartBtnClick();
    void UpdateCurrencyTagNumber();
    Vec2 GetFlyPos(int itemId) const;

private:
    void Bind() override;
    void Show(const Args&) override;
    void Tick(float seconds) override;
    void OnCloseWindow(bool destroy) override;
    void OnClose() override;
    void OnEventEnd() override { DismissNow(); }

    bool HasGuest() const;
    void RefreshButtons();
    void RefreshTree();
    void RefreshGuest();
    void RefreshTokens();

    void ShowGuestTip();
    void ScheduleGuestTip();
    void ShowTreeTip();
    void OnLevelUp();
    void TellWhatIsMissing();
    Routine PresentUpgrade(Rewards::Items rewards);

    // A reference member must be bound in the constructor and can't be pointed at another model
    // later.
    Model& _model;
    Ref<Node> _tree, _guest, _buttons, _levelUp;
    Ref<CurrencyTag> _tokens;
    Tween _nextGuestTip;
};

}  // namespace ChristmasCarnival
