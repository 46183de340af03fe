#pragma once
#include "ui/window/UIWindow.h"

// Asks for a rating, or else for a word to the makers. It may be opened with a NextCheck.
class RateUsController : public UIWindow {
public:
    using NextCheck = std::function<Routine()>;

    void ExecuteNextCheck();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    std::vector<std::string> TaskCheckNameList() const override;
    void OnButtonFirstButtonClick();
    void OnButtonLaterButtonClick();
    void OnButtonCloseClick();

    NextCheck _nextCheck;
};
