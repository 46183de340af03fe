#pragma once
#include <optional>

#include "events/common/views/EventWindow.h"
#include "meta/present/numbers/UINumberText.h"

namespace EventColor {

class Model;

// Words beside a button, until a press anywhere else.
class HelpBubble : public Component {
public:
    void Show();
    bool IsShown() const { return _isShown; }

private:
    void OnFrame() override;

    bool _isShown = false;
};

// What the three windows that fill the screen share. Two of them have UI/EventColor/TopBar: pigment, currencies and
// help.
class StudioWindow : public Activity::EventWindow {
protected:
    StudioWindow();

    void BindTopBar();
    void ShowPigment();  // without counting
    // Behind the cover this window goes and that one comes; it takes no more clicks from now on.
    void MakeWayFor(Action open);
    void GoHome();
    void OnEventEnd() override { GoHome(); }
    void OnCloseWindow(bool destroy) override;

    Model& _model;

private:
    void UpdateCurrency();
    void FlyCurrencyStar();

    std::optional<UINumberText> _pigment;
    bool _isHandingOver = false;
};

}  // namespace EventColor
